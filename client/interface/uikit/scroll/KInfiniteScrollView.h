#pragma once

#include <memory>

#include "uikit/scroll/KScrollViewBase.h"
#include "uikit/scroll/RecycledView.h"

// A list of any length. All items are as long as the template, or each as long as its contents: those are measured when
// they come into view.
//
//   auto& mails = scroll.Initialize<Mail, MailRow>([](MailRow& row, const Mail& mail) { row.Show(mail); });
//   mails.SetList(inbox);
class KInfiniteScrollView : public KScrollViewBase {
public:
    class IView : public RecycledView {
    public:
        IView(KInfiniteScrollView& scroll, engine::ui::Widget& pattern);

        void Reset() override;
        float GetNodeSize(int index);
        float GetNodeOffset(int index) override;
        int GetOffsetIndex(float offset) override;
        bool TryGetLastOffset(float& offset) const;  // false while the end has not been measured

    protected:
        int Fill(int index, float end) override;
        void Place(const std::vector<engine::ui::Widget*>& nodes, float offset) override;

    private:
        float Step() const;  // from one item to the next, where all are equal
        void MeasureUntil(const std::function<bool()>& isEnough);

        const bool _fixedSize;
        std::vector<float> _offsets{0};  // where the items begin, as far as they were measured
    };
    template <class T, class TC>
    using View = RecycledListView<T, TC, IView>;

    // Once; the view lives as long as this component.
    template <class T, class TC>
    View<T, TC>& Initialize(typename View<T, TC>::Setter setter, typename View<T, TC>::Initializer initFunc = {}) {
        auto view = std::make_unique<View<T, TC>>(*this, Pattern(), std::move(setter), std::move(initFunc));
        View<T, TC>& result = *view;
        _view = std::move(view);
        return result;
    }
    void UpdateScrollBounds();

    float GetNodeOffset(int index) override { return _view ? _view->GetNodeOffset(index) : 0; }
    float GetNodeSize(int index) override { return _view ? _view->GetNodeSize(index) : 0; }

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(KInfiniteScrollView)

protected:
    int CalcNodeIndex(float offset) override { return _view ? _view->GetOffsetIndex(offset) : 0; }
    int GetNodeCount() override { return _view ? _view->Count() : 0; }
    void OnClipMove() override;
    void UpdateLayout(bool instant) override;
    void PrepareOffset(float offset) override;
    float OnUpdateLayout(bool) override { return 0; }
    engine::ui::Widget* GetNode(int) override { return nullptr; }

private:
    engine::ui::Widget& Pattern() const;  // throws when the layout has none

    engine::Ref<engine::ui::Widget> _baseObject;
    bool _isDynamicSize = false;
    std::unique_ptr<IView> _view;
};

#pragma once

#include <memory>

#include "uikit/scroll/KScrollViewBase.h"
#include "uikit/scroll/RecycledView.h"

// A grid of any length: equal cells, as many in a row as fit, scaled to fill it.
class KGridInfiniteScrollView : public KScrollViewBase {
public:
    class IView : public RecycledView {
    public:
        IView(KGridInfiniteScrollView& scroll, engine::ui::Widget& pattern);

        int RowItemCount() const { return _rowItemCount; }
        void SetNodeSize(engine::Vec2 size);
        void Reset() override;
        float GetNodeSize() const { return _colSize; }
        float GetNodeOffset(int index) override { return GetNodeOffset(index, 0); }
        float GetNodeOffset(int index, float pivot) const;  // a point of the item's row: 0 its start, 1 its end
        int GetOffsetIndex(float offset) override;

    protected:
        int Fill(int index, float end) override;
        void Place(const std::vector<engine::ui::Widget*>& nodes, float offset) override;

    private:
        void CalcRowItemCount();
        float RowStep() const;

        engine::Vec2 _nodeSize{0};  // before it is scaled
        float _colSize = 0;         // of a row, along the list
        int _rowItemCount = 1;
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

    float GetNodeOffset(int index) override { return _view ? _view->GetNodeOffset(index, 0) : 0; }
    float GetNodeSize(int) override { return _view ? _view->GetNodeSize() : 0; }

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(KGridInfiniteScrollView)

protected:
    int CalcNodeIndex(float offset) override { return _view ? _view->GetOffsetIndex(offset) : 0; }
    int ToIntOffset(int currentIndex, int sign) override;
    int GetNodeCount() override { return _view ? _view->Count() : 0; }
    void OnClipMove() override;
    void UpdateLayout(bool instant) override;
    float OnUpdateLayout(bool) override { return 0; }
    engine::ui::Widget* GetNode(int) override { return nullptr; }

private:
    engine::ui::Widget& Pattern() const;  // throws when the layout has none

    int _rowMargin = 0;  // between rows; Margin lies between the cells of a row
    engine::Ref<engine::ui::Widget> _baseObject;
    std::unique_ptr<IView> _view;
};

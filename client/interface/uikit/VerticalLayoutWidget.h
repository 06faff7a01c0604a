#pragma once

#include <functional>
#include <vector>

#include "uikit/ListObjectPool.h"
#include "uikit/RectLayout.h"

// Fills itself with copies of a template, one for each item of some data: in rows that wrap like words, or as a grid.
//
//   tags->SetGrids<TagButton>(item.Tags, [](const std::string& tag, TagButton& button, int) { button.SetText(tag); });
//   tags->UpdateLayout();
class VerticalLayoutWidget : public engine::ui::Widget, public RectLayout::ICompatible {
public:
    enum class ChildAlignment { Left, Center };
    REFLECTED_MEMBER_ENUM(ChildAlignment)
    struct Padding {
        float Left = 0, Right = 0, Up = 0, Down = 0;
        REFLECTED
    };

    ListObjectPool<engine::SceneObject>& Subjects();

    template <class TObj, class TData, class Initialize>
    void SetGrids(const std::vector<TData>& data, Initialize initialize) {
        Subjects().BeginLoad();
        for (std::size_t i = 0; i < data.size(); ++i)
            if (engine::SceneObject* node = Subjects().GetNext())
                initialize(data[i], *node->template Get<TObj>(), static_cast<int>(i));
        Subjects().EndLoad();
    }
    template <class TObj, class Update>
    void UpdateWidget(Update update) {
        for (int i = 0; i < Subjects().Count(); ++i)
            update(*Subjects()[i]->template Get<TObj>(), i);
    }

    // Both answer the size of the contents, and fit the area around them: as its settings say, or where 0 is given.
    engine::Vec2 UpdateLayout();
    engine::Vec2 UpdateLayout(float width, float height) override;

    REFLECTED_COMPONENT(VerticalLayoutWidget)

private:
    float AvailableWidth();
    engine::Vec2 Arrange();
    engine::Vec2 UpdateAsAligned(float available);
    engine::Vec2 UpdateAsStretched(float available);
    void SetAlignment(const std::vector<engine::ui::Widget*>& row, float contentWidth, float room) const;
    void ResizeAnchoredPanel(int width, int height);

    engine::Ref<engine::ui::RectBase> _anchoredPanel;  // the area that the contents lie in
    engine::Ref<engine::SceneObject> _template;
    Padding _padding;
    engine::Vec2 _spacing{0};
    ChildAlignment _childAlignment = ChildAlignment::Left;
    bool _childForceExpandWidth = false;  // a grid
    bool _resizeWidgetWidth = false;
    bool _resizeWidgetHeight = false;

    ListObjectPool<engine::SceneObject> _subjectItems;
    float _fullWidth = 0;  // of the area before it was fitted to narrow contents
    int _fittedWidth = -1;
};

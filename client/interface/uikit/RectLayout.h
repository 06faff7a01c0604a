#pragma once

#include <functional>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/ui/Widget.h"

// Arranges widgets in a stack of rows, each a row of stacks, and so on. Items stand in one list: an item that follows
// another one with a greater depth lies inside it, and the direction changes with every depth.
//
// Lengths along the direction ("Size") and across it ("Breadth") are units, a share of the parent, or a share of what
// the others leave; 0 units take the size of the widget or of what lies inside. Authored with the screens.
class RectLayout {
public:
    enum class Direction { Horizontal, Vertical };
    REFLECTED_MEMBER_ENUM(Direction)
    enum class ItemType { Pixel, Ratio, Weight };
    REFLECTED_MEMBER_ENUM(ItemType)

    struct ItemArgument {
        ItemType Type = ItemType::Pixel;
        float Value = 0;  // units below 0 count from the parent's length
        REFLECTED
    };
    struct Spacing {  // outside an item, along its direction
        float Begin = 0;
        float End = 0;
        REFLECTED
    };
    struct Side {  // inside an item
        int Left = 0, Bottom = 0, Right = 0, Top = 0;
        REFLECTED
    };
    struct RectArgument {
        int Depth = 0;
        ItemArgument Size;
        ItemArgument Breadth;
        int PositionType = 0;  // across the direction: 0 at the start, 1 in the middle, 2 at the end
        RectLayout::Spacing Spacing;
        Side Padding;
        REFLECTED
    };
    struct WidgetItem {
        engine::Ref<engine::ui::Widget> Widget;  // none for an empty place
        RectArgument Argument;
        REFLECTED
    };
    struct LayoutArgument {
        bool OverrideWidth = false;  // Width counts in place of the parent's own, 0 for one that fits the content
        float Width = 0;
        bool OverrideHeight = false;
        float Height = 0;
        RectLayout::Direction Direction = RectLayout::Direction::Vertical;
        engine::ui::Pivot Pivot = engine::ui::Pivot::TopLeft;  // where the content lies in a larger parent
        REFLECTED
    };

    // A component on an item's object that lays itself out: within that width and height, where 0 means as large as the
    // content needs. It answers the size that it took.
    class ICompatible {
    public:
        virtual engine::Vec2 UpdateLayout(float width, float height) = 0;

    protected:
        ~ICompatible() = default;
    };

    // Both answer the size of the parent widget, which is resized as well.
    engine::Vec2 UpdateLayout();
    engine::Vec2 UpdateLayout(float width, float height);

    // From now on whenever the parent widget's size changes, as long as the owner is there.
    void UpdateOnSizeChange(engine::Component& owner, std::function<void()> onPostUpdate = {});

    engine::ui::Widget* GetParentWidget() const;  // the parent of all items
    bool HasItems() const { return !_items.empty(); }

    REFLECTED

private:
    engine::Vec2 Apply(LayoutArgument layout);

    LayoutArgument _layout;
    std::vector<WidgetItem> _items;
};

// A layout for screens that lie and one for those that stand.
class RectLayoutComponent : public engine::Component, public RectLayout::ICompatible {
public:
    engine::Vec2 UpdateLayout() { return GetCurrentLayout().UpdateLayout(); }
    engine::Vec2 UpdateLayout(float width, float height) override {
        return GetCurrentLayout().UpdateLayout(width, height);
    }
    engine::ui::Widget* ParentWidget() { return GetCurrentLayout().GetParentWidget(); }
    RectLayout& GetCurrentLayout();
    void OnParentChanged();

    void OnCreate() override;
    void OnEnable() override;

    REFLECTED_COMPONENT(RectLayoutComponent)

private:
    bool _layoutOnActivate = false;
    bool _isRoot = false;  // lays out whenever the screen's size changes
    RectLayout _landspace;
    RectLayout _portrait;
    engine::Vec2 _prevSize{0};
};

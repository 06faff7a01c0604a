#pragma once

#include <functional>
#include <string_view>

#include "engine/objects/SceneObject.h"
#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class SelectableWidget;

// A tag as a chip that can be tapped, mostly to take it back: a text, and a sign at its right end.
class ItemTagWidget : public engine::ui::Widget {
public:
    void Set(std::string_view title, std::function<void()> callback);

    REFLECTED_COMPONENT(ItemTagWidget)

private:
    engine::Ref<SelectableWidget> _selectable;
    engine::Ref<engine::ui::Label> _buttonText;
    engine::Ref<engine::ui::Sprite> _buttonSprite;
    int _padding = 0;  // between the text and the sign
    int _margin = 0;   // at both ends
};

// What a search is narrowed by: a chip that takes it back.
class SearchInfoItemNode : public engine::Component {
public:
    void Set(std::string_view text, std::function<void()> clickAction);
    engine::ui::Widget* Widget() const { return Object().Get<engine::ui::Widget>(); }

    REFLECTED_COMPONENT(SearchInfoItemNode)

private:
    engine::Ref<SelectableWidget> _button;
    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::ui::Sprite> _cancelIcon;
};

/*
 * Fits two kinds of chip to their text, so the text has to be set before the width is worked out.
 */
#include "items/info/ItemTagWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableWidget.h"

REFLECT_COMPONENT(ItemTagWidget, engine::ui::Widget, FIELDS(_selectable, _buttonText, _buttonSprite, _padding, _margin),
                  CALLS())
REFLECT_COMPONENT(SearchInfoItemNode, engine::Component, FIELDS(_button, _label, _cancelIcon), CALLS())

void ItemTagWidget::Set(std::string_view title, std::function<void()> callback) {
    _buttonText->SetText(title);
    _selectable->Clicked.Set(std::move(callback));
    // A text of 60, a sign of 20, margins of 10 and a padding of 5 make 105.
    SetWidth(static_cast<int>(_buttonText->PrintedSize().x) + _buttonSprite->Width() + 2 * _margin + _padding);
    UIUtility::UpdateAnchors(&Object());
}

void SearchInfoItemNode::Set(std::string_view text, std::function<void()> clickAction) {
    _label->SetText(text);
    _button->Clicked.Set(std::move(clickAction));
    const int margin = _label->Anchor.Left.Absolute;
    // The label's left offset serves as margin three times, so a text of 60, an icon of 20 and a
    // margin of 10 make 110.
    Widget()->SetWidth(static_cast<int>(_label->PrintedSize().x) + _cancelIcon->Width() + 3 * margin);
    UIUtility::UpdateAnchors(&Object());
}

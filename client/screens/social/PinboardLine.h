#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "social/PinboardLineList.h"

namespace engine::ui {
class Label;
class Sprite;
}

namespace UI {

// What one player wrote on a board in a row.
class PinboardLine : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    engine::Signal<const std::string&> NameLabelClicked;
    std::string EntityId;  // of the writer

    void Clear(const engine::Color& background);
    void AddContent(const PinboardLineList::PinboardContent& content);
    void Fit(int width);  // and as high as the text needs

    void OnClick() override { NameLabelClicked(EntityId); }

    REFLECTED_COMPONENT(PinboardLine)

private:
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Sprite> _background;
    int _verticalPadding = 14;
    int _textLeftMargin = 12;
    int _textRightMargin = 16;
    std::string _text;
};
}

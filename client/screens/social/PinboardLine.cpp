/*
 * Builds one row of the board from the consecutive notes of a single writer. The calls have an
 * order: Clear empties the row, AddContent is called for each note and gathers the text, and Fit
 * lays it out. The text reaches its label only in Fit, because its wrapping and height depend on
 * the width given there.
 */
#include "social/PinboardLine.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "ui/PlayerText.h"
#include "uikit/PresetColor.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(PinboardLine, engine::ui::Widget,
                  FIELDS(_nameLabel, _textLabel, _background, _verticalPadding, _textLeftMargin, _textRightMargin),
                  CALLS())

void PinboardLine::Clear(const engine::Color& background) {
    EntityId.clear();
    _text.clear();
    _background->SetColor(background);
}

void PinboardLine::AddContent(const PinboardLineList::PinboardContent& content) {
    constexpr engine::Color Own = engine::Color::FromBytes(122, 172, 255);
    // Empty text marks the first note, which sets the writer and the name. The markup around the
    // time keeps the text from being empty afterwards, even if the note were.
    if (_text.empty()) {
        EntityId = content.Id;
        _nameLabel->SetText(PlayerText(content.RadioId.Name));
        _nameLabel->SetColor(EntityId == Session::PlayerId ? Own : PresetColor::UIYellow);
    } else {
        _text += '\n';
    }
    _text += T::Format("{0} [c][888888][size=18]{1}[/size][-][/c]", PlayerText(content.Content),
                       TimerSystem::Timeago(content.At));
}

// With a name at x 10 that is 80 wide and the default margins, the text starts at 10 + 80 + 12 =
// 102, and a width of 400 leaves it 400 - 102 - 16 = 282. It never gets less than 100.
void PinboardLine::Fit(int width) {
    const engine::Vec3 start = _nameLabel->Object().Place().LocalPosition();
    const int nameWidth =
        _nameLabel->Text().empty() ? 0 : static_cast<int>(_nameLabel->PrintedSize().x) + _textLeftMargin;
    const float left = start.x + static_cast<float>(nameWidth);
    _textLabel->Object().Place().SetLocalPosition({left, start.y, 0});
    _textLabel->SetWidth(std::max(100, width - static_cast<int>(left) - _textRightMargin));
    _textLabel->SetText(_text);
    // The printed height is read after width and text are set, as it follows from both: 40 becomes
    // 40 + 2 * 14 = 68.
    SetDimensions(width, static_cast<int>(_textLabel->PrintedSize().y) + 2 * _verticalPadding);
}
}

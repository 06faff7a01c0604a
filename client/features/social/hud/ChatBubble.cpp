/*
 * Lays out and places a speech bubble beside its speaker on the screen. Set takes the speaker and
 * the line, fills the parts and measures them; Show then makes the bubble visible for a time. On
 * each frame the bubble follows the speaker, stays within the screen's limits and turns its arrow
 * towards him, until the time is up and Hide fades it. The side of the speaker on which it stands
 * is chosen once per line.
 */
#include "social/hud/ChatBubble.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "messages/social/Radio.h"
#include "render/MainCamera.h"
#include "social/ChatData.h"
#include "social/ChatableBase.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"

REFLECT_COMPONENT(ChatBubble, engine::ui::Widget,
                  FIELDS(_portrait, _nameLabel, _commentLabel, _sttIcon, _arrowWidget, _padding, _screenPadding,
                         _arrowSize, _boxSize, _maxWidth),
                  CALLS())

void ChatBubble::Set(std::shared_ptr<ChatableBase> chatter, const ChatData::ChatStruct& chat) {
    Chatter = std::move(chatter);
    const auto face = Chatter->GetPortraitArgument(chat.Emotion);
    _portrait->Object().SetActive(face.has_value());
    if (face)
        PortraitBuilder::Set(*face, *_portrait);
    const std::string name = Chatter->ChatterName();
    _nameLabel->Object().SetActive(!name.empty());
    _nameLabel->SetText(name);
    _commentLabel->SetWrapWidth(_maxWidth);
    _commentLabel->SetText(chat.FindText());
    _sttIcon->SetActive(chat.As<Messages::RadioDictation>() != nullptr);
    // Makes the next UpdatePosition choose a side anew; after that the side stays, so the bubble
    // does not jump about as the camera moves.
    _mainPivot = TargetPivot::None;
    // Must come after the texts and active flags above, which it measures.
    CalcWidgetSize();
}

// With _padding 10, a face of 60 by 60, a name of 80 by 20 and a text of 200 by 40, the face takes
// 65 and the name 22. The content is then 65 + 200 = 265 wide and 62 high, and the bubble 285 by
// 82.
void ChatBubble::CalcWidgetSize() {
    constexpr int Gap = 2;
    const bool hasName = _nameLabel->Object().OwnActive();
    const auto sizeOf = [](engine::ui::Label& label) { return label.PrintedSize(); };
    const int nameHeight = hasName ? static_cast<int>(sizeOf(*_nameLabel).y) + Gap : 0;
    const engine::Vec2 text = sizeOf(*_commentLabel);
    const bool hasFace = _portrait->Object().OwnActive();
    const int faceWidth = hasFace ? _portrait->Width() + _padding / 2 : 0;
    // The name keeps 40 free on its right, the side on which _sttIcon stands.
    const int width = faceWidth + static_cast<int>(std::max(text.x, hasName ? sizeOf(*_nameLabel).x + 40 : 0));
    const int height = std::max(nameHeight + static_cast<int>(text.y), hasFace ? _portrait->Height() : 0);
    SetDimensions(width + 2 * _padding, height + 2 * _padding);
    // Children are placed from the bubble's middle: in the example above the text starts at -67.5
    // and the top lies at 31.
    const float left = static_cast<float>(faceWidth) - static_cast<float>(width) / 2;
    const float top = static_cast<float>(Height()) / 2 - static_cast<float>(_padding);
    _portrait->Object().Place().SetLocalPosition({-static_cast<float>(width) / 2, top, 0});
    _nameLabel->Object().Place().SetLocalPosition({left, top, 0});
    _commentLabel->Object().Place().SetLocalPosition({left, top - static_cast<float>(nameHeight), 0});
    _sttIcon->Place().SetLocalPosition({static_cast<float>(width) / 2 - 8, top - 8, 0});
    // How far the bubble's middle may be from the screen's. A safe area of 1920 by 1080, a bubble
    // of 285 by 82 and a _screenPadding of 20 give 797.5 and 479. It is negative for a bubble too
    // big for the screen.
    _limit = engine::Vec2(UIManager::SafeWidth() - Width(), UIManager::SafeHeight() - Height()) / 2.f -
             engine::Vec2(static_cast<float>(_screenPadding));
}

void ChatBubble::Show(float duration) {
    Object().SetActive(true);
    // Places the bubble at once, so that it does not appear where the last line left it.
    UpdatePosition();
    _hideAt = engine::Time::Now + duration;
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(1);
}

void ChatBubble::Hide() {
    // Stops the timer, or OnFrame would call Hide again on each frame.
    _hideAt = 0;
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(0);  // and it goes
}

// Gives each rank eight depths of its own, so bubbles do not mix: rank 2 has 16 to 23, and parts
// beyond the eighth share 23.
void ChatBubble::SetRank(int rank) {
    constexpr int Layers = 8;
    int part = 0;
    for (Widget* widget : Object().GetAllInChildren<Widget>(true))
        widget->SetDepth(rank * Layers + std::min(part++, Layers - 1));
}

void ChatBubble::OnFrame() {
    if (!Chatter)
        return;
    UpdatePosition();
    if (_hideAt > 0 && engine::Time::Now > _hideAt)
        Hide();
}

// The middle of one side of a box of _boxSize around the speaker. With a box of 100 by 160 and the
// speaker at (300, 50), Right gives (350, 50) and Up gives (300, 130).
engine::Vec2 ChatBubble::PivotPosition(TargetPivot pivot) const {
    const engine::Vec3 middle = MainCamera::WorldToUIPos(Chatter->ChatterPosition());
    const engine::Vec2 half = _boxSize / 2.f;
    switch (pivot) {
        case TargetPivot::Down:
            return {middle.x, middle.y - half.y};
        case TargetPivot::Left:
            return {middle.x - half.x, middle.y};
        case TargetPivot::Right:
            return {middle.x + half.x, middle.y};
        default:
            return {middle.x, middle.y + half.y};
    }
}

// The first side on which there is room, over those at the top of the screen first.
ChatBubble::TargetPivot ChatBubble::ChoosePivot() const {
    using enum TargetPivot;
    const engine::Vec3 middle = MainCamera::WorldToUIPos(Chatter->ChatterPosition());
    const float ratio = static_cast<float>(UIManager::SafeHeight()) / static_cast<float>(UIManager::SafeWidth());
    // Compares with the screen's diagonal. At 1920 by 1080 the ratio is 0.5625, so a speaker at
    // (400, 300) is at the top, as 300 > 225, and the order is Up, Right, Left, Down. At (400,
    // 100) Right comes before Up.
    const bool isAtTop = middle.y > 0 && std::abs(middle.y) > ratio * std::abs(middle.x);
    const TargetPivot near = middle.x > 0 ? Right : Left;
    const TargetPivot far = middle.x > 0 ? Left : Right;
    const auto order = isAtTop ? std::array{Up, near, far, Down} : std::array{near, Up, far, Down};
    for (const TargetPivot pivot : order) {
        const engine::Vec2 place = PivotPosition(pivot);
        const bool isUpright = pivot == Up || pivot == Down;
        // Tests just the coordinate along which the bubble would be moved away from the speaker.
        if (isUpright ? std::abs(place.y) < _limit.y : std::abs(place.x) < _limit.x)
            return pivot;
    }
    // With no room anywhere it stands above, and UpdatePosition pushes it back within the limits.
    return Up;
}

void ChatBubble::UpdatePosition() {
    if (_mainPivot == TargetPivot::None)
        _mainPivot = ChoosePivot();
    _target = PivotPosition(_mainPivot);
    engine::Vec2 place = _target;
    // From the speaker's side to the bubble's middle: half the bubble plus the arrow. A bubble 200
    // wide with an arrow of 10, to the right of x = 350, has its middle at 460.
    const float acrossX = static_cast<float>(Width()) / 2 + static_cast<float>(_arrowSize);
    const float acrossY = static_cast<float>(Height()) / 2 + static_cast<float>(_arrowSize);
    if (_mainPivot == TargetPivot::Left || _mainPivot == TargetPivot::Right)
        place.x += _mainPivot == TargetPivot::Right ? acrossX : -acrossX;
    else
        place.y += _mainPivot == TargetPivot::Up ? acrossY : -acrossY;
    // std::clamp needs a lower bound not above the upper one; a bubble too big for the screen thus
    // stays in the middle.
    const engine::Vec2 limit(std::max(0.f, _limit.x), std::max(0.f, _limit.y));
    place = {std::clamp(place.x, -limit.x, limit.x), std::clamp(place.y, -limit.y, limit.y)};
    Object().Place().SetLocalPosition({std::round(place.x), std::round(place.y), 0});
    // Comes last, because it reads the position just set.
    UpdateArrowPosition();
}

// On the edge towards the speaker; none where he is not straight beyond it.
void ChatBubble::UpdateArrowPosition() {
    const engine::Vec3 place = Object().Place().LocalPosition();
    const engine::Vec2 way = _target - engine::Vec2(place.x, place.y);
    const engine::Vec2 half(static_cast<float>(Width()) / 2, static_cast<float>(Height()) / 2);
    const auto room = static_cast<float>(_arrowSize);
    // The speaker must lie beyond the edge and at least an arrow's size in from the corners.
    // Continuing the example with a height of 60, he is at (-110, 0) from the middle, so the arrow
    // sits at (-100, 0), turned by 180 degrees. If the limits pushed the bubble over him, neither
    // case holds and the arrow is hidden.
    const bool isUpright = std::abs(way.x) < half.x - room && std::abs(way.y) >= half.y;
    const bool isLying = std::abs(way.y) < half.y - room && std::abs(way.x) >= half.x;
    _arrowWidget->Object().SetActive(isUpright || isLying);
    engine::Transform& arrow = _arrowWidget->Object().Place();  // its picture points right
    if (isUpright) {
        arrow.SetLocalPosition({way.x, way.y > 0 ? half.y : -half.y, 0});
        arrow.SetLocalEulerAngles({0, 0, way.y > 0 ? 90.f : -90.f});
    } else if (isLying) {
        arrow.SetLocalPosition({way.x > 0 ? half.x : -half.x, way.y, 0});
        arrow.SetLocalEulerAngles({0, 0, way.x > 0 ? 0.f : 180.f});
    }
}

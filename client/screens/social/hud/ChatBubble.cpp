/*
 * Fills one speech bubble, sizes it to its words and keeps it beside the speaker until its time is
 * over. Set must come before Show, which needs the speaker and the size. Show finds the bubble's
 * place before it lays out the parts, since the portrait's side depends on where the bubble came
 * to stand. From then on OnFrame moves it with the speaker, while _mainPivot keeps the side chosen
 * for that line. A _hideAt above zero means that the time is still running.
 */
#include "social/hud/ChatBubble.h"

#include <algorithm>
#include <array>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/Shorten.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "messages/social/Radio.h"
#include "render/MainCamera.h"
#include "social/ChatData.h"
#include "social/ChatableBase.h"
#include "social/SocialSystem.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"

REFLECT_COMPONENT(ChatBubble, engine::ui::Widget,
                  FIELDS(_portrait, _nameLabel, _commentLabel, _sttIcon, _arrowWidget, _speaker, _padding, _arrowSize,
                         _boxSize, _maxWidth),
                  CALLS())

namespace {

constexpr int NameGap = 2;

bool IsShown(const engine::ui::Widget& part) {
    return part.Object().OwnActive();
}

// So many characters, and no half picture at the end.
std::string FirstOf(std::string_view text, int count) {
    // A tag cut in two, as in "Hi [icon=ab", has no bracket after its start; it goes as a whole
    // and leaves "Hi ...".
    std::string first = engine::Shorten(text, count);
    const std::size_t picture = first.rfind("[icon=");
    if (picture != std::string::npos && first.find(']', picture) == std::string::npos)
        first = engine::Concat(first.substr(0, picture), "...");
    return first;
}

// What the words tell, for who doesn't say how he feels.
ChatData::PortraitEmotion MoodOf(const ChatData::ChatStruct& chat) {
    using ChatData::Emotion, ChatData::PortraitEmotion;
    const auto& system = SocialSystem::Instance();
    // A stated emotion wins over the text. Words that pass for both count as a smile, which is
    // asked first.
    if (chat.Emotion != PortraitEmotion::None)
        return chat.Emotion;
    return system.IsTextEmotion(chat.FindText(), Emotion::Smile) ? PortraitEmotion::Smile
           : system.IsTextEmotion(chat.FindText(), Emotion::Sad) ? PortraitEmotion::Sad
                                                                 : PortraitEmotion::Normal;
}
}

void ChatBubble::OnCreate() {
    _room = Object().Get<ScreenAreaMask>();
}

void ChatBubble::Set(std::shared_ptr<ChatableBase> chatter, const ChatData::ChatStruct& chat) {
    constexpr engine::Color Written = engine::Color::FromBytes(30, 28, 22);
    constexpr engine::Color Dictated = engine::Color::FromBytes(94, 85, 62);
    Chatter = std::move(chatter);
    const auto face = Chatter->GetPortraitArgument(MoodOf(chat));
    _portrait->Object().SetActive(face.has_value());
    if (face)
        PortraitBuilder::Set(*face, *_portrait);
    const std::string name = Chatter->ChatterName();
    _nameLabel->Object().SetActive(!name.empty());
    _nameLabel->SetText(name);
    const bool isDictated = chat.As<Messages::RadioDictation>();
    // The wrap width comes before the text is measured: ShortenComment and CalcWidgetSize both
    // read the printed size.
    _commentLabel->SetWrapWidth(_maxWidth);
    _commentLabel->SetColor(isDictated ? Dictated : Written);
    _commentLabel->SetText(chat.FindText());
    if (!chat.Chatter)  // the game's own people are heard out
        ShortenComment();
    _sttIcon->SetActive(isDictated);
    // The next UpdatePosition chooses a side anew, even if the bubble is still up with the
    // speaker's last line.
    _mainPivot = TargetPivot::None;
    CalcWidgetSize();
}

// What players write hides the world of all who are near. The whole of it stands in the chat.
void ChatBubble::ShortenComment() {
    constexpr float MostLines = 4.5f;
    const float highest = MostLines * engine::ui::LinePitch * static_cast<float>(_commentLabel->FontSize());
    const std::string whole = _commentLabel->Text();
    // A search by halves: `shown` characters fit, `tooMany` don't, and the gap shrinks to one. The
    // size counts bytes, so it is no less than the number of characters. For 100 bytes the bounds
    // are 0 and 101, and 50 is tried first.
    int shown = 0, tooMany = static_cast<int>(whole.size()) + 1;
    if (_commentLabel->PrintedSize().y <= highest)
        return;
    while (tooMany - shown > 1) {
        const int middle = (shown + tooMany) / 2;
        _commentLabel->SetText(FirstOf(whole, middle));
        (_commentLabel->PrintedSize().y <= highest ? shown : tooMany) = middle;
    }
    // The label still holds the last length tried, which may have been too long.
    _commentLabel->SetText(FirstOf(whole, shown));
}

void ChatBubble::CalcWidgetSize() {
    constexpr float RoomBesideName = 40;  // for the sign of what was dictated
    const engine::Vec2 text = _commentLabel->PrintedSize();
    const engine::Vec2 name =
        IsShown(*_nameLabel) ? _nameLabel->PrintedSize() + engine::Vec2(RoomBesideName, NameGap) : engine::Vec2(0);
    const engine::Vec2 face =
        IsShown(*_portrait) ? engine::Vec2(_portrait->Width() + _padding / 2, _portrait->Height()) : engine::Vec2(0);
    // A portrait of 60 by 60, a text of 200 by 40 and a name of 80 by 20 give, with padding 14, a
    // width of 67 + 200 + 28 = 295 and a height of 62 + 28 = 90.
    SetDimensions(static_cast<int>(face.x + std::max(text.x, name.x)) + 2 * _padding,
                  static_cast<int>(std::max(face.y, text.y + name.y)) + 2 * _padding);
}

// The player's own face is at the left, those of others at the side away from them. The words stand beside it.
void ChatBubble::UpdateLayout() {
    const bool isAtLeft = Chatter->IsLocalPlayer() || _target.x > Object().Place().LocalPosition().x;
    const float edge = static_cast<float>(Width()) / 2 - static_cast<float>(_padding);
    float top = static_cast<float>(Height()) / 2 - static_cast<float>(_padding);
    float beside = 0;  // what is taken from that edge already
    // Gives a part's left edge and its top, from the bubble's middle. `top` and `beside` are
    // captured by reference, so later changes count for the next part. At width 295 and padding
    // 14, `edge` is 133.5: a portrait 60 wide goes to -133.5 at the left or to 73.5 at the right.
    const auto place = [&](engine::Transform& part, float width) {
        part.SetLocalPosition({isAtLeft ? beside - edge : edge - beside - width, top, 0});
    };
    if (IsShown(*_portrait)) {
        place(_portrait->Place(), static_cast<float>(_portrait->Width()));
        beside = static_cast<float>(_portrait->Width() + _padding / 2);
    }
    // In the corner across from the portrait, and placed before the name lowers `top`.
    _sttIcon->Place().SetLocalPosition({isAtLeft ? edge - 8 : 8 - edge, top - 8, 0});
    if (IsShown(*_nameLabel)) {
        place(_nameLabel->Place(), _nameLabel->PrintedSize().x);
        top -= _nameLabel->PrintedSize().y + NameGap;
    }
    place(_commentLabel->Place(), _commentLabel->PrintedSize().x);
}

void ChatBubble::Show(float duration) {
    Object().SetActive(true);
    UpdatePosition();
    UpdateLayout();
    _hideAt = engine::Time::Now + duration;
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(1);
}

void ChatBubble::Hide() {
    // Zero keeps OnFrame from hiding it again in later frames.
    _hideAt = 0;
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(0);  // and it goes
}

void ChatBubble::SetRank(int rank) {
    constexpr int Layers = 8;
    int part = 0;
    // Rank 3 takes the depths 24 to 31 and rank 2 those from 16 to 23, so two bubbles never mix.
    // From the eighth part on, all share the last depth.
    for (Widget* widget : Object().GetAllInChildren<Widget>(true))
        widget->SetDepth(rank * Layers + std::min(part++, Layers - 1));
}

void ChatBubble::OnFrame() {
    if (!Chatter)
        return;
    // A speaker out of sight ends the bubble before its time; it then stays where it was.
    const bool isThere = Chatter->IsVisible();
    if (isThere)
        UpdatePosition();
    if (_hideAt > 0 && (!isThere || engine::Time::Now > _hideAt))
        Hide();
}

// The world lies askew on the screen: its left is between two of its ways.
engine::Vec2 ChatBubble::PivotPosition(TargetPivot pivot) const {
    // With a box of 90 by 220, Up is 110 over the speaker's position, and Left is -45 along x and
    // 45 along z.
    const engine::Vec2 way = WayTo(pivot) * _boxSize / 2.f;
    return engine::Vec2(MainCamera::WorldToUIPos(Chatter->ChatterPosition() + engine::Vec3(way.x, way.y, -way.x)));
}

engine::Vec2 ChatBubble::WayTo(TargetPivot pivot) {
    switch (pivot) {
        case TargetPivot::Down:
            return {0, -1};
        case TargetPivot::Left:
            return {-1, 0};
        case TargetPivot::Right:
            return {1, 0};
        default:
            return {0, 1};
    }
}

engine::Vec2 ChatBubble::PlaceAt(TargetPivot pivot) const {
    // WayTo leaves one axis, so half the bubble and the arrow count along that one. A bubble 90
    // high with an arrow of 16 has its middle 61 from the pivot when it stands above.
    const engine::Vec2 half = engine::Vec2(Width(), Height()) / 2.f + engine::Vec2(static_cast<float>(_arrowSize));
    return PivotPosition(pivot) + WayTo(pivot) * half;
}

// The first side on which there is room, or else the one with room nearby. Over those at the top of the screen comes
// first.
ChatBubble::TargetPivot ChatBubble::ChoosePivot() const {
    using enum TargetPivot;
    const engine::Vec3 middle = MainCamera::WorldToUIPos(Chatter->ChatterPosition());
    const float ratio = static_cast<float>(UIManager::SafeHeight()) / static_cast<float>(UIManager::SafeWidth());
    // Compares with the screen's diagonal. At 1280 by 720 the ratio is 0.5625: a speaker at (200,
    // 150) is at the top, as 150 > 112.5, but one at (400, 150) is not.
    const bool isAtTop = middle.y > 0 && std::abs(middle.y) > ratio * std::abs(middle.x);
    const TargetPivot near = middle.x > 0 ? Right : Left;
    const TargetPivot far = middle.x > 0 ? Left : Right;
    const auto order = isAtTop ? std::array{Up, near, far, Down} : std::array{near, Up, far, Down};
    // Sides are ranked by how far the free room lies from the wanted place. On a tie the earlier
    // in `order` wins, also when no side has room.
    return *std::ranges::min_element(order, {}, [this](TargetPivot pivot) {
        const engine::Vec2 place = PlaceAt(pivot), corner = place - LocalSize() / 2.f;
        const auto room = ScreenAreaManager::Instance()->FindRoom(
            {corner.x, corner.y, LocalSize().x, LocalSize().y}, _room->Kind(), _room, place, ScreenAreaMask::Anywhere);
        return room ? glm::distance(*room, place) : ScreenAreaMask::Anywhere;
    });
}

void ChatBubble::UpdatePosition() {
    // Brings the speaker's area up to date before room is looked for.
    KeepSpeakerFree();
    if (_mainPivot == TargetPivot::None)
        _mainPivot = ChoosePivot();
    _target = PivotPosition(_mainPivot);
    _room->Settle(PlaceAt(_mainPivot));
    KeepSpeakerFree();  // the bubble has moved
    UpdateArrowPosition();
}

// No words cover him.
void ChatBubble::KeepSpeakerFree() {
    using enum TargetPivot;
    // The mask takes its area relative to the bubble, so this has to be repeated whenever the
    // bubble moves.
    const engine::Vec2 low(PivotPosition(Left).x, PivotPosition(Down).y);
    const engine::Vec2 high(PivotPosition(Right).x, PivotPosition(Up).y);
    const engine::Vec2 bubble(Place().LocalPosition());
    _speaker->Cover(engine::Rect::Between(low - bubble, high - bubble));
}

// On the edge towards the speaker; none where he is not straight beyond it.
void ChatBubble::UpdateArrowPosition() {
    const engine::Vec3 place = Object().Place().LocalPosition();
    const engine::Vec2 way = _target - engine::Vec2(place.x, place.y);
    const engine::Vec2 half(static_cast<float>(Width()) / 2, static_cast<float>(Height()) / 2);
    const auto room = static_cast<float>(_arrowSize);
    // The arrow must keep clear of the corners. For a bubble of 295 by 90 and an arrow of 16, a
    // target at (30, -61) is upright, since 30 < 131.5 and 61 >= 45; at (140, -61) neither case
    // holds and the arrow is off.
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

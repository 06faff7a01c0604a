/*
 * Shows one entry of the ring and keeps it up to date. Set takes in the data, which decides
 * picture, texts, size and dimming; PlaceAt then works out the place and the side of the texts,
 * and FlyIn animates towards that place, so they are needed in this order. Every frame the
 * progress and the time left follow the timer in the data, while pressing and selecting come in
 * through OnRefresh. Position and opacity may be under a running tween; the setters then move its
 * goal instead of the value.
 */
#include "interaction/InteractionMenuWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiTypes.h"
#include "gamedata/Costs.h"
#include "gamedata/Vouchers.h"
#include "interaction/GatheringData.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIExtendEventListener.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PresetColor.h"

using engine::Vec3;
using engine::ui::Label;
using engine::ui::Pivot;
using engine::ui::Sprite;
using engine::ui::TweenAlpha;
using engine::ui::TweenPosition;
using L10N::T;

REFLECT_COMPONENT(InteractionMenuWidget, SelectableWidget,
                  FIELDS(_iconSprite, _itemTexture, _progress, _textWidget, _nameLabel, _description, _timeLabel,
                         _infoLabel, _warningLabel, _gatheringQueueIcon),
                  CALLS())

namespace {
constexpr float SmallScale = 0.8f;
constexpr float DimmedAlpha = 0.75f;  // of what the player can't do now
constexpr float FlyTime = 0.2f;

// Verbs and things have their pictures in several atlases.
void ShowIcon(Sprite& sprite, std::string_view icon) {
    // The first atlas that has the picture wins. If none has it, the sprite is left with the last
    // one tried.
    for (const std::string_view atlas : {"ui", "icons", "rgb"}) {
        sprite.SetAtlas(engine::ui::Atlas::Find(atlas));
        if (sprite.Atlas() && sprite.Atlas()->Sprite(icon))
            break;
    }
    sprite.SetSpriteName(icon);
    UIUtility::ResizeToSquare(sprite);
}

// An empty text hides the whole label.
void ShowText(Label& label, const std::string& text) {
    label.Object().SetActive(!text.empty());
    label.SetText(text);
}
}

void InteractionMenuWidget::OnInit() {
    ClickSound = UISound::ClickType::InteractionMenuDefault;
    // The position and font size from the layout are kept here because PlaceAt and Set overwrite
    // them on the widget; later changes always start from these and don't add up.
    _textWidgetPos = _textWidget->Place().LocalPosition();
    _nameFontSize = _nameLabel->FontSize();
    _gatheringQueueIcons.SetBase(_gatheringQueueIcon);
    _gatheringQueueIcons.Init([this](Sprite& icon) {
        // Whichever icon is clicked, the same signal goes out, without saying which one it was.
        engine::ui::EventListener::Get(icon.Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
            OnGatheringQueueClick();
        });
    });
    _gatheringQueueIcons.Clear();
}

float InteractionMenuWidget::Scale() const {
    return InteractionData::GetAttribute(_data.Action).Type == InteractionData::MenuType::Small ? SmallScale : 1;
}

bool InteractionMenuWidget::IsAvailable() const {
    return !_data.Disabled && (!_data.GatheringData || _data.GatheringData->IsAvailableForGathering());
}

// Also where a ticket takes the place of the price.
bool InteractionMenuWidget::IsDimmed() const {
    return !IsAvailable() || (_data.Action == InteractionData::Interaction::RideBalloon && !InfoText().empty());
}

std::string InteractionMenuWidget::InfoText() const {
    if (_data.GatheringData)
        return _data.GatheringData->IsCritical ? "[icon=img_critical_item]" : "";
    const auto costs =
        _data.Action == InteractionData::Interaction::RideBalloon ? Yaml::CostsYaml::Instance() : nullptr;
    // Costs are looked up for the balloon only. For other verbs the pointer stays null, the count
    // 0 and the text empty; a count above 0 also proves that costs may be used in the next step.
    const int tickets =
        costs ? WalletExtension::GetVoucherCount(InventorySystem::Wallet(), costs->BalloonTicket.VoucherId) : 0;
    const auto voucher = tickets > 0 ? Yaml::Vouchers::Get(costs->BalloonTicket.VoucherId) : nullptr;
    return voucher ? engine::Concat(voucher->GetIconText(), ' ', tickets) : std::string();
}

std::string InteractionMenuWidget::WarningText() const {
    // What can't be gathered gets the sign only if it names tools that it requires; otherwise
    // dimming alone shows it.
    if (_data.GatheringData)
        return !IsAvailable() && !_data.GatheringData->ToolRequirements.empty() ? "[icon=img_notool]" : "";
    return _data.Action == InteractionData::Interaction::Warp && _data.Disabled ? "[icon=img_warpnono]" : "";
}

void InteractionMenuWidget::Set(const InteractionMenuData& data) {
    // Comes first, so that OnInit has read the original font size before it is changed below.
    Init();
    _data = data;
    Valid = true;
    Place().SetLocalScale(Vec3(Scale()));
    ShowIcon(*_iconSprite, data.Icon);
    _iconSprite->SetColor(data.Color);
    ShowText(*_nameLabel, data.Name);
    // The scale of the entry shrinks its label too, so the font grows by the same factor: 20 at
    // scale 0.8 becomes 25 and is seen as 20 again.
    _nameLabel->SetFontSize(static_cast<int>(static_cast<float>(_nameFontSize) / Scale()));  // names are all alike
    ShowText(*_description, data.Description);
    ShowText(*_timeLabel, GetDurationText(data.Duration));
    const bool isThing = !data.PrototypeId.empty();
    _iconSprite->Object().SetActive(!isThing);
    _itemTexture->Object().SetActive(isThing);
    if (isThing)
        _itemTexture->SetIcon(data.PrototypeId, data.GatheringData ? std::max(data.GatheringData->Level, 1) : 1);
    ShowText(*_infoLabel, InfoText());
    ShowText(*_warningLabel, WarningText());
    _progress->SetFillAmount(0);
    SetAlpha(IsDimmed() ? DimmedAlpha : 1);
}

void InteractionMenuWidget::SetAlpha(float alpha) {
    // A running fade would overwrite a value set directly, so it gets a new goal and ends at the
    // right opacity.
    if (auto* tween = Object().Get<TweenAlpha>(); tween && tween->Enabled())
        tween->To = alpha;
    else
        Widget()->SetAlpha(alpha);
}

void InteractionMenuWidget::OnFrame() {
    const bool isRunning = _data.Timer && !_data.Timer->IsStop();
    _progress->SetFillAmount(isRunning ? _data.Timer->Ratio() : 0);
    constexpr float Paused = TimerData::PredictTimer::PauseTime / 2;  // the player is asked something meanwhile
    // With half of PauseTime or more remaining, the timer counts as paused, and the ordinary
    // duration stays on show instead of a huge number.
    const bool counts = isRunning && _data.Timer->Remain() < Paused;
    // The second condition holds for one more frame after the countdown ends and puts the ordinary
    // duration back. After that the label is left alone.
    if (counts || _isCounting)
        ShowText(*_timeLabel, GetDurationText(counts ? _data.Timer->Remain() : _data.Duration));
    _isCounting = counts;
}

void InteractionMenuWidget::OnRefresh(State state) {
    SelectableWidget::OnRefresh(state);
    if (IsChangePressed && _iconSprite)
        _iconSprite->SetColor(Pressed() ? PresetColor::UIYellow : _data.Color);
    // An inactive text changes at once, with a duration of 0.
    if (IsChangeSelected && _textWidget)  // what it unfolds needs the room
        TweenAlpha::Begin(_textWidget->Object(), _textWidget->IsActive() ? FlyTime : 0, Selected() ? 0.0f : 1.0f);
}

bool InteractionMenuWidget::IsLeft() const {
    // The small margin keeps an entry straight above or below on the right, where rounding could
    // make the cosine slightly negative.
    return std::cos(_radian) < -0.01f;
}

float InteractionMenuWidget::TextEnd() const {
    const float side = IsLeft() ? -1.0f : 1.0f;
    // Signed, and reckoned from the goal, so that an entry still in flight counts where it will
    // stand. At x -130 with an offset of 40, a name 80 wide and scale 1, the end is at -250.
    return _place.x + side * (std::abs(_textWidgetPos.x) + _nameLabel->PrintedSize().x) * Scale();
}

// Texts stand on the outer side, so that they never cover the thing.
void InteractionMenuWidget::PlaceAt(float radian, float radius, int screenWidth) {
    _radian = radian;
    // Smaller entries move inward so that their inner edges line up with the others. With width
    // 100, radius 150 and scale 0.8 the distance is 140; the inner edge is at 140 - 40 = 100, just
    // as 150 - 50 for a full-sized one.
    const float distance = radius + (Scale() - 1) * static_cast<float>(Widget()->Width()) / 2;
    _place = Vec3(std::cos(radian), std::sin(radian), 0) * distance;
    if (auto* tween = Object().Get<TweenPosition>(); tween && tween->Enabled())
        tween->To = _place;
    else
        Place().SetLocalPosition(_place);

    _textWidget->Place().SetLocalPosition({IsLeft() ? -_textWidgetPos.x : _textWidgetPos.x, _textWidgetPos.y, 0});
    constexpr float FromEdge = 12;
    // What is left between the text and the edge of the screen, in units of the menu. With a
    // screen of 1000, x at 130, an offset of 40 and scale 1 this is 500 - 130 - 40 - 12 = 318. The
    // label is scaled itself, hence the division for the wrap width.
    const float room =
        static_cast<float>(screenWidth) / 2 - std::abs(_place.x) - std::abs(_textWidgetPos.x) * Scale() - FromEdge;
    _nameLabel->SetWrapWidth(static_cast<int>(room / Scale()));
    for (Label* label : {_nameLabel.Get(), _description.Get(), _timeLabel.Get()}) {
        if (label == _nameLabel)  // a long one grows away from the time below it
            label->SetPivot(IsLeft() ? Pivot::BottomRight : Pivot::BottomLeft);
        else
            label->SetPivot(IsLeft() ? Pivot::Right : Pivot::Left);
        const Vec3 line = label->Place().LocalPosition();
        label->Place().SetLocalPosition({0, line.y, 0});
    }
    constexpr float AboveName = 14;
    // Must follow the wrapping, which decides the height of the name. A name at y 0 that is 48
    // high puts the description at 62.
    _description->Place().SetLocalPosition(
        {0, _nameLabel->Place().LocalPosition().y + _nameLabel->PrintedSize().y + AboveName, 0});
}

void InteractionMenuWidget::FlyIn(float delay) {
    // Starts invisible, halfway between the middle and its place, and waits there for the delay.
    // The sound waits equally long, so each entry is heard as it sets off.
    Place().SetLocalPosition(_place * 0.5f);
    Widget()->SetAlpha(0);
    TweenPosition::Begin(Object(), FlyTime, _place).Delay = delay;
    TweenAlpha::Begin(Object(), FlyTime, IsDimmed() ? DimmedAlpha : 1).Delay = delay;
    Object().Owner().CallLater(*this, delay, [] { SoundManager::PlayEvent("ui_hexagon_sub_popup"); });
}

void InteractionMenuWidget::SetGatheringQueueItems(const std::vector<std::string>& icons) {
    _gatheringQueueIcons.Set(static_cast<int>(icons.size()));
    for (int i = 0; i < static_cast<int>(icons.size()); ++i)
        ShowIcon(*_gatheringQueueIcons[i], icons[static_cast<std::size_t>(i)]);
    // The row runs outward, so the side must already be known from PlaceAt.
    _gatheringQueueIcons.Reposition({IsLeft() ? -1 : 1, 0, 0}, 4);
}

std::string InteractionMenuWidget::GetDurationText(float seconds) {
    // Below 0 there is no text, and 0 gives a dash. Under ten seconds it is rounded up to tenths,
    // 3.21 to 3.3; above that to whole seconds, 12.2 to 13.
    if (seconds < 0)
        return {};
    if (seconds == 0)
        return std::string(T::_("-초"));
    if (seconds < 10)
        return T::_("{0:n1}초", std::ceil(seconds * 10) / 10);
    return L10N::TimedeltaFormatter::FormatTimedelta(std::ceil(seconds), 2, "sec");
}

/*
 * Keeps a row of icons in step with the effects that a status effect system lists. Each update of
 * that system leads to RefreshStatusEffect, which matches icons to effects by Id, takes missing
 * ones from a pool and lets the rest sink away. An icon stays in the list while it sinks and
 * returns to the pool when its FadeEffectFinished arrives. A tap opens a tooltip and enlarges the
 * icon until the tooltip ends. The folding row adds an arrow and fades its icons through their
 * alpha ratio, beside their own blinking.
 */
#include "combat/StatusEffectsControl.h"

#include <algorithm>
#include <cmath>

#include "combat/StatusEffectIcon.h"
#include "combat/TargetStatusEffectSystem.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "player/PlayerBehavior.h"
#include "player/effects/EventBuffStatusEffectSystem.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "player/effects/StatusEffect.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Concat;
using engine::Vec3;
using engine::ui::TweenScale;
using L10N::TimedeltaFormatter;

REFLECT_MEMBER_ENUM(StatusEffectsControl, StatusType, Player, Target, EventBuff)
REFLECT_MEMBER_ENUM(StatusEffectsControl, Direction, Left, Right)
REFLECT_COMPONENT(StatusEffectsControl, engine::Component,
                  FIELDS(_statusType, _statusEffectBase, _countPerLine, _alertRemainTime, _positionDirection,
                         _zoomScale, _alwaysShowDescription),
                  CALLS())
REFLECT_COMPONENT(FoldingStatusEffectsControl, StatusEffectsControl, FIELDS(_arrowSprite, _arrowSpeed), CALLS())

namespace {
constexpr float ZoomTime = 0.2f;

engine::ui::Widget& WidgetOf(const engine::Component& part) {
    return *part.Object().Get<engine::ui::Widget>();
}
}

const StatusEffectIcon& StatusEffectsControl::StatusEffectBase() const {
    return *_statusEffectBase;
}

IStatusEffectSystem& StatusEffectsControl::System() const {
    switch (_statusType) {
        case StatusType::Target:
            return TargetStatusEffectSystem::Instance();
        case StatusType::EventBuff:
            return EventBuffStatusEffectSystem::Instance();
        default:
            return PlayerStatusEffectSystem::Instance();
    }
}

void StatusEffectsControl::OnCreate() {
    // The base serves only as a pattern to clone and to measure; TakeIcon turns its copies on.
    _statusEffectBase->Object().SetActive(false);
}

void StatusEffectsControl::OnEnable() {
    System().StatusEffectsUpdated.Add(*this, [this] { RefreshStatusEffect(false); });
    // Walks a copy, since Release erases from the list itself.
    for (StatusEffectIcon* icon : Icons(_statusEffectIcons))
        Release(*icon);
    RefreshStatusEffect(true);
}

void StatusEffectsControl::OnDisable() {
    // This must reach the system that OnEnable subscribed to, so _statusType may not change in
    // between.
    System().StatusEffectsUpdated.Remove(*this);
}

void StatusEffectsControl::OnFrame() {
    for (StatusEffectIcon* icon : _statusEffectIcons)
        icon->UpdateEffect(_alertRemainTime);
}

void StatusEffectsControl::RefreshStatusEffect(bool instant) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const bool isTarget = _statusType == StatusType::Target;
    engine::SceneObject* shown = !player ? nullptr : isTarget ? player->Target() : &player->Object();
    // When the owner changes, the old icons go at once; sinking icons would look like effects that
    // the new owner has lost.
    if (_target.Get() != shown)
        for (StatusEffectIcon* icon : Icons(_statusEffectIcons))
            Release(*icon);
    _target = shown;

    const bool isSeen = !instant && !UIManager::IsLoadingCurtain();
    // Every icon counts as leaving until an effect below claims it.
    for (StatusEffectIcon* icon : _statusEffectIcons)
        icon->Index = -1;
    int index = 0;
    for (const auto& effect : System().StatusEffects()) {
        const Vec3 place = GetSlotPosition(index);
        // The index test keeps two effects with the same Id from sharing one icon. Icons that
        // still sink are in the list too, so an effect that comes back finds its old icon, and
        // MoveTo ends the sinking.
        const auto known = std::ranges::find_if(
            _statusEffectIcons, [&](const auto* icon) { return icon->Index < 0 && icon->Data()->Id == effect->Id; });
        const bool isNew = known == _statusEffectIcons.end();
        StatusEffectIcon& icon = isNew ? TakeIcon() : **known;
        icon.Set(effect);
        icon.Index = index++;
        if (!isNew)
            icon.MoveTo(place, isSeen);
        else if (isSeen && !isTarget)
            icon.PlayFadeIn(place);
        else
            icon.MoveTo(place, false);
    }
    for (StatusEffectIcon* icon : Icons(_statusEffectIcons))
        if (icon->Index < 0 && isSeen)
            icon->PlayFadeOut();
        else if (icon->Index < 0)
            Release(*icon);
    // Sent after all indices are set, so that a listener can ask GetIconArea for the new size.
    ListUpdated();
}

Vec3 StatusEffectsControl::GetSlotPosition(int index) const {
    const engine::ui::Widget& pattern = WidgetOf(*_statusEffectBase);
    // With 6 in a line, index 7 gives column 1 and row 1: one width to the side and one height
    // down.
    const int side = _positionDirection == Direction::Right ? 1 : -1;
    return {static_cast<float>(index % _countPerLine * pattern.Width() * side),
            static_cast<float>(-(index / _countPerLine) * pattern.Height()), 0};
}

// --- Icons

StatusEffectIcon& StatusEffectsControl::TakeIcon() {
    StatusEffectIcon* icon;
    if (_statusEffectPool.empty()) {
        icon = engine::Clone(_statusEffectBase->Object(), _statusEffectBase->Object().Parent()).Get<StatusEffectIcon>();
        // Connected once for each clone; an icon keeps these handlers while it is in the pool.
        icon->FadeEffectFinished.Add(*this, &StatusEffectsControl::OnFadeEffectFinished);
        icon->Clicked.Add(*this, &StatusEffectsControl::ShowStatusEffectDescription);
    } else {
        icon = _statusEffectPool.back();
        _statusEffectPool.pop_back();
    }
    icon->Object().SetActive(true);
    // An icon may have gone into the pool while it was enlarged for its tooltip.
    icon->Place().SetLocalScale(Vec3(1));
    _statusEffectIcons.push_back(icon);
    return *icon;
}

void StatusEffectsControl::Release(StatusEffectIcon& icon) {
    // An icon that is not in the list is left alone, so it cannot enter the pool twice.
    if (std::erase(_statusEffectIcons, &icon) == 0)
        return;
    _statusEffectPool.push_back(&icon);
    icon.Object().SetActive(false);
}

void StatusEffectsControl::OnFadeEffectFinished(StatusEffectIcon& icon) {
    // The signal has two meanings: with a negative index the icon has sunk away, otherwise it has
    // just arrived.
    if (icon.Index < 0)
        Release(icon);
    else if (_alwaysShowDescription && !_selectedIcon)
        ShowStatusEffectDescription(icon);
}

engine::Vec2 StatusEffectsControl::GetIconArea() const {
    const engine::ui::Widget& pattern = WidgetOf(*_statusEffectBase);
    // Icons that are leaving take no room. With 6 in a line, 8 icons give 6 columns and (8 + 5) /
    // 6 = 2 rows; no icons give an area of zero.
    const auto count =
        static_cast<int>(std::ranges::count_if(_statusEffectIcons, [](const auto* icon) { return icon->Index >= 0; }));
    const int columns = std::min(count, _countPerLine);
    const int rows = (count + _countPerLine - 1) / _countPerLine;
    return {static_cast<float>(columns * pattern.Width()), static_cast<float>(rows * pattern.Height())};
}

// --- What they mean

void StatusEffectsControl::ShowStatusEffectDescription(StatusEffectIcon& icon) {
    constexpr float Duration = 6;
    constexpr int MaxWidth = 500;
    PopupGroup* popups = UIManager::Popup();
    auto* popup = popups ? popups->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!popup)
        return;
    // Holds the effect itself, because the icon may be given another one while the tooltip still
    // counts down.
    const StatusEffectIcon::Effect effect = icon.Data();
    std::string text = effect->Description();
    if (const std::string details = StatusEffectData::StatusEffect::EffectsText(effect->EffectDetails);
        !details.empty())
        text += Concat(text.empty() ? "" : "\n\n", "<em>", details, "</em>");
    SyncString remaining;
    if (effect->Until > 0)
        remaining = SyncString::UpdateDelegate([effect](float& period) {
            const float left = effect->GetRemainTime();
            std::string time = TimedeltaFormatter::FormatTimedelta(left, 2, "sec");
            // The remainder within the smallest unit: 125 left with a unit of 60 gives 5.
            period = std::fmod(left, static_cast<float>(TimedeltaFormatter::CurrentMinUnit()));
            return time;
        });
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    popup->Sign = -1;
    popup->Set(Concat("<em>", effect->Name, "</em>"), std::move(remaining), std::move(text), MaxWidth);
    // The tooltip may outlive this control, hence the check of the reference.
    popup->AddOnFinished([self = engine::Ref(this)] {
        if (self)
            self->StatusEffectDescriptionEnded();
    });
    popup->Show(&icon.Object(), {0, -8}, effect->Until > 0 ? std::min(Duration, effect->GetRemainTime()) : Duration);
    // Shrinks the icon explained before. The new one is stored only after Show, so if Show ends an
    // older tooltip, that callback cannot clear the new selection.
    StatusEffectDescriptionEnded();
    _selectedIcon = &icon;
    TweenScale::Begin(icon.Object(), ZoomTime, Vec3(_zoomScale));
}

void StatusEffectsControl::StatusEffectDescriptionEnded() {
    if (_selectedIcon)
        TweenScale::Begin(_selectedIcon->Object(), ZoomTime, Vec3(1));
    _selectedIcon = nullptr;
}

// --- The row that folds

void FoldingStatusEffectsControl::OnFirstFrame() {
    engine::ui::EventListener::Get(_arrowSprite->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        SetFold(!_folded);
    });
}

void FoldingStatusEffectsControl::RefreshStatusEffect(bool instant) {
    // The base goes first, because its list decides whether the arrow is shown.
    StatusEffectsControl::RefreshStatusEffect(instant);
    _arrowSprite->Object().SetActive(!StatusEffectIcons().empty());
}

float FoldingStatusEffectsControl::GetArrowPosition() const {
    // Slots are placed by the middle of their icons, so the row ends half an icon before the
    // area's width. Three icons of 40 and an arrow of 20 give 120 - 10 = 110.
    const auto width = static_cast<float>(_arrowSprite->Width() - WidgetOf(StatusEffectBase()).Width());
    return GetIconArea().x + width / 2;
}

// A short row folds faster than a long one.
void FoldingStatusEffectsControl::SetFold(bool fold) {
    if (StatusEffectIcons().empty())
        return;
    _folded = fold;
    const int count = static_cast<int>(StatusEffectIcons().size());
    // With 0.7 and 6 in a line, one icon takes 0.7 / 6, about 0.12 seconds, and six take 0.7. The
    // lower bound of 1 keeps longer rows at 0.7 and the divisor above zero.
    _foldTime = _arrowSpeed / static_cast<float>(std::max(CountPerLine() - count + 1, 1));
}

void FoldingStatusEffectsControl::OnFrame() {
    StatusEffectsControl::OnFrame();
    const float goal = _folded ? 0.0f : 1.0f;
    // Until the first fold _foldTime is 0, and a step of 1 covers the whole way at once. The clamp
    // below stops the last step exactly at the goal.
    const float step = _foldTime > 0 ? engine::Time::Delta / _foldTime : 1;
    _unfolded += std::clamp(goal - _unfolded, -step, step);
    _arrowSprite->Place().SetLocalPosition({GetArrowPosition() * _unfolded, 0, 0});
    _arrowSprite->Place().SetLocalEulerAngles({0, 0, _folded ? 180.0f : 0.0f});
    for (StatusEffectIcon* icon : StatusEffectIcons())
        icon->SetAlphaRatio(_unfolded);
}

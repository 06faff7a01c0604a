/*
 * Mirrors the effect list of one of three systems, chosen by _statusType, as a grid of pooled
 * icons. Creation prepares the pool and its tap handler; enabling subscribes to the system and
 * refreshes at once, and disabling unsubscribes. A refresh resizes the pool, assigns effects by
 * index, places the icons and then fires ListUpdated, by which time GetIconArea gives the new
 * size. A tap opens a tooltip that works out the remaining time anew as it runs.
 */
#include "combat/StatusEffectsControl.h"

#include <algorithm>
#include <cmath>

#include "combat/PlayerStatusEffectSystem.h"
#include "combat/StatusEffect.h"
#include "combat/StatusEffectIcon.h"
#include "combat/TargetStatusEffectSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Widget.h"
#include "hud/EventBuffStatusEffectSystem.h"
#include "ui/UIManager.h"
#include "ui/text/TimedeltaFormatter.h"
#include "uikit/AnimationWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Concat;
using L10N::TimedeltaFormatter;

REFLECT_MEMBER_ENUM(StatusEffectsControl, StatusType, Player, Target, EventBuff)
REFLECT_COMPONENT(StatusEffectsControl, engine::Component, FIELDS(_statusType, _statusEffectBase, _countPerLine),
                  CALLS())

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
    _icons.SetBase(_statusEffectBase);
    _icons.Init([this](StatusEffectIcon& icon) {
        // The effect is read from the icon at the tap, since a refresh can give the same icon
        // another one.
        icon.Clicked.Add(*this, [this](const StatusEffectIcon& tapped) { ShowStatusEffectDescription(tapped); });
    });
}

void StatusEffectsControl::OnEnable() {
    System().StatusEffectsUpdated.Add(*this, &StatusEffectsControl::RefreshStatusEffect);
    // Updates that came while this was disabled went unheard, so the list is brought up to date
    // here.
    RefreshStatusEffect();
}

void StatusEffectsControl::OnDisable() {
    System().StatusEffectsUpdated.Remove(*this);
}

void StatusEffectsControl::RefreshStatusEffect() {
    const auto* pattern = _statusEffectBase->Object().Get<engine::ui::Widget>();
    const auto& effects = System().StatusEffects();
    _icons.Set(static_cast<int>(effects.size()));
    for (int i = 0; i < _icons.Count(); ++i) {
        // Must be compared before Set overwrites the old effect. Pointers are compared, so an
        // effect that moves to another index counts as new there.
        const bool isNew = _icons[i]->Data() != effects[static_cast<std::size_t>(i)];
        _icons[i]->Set(effects[static_cast<std::size_t>(i)]);
        // With six per line, index 8 lands in column 2 of row 1; y is negative because later rows
        // lie lower.
        _icons[i]->Place().SetLocalPosition({static_cast<float>(i % _countPerLine * pattern->Width()),
                                             static_cast<float>(-(i / _countPerLine) * pattern->Height()), 0});
        if (!isNew)
            continue;
        auto& appearance = _icons[i]->Object().GetOrAdd<AnimationWidget>();
        // A new icon starts at 1.5 times its size and goes back to 1, without the animation while
        // the loading curtain is up.
        appearance.SetScale(engine::Vec3(1.5f), false);
        appearance.SetScale(engine::Vec3(1), !UIManager::IsLoadingCurtain());
    }
    ListUpdated();
}

engine::Vec2 StatusEffectsControl::GetIconArea() const {
    const auto* pattern = _statusEffectBase->Object().Get<engine::ui::Widget>();
    const int columns = std::min(_icons.Count(), _countPerLine);
    // Rounds up: 7 icons at six per line take 2 rows, and no icons take 0. _countPerLine must not
    // be zero.
    const int rows = (_icons.Count() + _countPerLine - 1) / _countPerLine;
    return {static_cast<float>(columns * pattern->Width()), static_cast<float>(rows * pattern->Height())};
}

void StatusEffectsControl::ShowStatusEffectDescription(const StatusEffectIcon& icon) const {
    constexpr float Duration = 6;
    constexpr int MaxWidth = 500;
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    if (!popup)
        return;
    // This copy is shared with the delegate below and keeps the effect alive even if the icon gets
    // another one while the tooltip is open.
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
            // With 125 seconds left and a unit of 60, the period becomes 5, the time until a whole
            // number of units is left.
            period = std::fmod(left, static_cast<float>(TimedeltaFormatter::CurrentMinUnit()));
            return time;
        });
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    popup->Sign = -1;
    popup->Set(Concat("<em>", effect->Name, "</em>"), std::move(remaining), std::move(text), MaxWidth);
    popup->Show(&icon.Object(), {0, -8}, Duration);
}

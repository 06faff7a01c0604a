/*
 * Lists what changes the player's fatigue and how fast, with the total on top. While enabled,
 * FatigueWidget listens to FatigueSystem and rebuilds its list on each update: first the fatigue
 * categories with a rate other than zero, then the status effects that act on fatigue directly.
 * Each entry is a FatigueMomentum, which lays out one FatigueMomentumReason line for each effect
 * that alters its category and grows to fit them.
 */
#include "progression/fatigue/FatigueWidget.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Survival.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "player/effects/StatusEffect.h"
#include "progression/FatigueSystem.h"
#include "text/T.h"
#include "uikit/PresetColor.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::FatigueSystem;
using Shared::StatusEffect::EffectType;

REFLECT_COMPONENT(FatigueMomentumReason, engine::ui::Widget, FIELDS(_textLabel, _iconSprite), CALLS())
REFLECT_COMPONENT(FatigueMomentum, engine::ui::Widget,
                  FIELDS(_fatigueIcon, _fatigueLabel, _fatigueVelocity, _velocitySign, _fatigueReasonItem), CALLS())
REFLECT_COMPONENT(FatigueWidget, engine::Component, FIELDS(_totalVelocity, _velocitySign, _fatigueMomentums, _noData),
                  CALLS())

namespace {
constexpr std::string_view FatigueKey = "fatigue";

// Points a minute, with an arrow for their direction.
void ShowRate(engine::ui::Label& label, engine::ui::Sprite& sign, float velocity) {
    constexpr float Minute = 60;
    // Rounds to tenths before the test for zero, so that a tiny rate shows a plain 0 without an
    // arrow. A velocity of 0.0005 is 0.03 a minute and becomes 0, while 0.0021 is 0.126 and
    // becomes 0.1.
    const float rate = std::nearbyint(velocity * Minute * 10) / 10;
    sign.SetVisible(rate != 0);
    if (rate == 0)
        return label.SetText("0");
    // The number goes without its sign, since the arrow's flip and colour tell the direction.
    label.SetText(T::Format("{0:F1}", std::abs(rate)));
    sign.SetFlip(velocity > 0 ? engine::ui::Flip::Vertically : engine::ui::Flip::None);
    sign.SetColor(velocity > 0 ? PresetColor::UILightRed : PresetColor::UISkyBlue);
}

const auto& StatusEffects() {
    return PlayerStatusEffectSystem::Instance().StatusEffects();
}
}

void FatigueMomentumReason::Set(std::string_view text, std::string_view iconSprite) {
    _textLabel->SetText(text);
    _iconSprite->SetSpriteName(iconSprite);
}

void FatigueMomentum::Set(std::string_view title, std::string_view icon, float velocity,
                          const std::vector<FatigueReasonStruct>& reasons) {
    // Zero marks the first call. The height must be taken before any lines are added, because the
    // end of this method overwrites it and a reused entry would otherwise grow with each update.
    if (_ownHeight == 0) {
        _ownHeight = Height();
        _fatigueReasons.SetBase(_fatigueReasonItem);
        _fatigueReasons.Init();
    }
    _fatigueIcon->SetSpriteName(icon);
    _fatigueLabel->SetText(title);
    ShowRate(*_fatigueVelocity, *_velocitySign, velocity);

    const engine::Vec3 first = _fatigueReasonItem->Place().LocalPosition();
    const int pitch = _fatigueReasonItem->Height() + 4;
    int lines = 0;
    _fatigueReasons.BeginLoad();
    for (const FatigueReasonStruct& reason : reasons) {
        FatigueMomentumReason& line = *_fatigueReasons.GetNext();
        // The sign is the third argument but is printed before the number: a Velocity of -0.25
        // gives the name followed by -25%.
        line.Set(
            T::Format("{0} {2}{1:0.#}%", reason.Name, std::abs(reason.Velocity * 100), reason.Velocity < 0 ? "-" : "+"),
            reason.Icon);
        line.Place().SetLocalPosition(first - engine::Vec3(0, lines++ * pitch, 0));
    }
    _fatigueReasons.EndLoad();
    // With an own height of 40 and a pattern 20 high, the pitch is 24 and two lines make 88.
    // Without reasons the entry returns to its own height.
    SetHeight(_ownHeight + lines * pitch);
}

void FatigueMomentum::Set(const Logic::FatigueVelocity& fatigueVelocity) {
    const Yaml::FatigueCategory& category = *fatigueVelocity.CategoryData;
    std::vector<FatigueReasonStruct> reasons;
    // The change is shown relative to the category's default: 0.1 on a DefaultRatio of 0.5 becomes
    // 0.2, shown as +20%. A ratio of zero or less is not divided by, and the change is taken as it
    // is.
    for (const auto& effect : StatusEffects())
        if (const float change = effect->GetEffect(EffectType::Fatigue, category.GetSnakeCase()); change != 0)
            reasons.push_back(
                {effect->Name, effect->Icon(), category.DefaultRatio > 0 ? change / category.DefaultRatio : change});
    Set(std::string_view(category.Name), category.Icon, fatigueVelocity.Value, reasons);
}

void FatigueMomentum::Set(const StatusEffectData::StatusEffect& effect) {
    Set(effect.Name, effect.Icon(), effect.GetEffect(EffectType::Survival, FatigueKey));
}

void FatigueWidget::OnEnable() {
    FatigueSystem::Instance().FatigueUpdated.Add(*this, &FatigueWidget::OnUpdateFatigue);
    // Updates that came while the widget was disabled were not heard, so it catches up here.
    OnUpdateFatigue();
}

void FatigueWidget::OnDisable() {
    FatigueSystem::Instance().FatigueUpdated.Remove(*this);
}

void FatigueWidget::OnUpdateFatigue() {
    const FatigueSystem& system = FatigueSystem::Instance();
    ShowRate(*_totalVelocity, *_velocitySign, system.FatigueVelocity());
    auto& nodes = _fatigueMomentums->Nodes();
    const auto next = [&nodes]() -> FatigueMomentum& { return *nodes.GetNext()->Get<FatigueMomentum>(); };
    nodes.BeginLoad();
    // The check of CategoryData is needed because FatigueMomentum::Set dereferences it.
    for (const Logic::FatigueVelocity& velocity : system.FatigueVelocities())
        if (velocity.Value != 0 && velocity.CategoryData)
            next().Set(velocity);
    for (const auto& effect : StatusEffects())
        if (effect->GetEffect(EffectType::Survival, FatigueKey) != 0)
            next().Set(*effect);
    nodes.EndLoad();
    // Comes after the entries are filled, since their heights depend on the number of reasons.
    _fatigueMomentums->Reposition(false, true);
    _noData->SetActive(nodes.Count() == 0);
}

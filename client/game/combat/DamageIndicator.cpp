/*
 * Turns one hit into what the player sees of it. A hit by the own player on something that is no
 * player becomes a note beside it, and other hits become a thrown number whose colour tells who
 * suffered. Both take the same text, which is made first, and then go to the group on screen that
 * owns the widgets. Without a victim, an attacker or that group nothing happens at all, not even
 * the shaking of the camera.
 */
#include "combat/DamageIndicator.h"

#include "combat/DamageIndicatorGroup.h"
#include "core/Enums.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "messages/entities/Damage.h"
#include "player/PlayerBehavior.h"
#include "render/CameraShaker.h"
#include "text/T.h"
#include "ui/UIManager.h"

using engine::Color;
using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;

namespace {
bool IsCrossCounter(const Messages::Damage& damage) {
    return static_cast<int>(damage.Effects) & static_cast<int>(DamageEffects::CrossCounter);
}

// A null victim stands for one that is no player. For the own player a miss is tested before
// harmlessness, so a missed hit with value 0 comes out pink and not light blue.
Color ColorOf(const Messages::Damage& damage, const PlayerBehavior* victim) {
    const bool isMissed = damage.Result == DamageResult::Missed;
    if (!victim)
        return isMissed ? Color{0.5f, 0.5f, 0.5f} : Color{1, 0.9215686f, 0.0156863f};
    if (!victim->IsLocalPlayer())
        return {1, 0.73f, 0};
    const bool isHarmless =
        damage.Value < 1 || damage.Result == DamageResult::Guarded || damage.Result == DamageResult::AutoGuarded;
    return isMissed ? Color{1, 0.5f, 0.5f} : isHarmless ? Color{0.35f, 0.8f, 1} : Color{1, 0, 0};
}
}

void DamageIndicator::Add(engine::SceneObject* victim, const Messages::Damage& damage, engine::SceneObject* attacker,
                          bool isLocalplayerAttack) {
    auto* screen = UIManager::FindScript<DamageIndicatorGroup>();
    if (!victim || !attacker || !screen)
        return;
    const auto* player = victim->Get<PlayerBehavior>();
    const bool isOwn = player && player->IsLocalPlayer();
    if (isOwn && IsCrossCounter(damage) && CameraShaker::Exist())
        CameraShaker::Instance()->Shake(50, 50, 0.02f, 0.7f, 0.7f, 0);
    const std::string text = GetDamageString(damage, isOwn);
    if (!player && isLocalplayerAttack)  // his own hits tell more; a second number would look like a second hit
        screen->ShowWidget(*victim, damage, text);
    else
        screen->ShowLabel(*victim, *attacker, damage.Part, text, ColorOf(damage, player));
}

// With showCrossCounter set, a cross counter gives its word whatever the result was. Otherwise a
// miss still prints its value, while the dodging results print a word instead of one.
std::string DamageIndicator::GetDamageString(const Messages::Damage& damage, bool showCrossCounter) {
    if (showCrossCounter && IsCrossCounter(damage))
        return std::string(L10N::T::_("크로스카운터"));
    switch (damage.Result) {
        case DamageResult::Hit:
        case DamageResult::Guarded:
        case DamageResult::Missed:
        case DamageResult::AutoGuarded:
            return engine::Concat(damage.Value);
        case DamageResult::Dodged:
        case DamageResult::Evaded:
        case DamageResult::AutoDodged:
            return std::string(L10N::T::_("피함"));
        default:
            return std::string(Utils::Enums<DamageResult>::NameOf(damage.Result));
    }
}

/*
 * Ties an avatar to the PrologueAIPlayer, which settles the hits it lands and hears of the damage
 * it takes. MakePrologueMode must be called while PrologueManager exists, because the manager is
 * the subscriber of the handlers. UndoPrologueMode removes the handler for hits and leaves gauge,
 * outline, weapon and shadow as they are.
 */
#include "prologue/PlayerExtensionsPrologue.h"

#include "combat/DamageIndicator.h"
#include "core/Gauge.h"
#include "hud/names/PlayerFloatingGroup.h"
#include "messages/entities/Damage.h"
#include "player/PlayerBehavior.h"
#include "prologue/PrologueManager.h"
#include "prologue/fight/PrologueAIPlayer.h"
#include "render/shadows/ContactShadowManager.h"
#include "ui/UIManager.h"

void PlayerExtensionsPrologue::MakePrologueMode(PlayerBehavior& player) {
    constexpr float MostLife = 100;
    PrologueManager& manager = *PrologueManager::Instance();
    player.AttackSucceeded.Add(
        manager, [](CharacterBehavior& character, Shared::Battle::BodyPart part, const std::string& animKeyName) {
            PrologueManager::PlayerBattleAi()->MakeDamageToDino(character, part, animKeyName);
        });
    player.SetSurvivalGauge(std::make_shared<Gauge>(MostLife, 0.f, Gauge::Nodes{{0, MostLife}}), {});
    player.SetOutlineEnabled(false);
    // The handler sits in a signal of the very player it refers to, so the reference lasts as long
    // as the signal can call it.
    player.Started.Add(manager, [&player] {
        player.PlayMotionForcely("Barehand_Stand", 1);
        player.LateMotionUpdate();
        if (auto* names = UIManager::FindScript<PlayerFloatingGroup>())
            names->HideLocalPlayer();
    });
    player.ChangeWeaponType(PlayerBehavior::WeaponFramework::BAREHAND);
    player.SetPlaneShadowEnabled(false);
    if (ContactShadowManager::HasInstance())
        ContactShadowManager::Instance()->Create(player.Object(), true, false);
}

void PlayerExtensionsPrologue::UndoPrologueMode(PlayerBehavior& player) {
    player.AttackSucceeded.Remove(*PrologueManager::Instance());
}

void PlayerExtensionsPrologue::ReceiveDamage(PlayerBehavior& player, engine::SceneObject& attacker,
                                             const Messages::Damage& damage) {
    // The prologue's fighter hears of the damage first, then the avatar reacts and the number is
    // shown.
    PrologueManager::PlayerBattleAi()->ReceiveDamage(damage);
    player.OnTakeDamage(damage, &attacker);
    DamageIndicator::Add(&player.Object(), damage, &attacker, false);
}

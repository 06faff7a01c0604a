#pragma once

#include <string_view>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"

namespace Messages {
struct CombatInteraction;
struct Damaged;
struct DisappearEntity;
struct Move;
struct PlayerDrawLine;
struct StatusEffects;
struct Survival;
struct SurvivalUpdated;
}
namespace R7Network {
struct PacketHeader;
}
class CharacterBehavior;

// Finds whatever the game server means by an entity's id, and passes on the messages that do not say what kind of
// entity they are about. What the server dates ahead happens when its time has come.
class ObjectManager : public KSingleton<ObjectManager> {
public:
    // Null for who is not in view.
    CharacterBehavior* FindCharacter(std::string_view id) const;
    engine::SceneObject* FindObject(std::string_view id) const;

    engine::Signal<const Messages::DisappearEntity&> BuildingDisappeared;

    static float GetBoundRadius(int entityTypeId);
    // Characters stand on an ellipse: its mean radius, or the one at that angle (degrees). 0 for anything else.
    static float GetTargetRadius(const engine::SceneObject& target);
    static float GetTargetRadius(const engine::SceneObject& target, float angle);
    static float GetDistanceWithTargetRadius(const engine::SceneObject& from, const engine::SceneObject& target);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ObjectManager)

private:
    void OnMove(const Messages::Move& message);
    void OnDisappearEntity(const Messages::DisappearEntity& message);
    void OnSurvival(const Messages::Survival& message, const R7Network::PacketHeader& header);
    void OnSurvivalUpdated(const Messages::SurvivalUpdated& message, const R7Network::PacketHeader& header);
    void OnDamaged(const Messages::Damaged& message);
    void OnCombatInteraction(const Messages::CombatInteraction& message, const R7Network::PacketHeader& header);
    void OnStatusEffects(const Messages::StatusEffects& message, const R7Network::PacketHeader& header);
    void OnPlayerDrawLine(const Messages::PlayerDrawLine& message);
    void ShowDamage(const Messages::Damaged& message, engine::SceneObject* attacker);
};

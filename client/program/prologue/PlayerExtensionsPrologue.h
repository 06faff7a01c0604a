#pragma once

namespace Messages {
struct Damage;
}
namespace engine {
class SceneObject;
}
class PlayerBehavior;

// The player's avatar where there is no server: its blows, and those that it takes, go to the prologue's own fighters.
struct PlayerExtensionsPrologue {
    static void MakePrologueMode(PlayerBehavior& player);
    static void UndoPrologueMode(PlayerBehavior& player);
    static void ReceiveDamage(PlayerBehavior& player, engine::SceneObject& attacker, const Messages::Damage& damage);
};

#pragma once

#include <string>

namespace Messages {
struct Damage;
}
namespace engine {
class SceneObject;
}

// Shows how hard somebody was hit: a number that jumps off him, and beside animals that the own player hits a note that
// tells where.
namespace DamageIndicator {

void Add(engine::SceneObject* victim, const Messages::Damage& damage, engine::SceneObject* attacker,
         bool isLocalplayerAttack);

std::string GetDamageString(const Messages::Damage& damage, bool showCrossCounter);
}

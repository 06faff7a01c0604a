#pragma once

#include <cstdint>
#include <string>

namespace engine {
class SceneObject;
}
class PlayerBehavior;

// Tells what a thing of the world is to the own player. Null is nothing.
namespace ObjectIdentifier {

bool IsTargetableEnemy(const engine::SceneObject* object, bool includePets);
bool IsTargetablePlayer(const engine::SceneObject* object);
bool IsLocalPlayersPet(const engine::SceneObject* object);
bool IsDeadBody(const engine::SceneObject* object);
bool IsAlly(const engine::SceneObject* object);

std::string GetEntityId(const engine::SceneObject* object);
std::uint16_t GetEntityType(const engine::SceneObject* object);
}

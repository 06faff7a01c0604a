#pragma once

#include <span>

class ImmovableBase;

// What the guide notices around the player.
namespace Logic::PlayGuide::Util {

bool CheckNearAnimal(int typeId);                                           // one that he can attack; 0 for any kind
ImmovableBase* GetNearImmovable(std::span<const int> types, float radius);  // null for none

// Whether that one is near, which may have come so newly that nothing else finds it.
bool IsNear(const ImmovableBase& immovable, std::span<const int> types, float radius);
}

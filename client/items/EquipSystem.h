#pragma once

#include "core/GameSystem.h"

namespace Yaml {
struct PlayerEntityContainer;
}

// What the player wears and wields.
class EquipSystem : public GameSystem<EquipSystem> {
public:
    // Takes what all players have: their size, and how they fight with bare hands.
    void InitBarehands(std::shared_ptr<const Yaml::PlayerEntityContainer> container);

private:
    std::shared_ptr<const Yaml::PlayerEntityContainer> _playerEntity;
};

/*
 * Publishes the bound radius that all players share and keeps the container it came from, which
 * must not be null.
 */
#include "items/EquipSystem.h"

#include "gamedata/Players.h"

void EquipSystem::InitBarehands(std::shared_ptr<const Yaml::PlayerEntityContainer> container) {
    Yaml::PlayerEntity::BoundRadius = container->player.bound_radius;
    _playerEntity = std::move(container);
}

#pragma once

#include "core/GameSystem.h"

namespace Yaml {
struct PushCategoryYml;
}

// Notifications, also those that reach the player outside the game.
class PushNotificationSystem : public GameSystem<PushNotificationSystem> {
public:
    void SetYaml(std::shared_ptr<const Yaml::PushCategoryYml> categories) { _categories = std::move(categories); }

private:
    std::shared_ptr<const Yaml::PushCategoryYml> _categories;
};

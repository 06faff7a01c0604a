#pragma once

#include <functional>
#include <vector>

#include "guide/pointing/Locator.h"

namespace Logic::PlayGuide::ClickTarget {

// Leads to a thing in the world, then to a verb of its menu.
class LocatorInteraction : public Locator {
public:
    using Filter = std::function<bool(engine::SceneObject&)>;
    explicit LocatorInteraction(Filter filter = {}) : _filter(std::move(filter)) {}

    bool HasFound() const { return _nearest.Get() != nullptr; }

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

private:
    bool IsWanted(const std::string& entityId, int entityType) const;
    void Search();

    Filter _filter;  // what else a thing has to be
    std::string _entityId;
    std::vector<int> _entityTypes;
    engine::Ref<engine::SceneObject> _nearest;
    float _searchAt = 0;  // game time
};
}

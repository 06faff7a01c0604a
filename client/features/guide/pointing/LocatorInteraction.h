#pragma once

#include <functional>
#include <vector>

#include "guide/pointing/Locator.h"

class InteractionObject;

namespace Logic::PlayGuide::ClickTarget {

// Leads to a thing in the world, then to a verb of its menu.
class LocatorInteraction : public Locator {
public:
    using Filter = std::function<bool(engine::SceneObject&)>;
    explicit LocatorInteraction(Filter filter = {}) : _filter(std::move(filter)) {}

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

private:
    bool IsWanted(const std::string& entityId, int entityType) const;
    engine::SceneObject* FindNearest() const;

    Filter _filter;  // what else a thing has to be
    std::string _entityId;
    std::vector<int> _entityTypes;
    float _searchAt = 0;  // game time
};
}

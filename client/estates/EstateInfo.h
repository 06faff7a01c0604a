#pragma once

#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/objects/Ref.h"
#include "messages/buildings/Estate.h"

namespace engine {
class SceneObject;
}

// One estate near the player: the cells that belong to it, and the licence that says whose it is and how long.
class EstateInfo {
public:
    static constexpr int EstateSize = 4;  // tiles along each side of a cell

    explicit EstateInfo(std::string id) : Id(std::move(id)) {}

    const std::string Id;

    const std::vector<Point2>& Units() const { return _units; }  // the cells; those in chunks that the client knows
    void AddUnit(const Point2& unit);
    void RemoveAt(std::size_t index);
    bool HasUnit(const Point2& unit) const;
    void SetDirtyUnits() { _areUnitsDirty = true; }

    const Messages::EstateLicense& License() const { return _license; }
    void Set(Messages::EstateLicense license) { _license = std::move(license); }
    bool IsLocalPlayers() const;  // his own, or his tribe's

    // The lines on the ground that show how far it reaches.
    void SetActiveEstateLines(bool on);

private:
    std::vector<Point2> _units;
    Messages::EstateLicense _license;
    bool _areUnitsDirty = false;
    engine::Ref<engine::SceneObject> _estateLines;
};

#pragma once

#include <string>
#include <vector>

#include "core/Point2.h"
#include "estates/EstateBoundary.h"
#include "messages/buildings/Estate.h"

// One estate near the player: the cells that belong to it, and the licence that says whose it is and how long. A fence
// stands around it; where the player is, a line on the ground says in its colour whose land it is.
class EstateInfo {
public:
    static constexpr int EstateSize = 4;  // tiles along each side of a cell

    explicit EstateInfo(std::string id);

    const std::string Id;

    const std::vector<Point2>& Units() const { return _units; }  // the cells; those in chunks that the client knows
    void AddUnit(const Point2& unit);
    void RemoveAt(std::size_t index);
    bool HasUnit(const Point2& unit) const;
    void SetDirtyUnits() { _areUnitsDirty = true; }

    const Messages::EstateLicense& License() const { return _license; }
    void Set(Messages::EstateLicense license) { _license = std::move(license); }
    bool IsLocalPlayers() const;  // his own, or his tribe's

    void RefreshEstateArea();  // the fence, after its cells or its licence have changed
    void ShowEstateLines();
    void HideEstateLines();
    void Dispose();  // its land is free: somebody may still hold this object
    void SetActiveEstateLines(bool on) { _lines.SetActive(on); }  // hidden for a moment, they need not be made anew
    engine::Color GetEstateLineColor() const;

private:
    std::vector<Point2> _units;
    Messages::EstateLicense _license;
    EstateBoundary _fence;
    EstateBoundary _lines;
    bool _areUnitsDirty = false;
    bool _areLinesShown = false;
    double _linesUpdatedAt = 0;  // server time
};

/*
 * Fills and arranges the three kinds of stretches that make up the world chart: fixed places for
 * beginners, a grid of town islands, and sea areas ordered by level. In each of them Set gives the
 * nodes their content, and UpdateLayout then places what Set has left behind, so it has to come
 * second. The nodes are clones of those held by the WorldRoutesViewer passed in. The grid and the
 * sea areas share the rows of GetBiomeGridIndex, so a climate lies at the same height in both.
 * Taps leave through signals.
 */
#include "map/routes/WorldRoutesAreas.h"

#include <algorithm>
#include <span>

#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "gamedata/Regions.h"
#include "map/MapSystem.h"
#include "map/routes/WorldRoutesViewer.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"

using engine::Vec2;
using engine::Vec3;
using L10N::T;

namespace WorldRoutes {

REFLECT_COMPONENT(BeginnerStableArea, engine::ui::Widget,
                  FIELDS(_tutorialPosition, _safehousePosition, _stablePositions, _tutorialRegion, _safehouseRegion,
                         _tutorialRegionNameLabel, _safehouseRegionNameLabel),
                  CALLS())
REFLECT_COMPONENT(ExpertStableArea, engine::ui::Widget, FIELDS(), CALLS())
REFLECT_COMPONENT(UnstableArea, engine::ui::Widget, FIELDS(_xMargin, _minLevel, _maxLevel), CALLS())

int GetBiomeGridIndex(Biome biome) {
    // Rows count from the bottom, from hot to cold. The result is used as an index into the rows
    // of UnstableArea, so it has to stay below BiomeRows; -1 marks a climate without a row, and
    // callers leave such islands out.
    switch (biome) {
        case Biome::Desert:
            return 0;
        case Biome::TropicalForest:
        case Biome::SwampMud:
            return 1;
        case Biome::Grassland:
            return 2;
        case Biome::TemperateForest:
            return 3;
        case Biome::Tundra:
        case Biome::SnowField:
            return 4;
        default:
            return -1;
    }
}

Vec2 GetRandomPositionOffset(ChartRandom& random) {
    constexpr float Reach = 10;
    // Drawn in a statement of its own, ahead of the one for y.
    const float x = random.Between(-Reach, Reach);
    return {x, random.Between(-Reach, Reach)};
}

void BeginnerStableArea::Set(const ExploreData::Region& myRegion, const std::vector<RoutePtr>& routes,
                             WorldRoutesViewer& parent) {
    // The nodes are made once, one for each place in the layout, and reused by later calls.
    if (_stableRegions.empty()) {
        for (std::size_t i = 0; i < _stablePositions.size(); ++i) {
            auto* node = engine::Clone(parent.RegionNodeBase().Object(), &Object()).Get<ExploreRegionNode>();
            node->Clicked.Add(*this, [this](ExploreRegionNode& clicked) { RouteClicked(clicked.Route()); });
            _stableRegions.push_back(node);
        }
        const auto nameOf = [](Role role, int level) {
            return engine::Concat(T::GetName(role), '\n', LocalizeUtil::FormatLevel(level));
        };
        _tutorialRegionNameLabel->SetText(nameOf(Role::Tutorial, 1));
        _safehouseRegionNameLabel->SetText(nameOf(Role::Safehouse, 5));
    }
    _shown.clear();
    // Hands out the nodes in order, and null once all are in use; islands beyond that are not
    // shown. With three places, the player's own island and three others, the last one is left
    // out.
    const auto next = [this]() -> ExploreRegionNode* {
        if (_shown.size() == _stableRegions.size())
            return nullptr;
        _shown.push_back(_stableRegions[_shown.size()]);
        return _shown.back();
    };
    // Comes before the routes, so the island the player is on cannot be crowded out.
    if (myRegion.Role() == Role::Rural)
        if (ExploreRegionNode* own = next()) {
            own->Set(myRegion);
            parent.SetCurrentCursor(*own);
        }
    for (const RoutePtr& route : routes)
        if (route->Region.Role() == Role::Rural)
            if (ExploreRegionNode* node = next())
                node->Set(route);
    for (std::size_t i = 0; i < _stableRegions.size(); ++i)
        _stableRegions[i]->Object().SetActive(i < _shown.size());
}

void BeginnerStableArea::UpdateLayout(ChartRandom& random) {
    const engine::Rect area = LocalRect();
    // A place is given as a share of the area, so 0.5 and 0.5 is its middle, whatever its size.
    const auto place = [&](engine::SceneObject& object, const Vec2& share) {
        object.Place().SetLocalPosition({area.At(share) + GetRandomPositionOffset(random), 0});
    };
    place(*_tutorialRegion, _tutorialPosition);
    place(*_safehouseRegion, _safehousePosition);
    // Hidden nodes are placed as well, so a later Set can show them without a new layout.
    for (std::size_t i = 0; i < _stableRegions.size(); ++i)
        place(_stableRegions[i]->Object(), _stablePositions[i]);
}

void ExpertStableArea::Set(const ExploreData::Region& myRegion, const std::vector<RoutePtr>& routes,
                           WorldRoutesViewer& parent) {
    if (!_regions.BaseObject()) {
        _regions.SetBaseObject(&engine::Clone(parent.RegionNodeBase().Object(), &Object()));
        _regions.Init([this](ExploreRegionNode& node) { node.Clicked.Add(*this, &ExpertStableArea::OnNodeClick); });
    }
    _list.clear();
    _regions.BeginLoad();
    // Gives -1 for other roles as well as for climates without a row, so one test below rules out
    // both.
    const auto rowOf = [](const ExploreData::Region& region) {
        return region.Role() == Role::Urban ? GetBiomeGridIndex(region.MajorBiome()) : -1;
    };
    if (const int row = rowOf(myRegion); row >= 0) {
        ExploreRegionNode* own = _regions.GetNext();
        own->Set(myRegion);
        parent.SetCurrentCursor(*own);
        _list.push_back({own, row});
    }
    for (const RoutePtr& route : routes)
        if (const int row = rowOf(route->Region); row >= 0) {
            ExploreRegionNode* node = _regions.GetNext();
            node->Set(route);
            _list.push_back({node, row});
        }
    // With no town island known, unknown ones stand in the rows from 2 up. They carry no route, by
    // which IsLocked can tell them apart.
    if (_list.empty())
        for (int row = 2; row < BiomeRows; ++row) {
            ExploreRegionNode* unknown = _regions.GetNext();
            unknown->Set(RoutePtr());
            _list.push_back({unknown, row});
        }
    _regions.EndLoad();
    // UpdateLayout takes equal rows as one unbroken run, so the list has to be sorted. A stable
    // sort keeps the player's own island first in its row.
    std::ranges::stable_sort(_list, {}, &Place::Row);
}

// Neighbours do not stand on top of each other, as long as there is room.
int ExpertStableArea::ChooseColumn(const Place& place, std::size_t runStart, std::size_t previousRun,
                                   ChartRandom& random) const {
    constexpr int Columns = 5;
    const auto isFree = [&](int column) {
        // Looks only at nodes that already have a column, from the start of the previous run up to
        // this one. The end is found by address, so place has to be an element of _list and not a
        // copy.
        for (std::size_t i = previousRun; &_list[i] != &place; ++i) {
            // The previous run is not always the row below: after row 1 may come row 3, and then
            // its columns do not matter.
            const bool isBeside = i >= runStart || _list[i].Row == place.Row - 1;
            if (isBeside && _list[i].Column == column)
                return false;
        }
        return true;
    };
    // Tries the columns in a circle from a random start: from 3 it goes 3, 4, 0, 1, 2. If all are
    // taken, the start is used and the nodes may overlap.
    const int first = random.Next(Columns);
    for (int i = 0; i < Columns; ++i)
        if (isFree((first + i) % Columns))
            return (first + i) % Columns;
    return first;
}

void ExpertStableArea::UpdateLayout(ChartRandom& random) {
    std::size_t runStart = 0, previousRun = 0;
    for (std::size_t i = 0; i < _list.size(); ++i) {
        // A new row begins: its start becomes runStart and the old start previousRun. For rows 2,
        // 2, 3, 4 they are 2 and 0 at the third node, then 3 and 2 at the fourth.
        if (i > 0 && _list[i].Row != _list[i - 1].Row)
            previousRun = std::exchange(runStart, i);
        _list[i].Column = ChooseColumn(_list[i], runStart, previousRun, random);
    }
    const float cell = LocalSize().y / (BiomeRows + 1);
    // Five columns and a cell of margin: column 0 stands one cell from the left, column 4 one cell
    // from the right.
    SetWidth(static_cast<int>(cell * 6));
    // Read after SetWidth, which changes it.
    const engine::Rect area = LocalRect();
    for (const Place& place : _list) {
        const Vec2 at = Vec2(place.Column + 1, place.Row + 1) * cell;
        place.Node->Place().SetLocalPosition({area.Min() + at + GetRandomPositionOffset(random), 0});
    }
}

std::vector<ExploreRegionNode*> ExpertStableArea::Nodes() const {
    std::vector<ExploreRegionNode*> nodes;
    for (const Place& place : _list)
        nodes.push_back(place.Node);
    return nodes;
}

bool ExpertStableArea::IsLocked() const {
    // Locked as long as no new town island can be found and no route here leads to an existing
    // one. Routes without an island id do not count.
    return !RouteLooks::ReadyToUrbanExplore && std::ranges::none_of(_list, [](const Place& place) {
        return place.Node->Route() && !place.Node->Route()->Region.Id.empty();
    });
}

void ExpertStableArea::OnNodeClick(ExploreRegionNode& node) {
    // Known islands pass their route on. An unknown one leads to the recommendation if one can be
    // found, else to a message with the level needed.
    if (node.Region())
        return RouteClicked(node.Route());
    if (RouteLooks::ReadyToUrbanExplore)
        return RecommendUrbanClicked();
    UIManager::SystemMsg(T::_("{0} 레벨부터 항해가능한 섬입니다", MapSystem::Instance().UrbanAvailableLevel()), 3);
}

void UnstableArea::MakeNodes(WorldRoutesViewer& parent) {
    for (const auto& area : MapSystem::Instance().UnstableAreaList()) {
        const int row = GetBiomeGridIndex(area->MajorBiome());
        // A negative limit means none: with -1 and 30, all levels up to 30 are taken.
        if (row < 0 || (_minLevel >= 0 && area->Level < _minLevel) || (_maxLevel >= 0 && area->Level > _maxLevel))
            continue;
        auto* node = engine::Clone(parent.AreaNodeBase().Object(), &Object()).Get<ExploreAreaNode>();
        node->Object().SetActive(true);
        node->Clicked.Add(*this, [this](ExploreAreaNode& clicked) { RoutesSelected(clicked.Template()); });
        // Kept in the order of the list, which UpdateLayout follows within each row.
        _routes[static_cast<std::size_t>(row)].push_back({area, node});
    }
}

void UnstableArea::Set(const std::vector<RoutePtr>& routes, WorldRoutesViewer& parent) {
    if (!std::exchange(_isInit, true))
        MakeNodes(parent);
    for (const auto& row : _routes)
        for (const Area& area : row) {
            std::vector<RoutePtr> own;
            std::ranges::copy_if(routes, std::back_inserter(own),
                                 [&](const RoutePtr& route) { return route->Region.TemplateId == area.Template->Id; });
            // Areas without routes are set too, which clears those from an earlier call.
            area.Node->Set(area.Template, std::move(own));
        }
}

// Each level takes as many columns as its fullest row needs; neighbours lean half a column to either side.
void UnstableArea::UpdateLayout(ChartRandom& random) {
    const float rowHeight = LocalSize().y / (BiomeRows + 1);
    std::vector<std::pair<engine::SceneObject*, Vec2>> places;
    // For each row, the first area that has no place yet.
    std::array<std::size_t, BiomeRows> next{};
    int columns = 0;
    float firstOutOfReach = 0;
    bool isReachable = false;
    for (;;) {
        // 0 also stands for nothing left and ends the loop, so the levels have to be above 0. With
        // levels 10, 20 in one row and 10, 10, 20 in another, level 10 takes two columns and both
        // areas of level 20 begin in the third.
        int level = 0;  // the lowest that is left
        for (std::size_t row = 0; row < _routes.size(); ++row)
            if (next[row] < _routes[row].size())
                if (const int own = _routes[row][next[row]].Template->Level; level == 0 || own < level)
                    level = own;
        if (level == 0)
            break;
        // A lean of 1 shifts an area by half a column, 0 not at all, and -1 means still to be
        // drawn. It alternates from area to area and on into the next row; a row without areas of
        // this level starts it afresh.
        int widest = 0, lean = -1;
        for (std::size_t row = 0; row < _routes.size(); ++row) {
            int count = 0;
            for (; next[row] < _routes[row].size() && _routes[row][next[row]].Template->Level <= level; ++next[row]) {
                const Area& one = _routes[row][next[row]];
                if (lean < 0)
                    lean = random.Next(2);
                const Vec2 offset((static_cast<float>(columns + count) + static_cast<float>(lean) / 2) * _xMargin,
                                  static_cast<float>(row) * rowHeight);
                places.emplace_back(&one.Node->Object(), offset + GetRandomPositionOffset(random));
                lean = 1 - lean;
                ++count;
                if (!one.Node->Routes().empty())
                    isReachable = true;
                else if (firstOutOfReach == 0 || offset.x < firstOutOfReach)
                    firstOutOfReach = std::max(offset.x, 1.0f);
            }
            widest = std::max(widest, count);
            if (count == 0)
                lean = -1;
        }
        columns += widest;
    }
    // The first column stands one margin in and a lean adds half of one. With 4 columns the last
    // area is at most 4.5 margins from the left, and the width of 5.5 leaves one free.
    SetWidth(static_cast<int>((static_cast<float>(columns) + 1.5f) * _xMargin));
    const Vec2 origin = LocalRect().Min() + Vec2(_xMargin, rowHeight);
    for (const auto& [object, offset] : places)
        object->Place().SetLocalPosition({origin + offset, 0});
    // Begins at the first area out of reach, at the far end if all have routes, and at 0 if none
    // has.
    _shadowOffset = !isReachable ? 0 : firstOutOfReach > 0 ? firstOutOfReach : LocalSize().x;
}

const std::vector<RoutePtr>* UnstableArea::GetUnstableRoutes(const Yaml::RegionTemplate& area) const {
    for (const auto& row : _routes)
        for (const Area& one : row)
            if (one.Template->Id == area.Id)
                return &one.Node->Routes();
    return nullptr;
}

engine::SceneObject* UnstableArea::FindRoutesArea(Role role, Biome biome, int level) const {
    for (const auto& row : _routes)
        for (const Area& one : row)
            if (one.Template->Role == role && one.Template->Level == level &&
                (biome == Biome::Invalid || biome == one.Template->MajorBiome()))
                return &one.Node->Object();
    return nullptr;
}
}

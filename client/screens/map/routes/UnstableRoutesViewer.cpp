/*
 * Shows one sea area: its islands scattered in rings on a sheet that can be dragged, and a panel
 * with the share of its life already discovered. Set gives each route a node, lets the panel ask
 * the server about the area, and then places the nodes. The panel starts out empty and fills when
 * the answer comes, independently of the islands. A tap on an island goes out through RouteClicked
 * with its route.
 */
#include "map/routes/UnstableRoutesViewer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Animals.h"
#include "gamedata/Regions.h"
#include "map/routes/ChartRandom.h"
#include "messages/world/Discovery.h"
#include "net/Connections.h"
#include "progression/encyclopedia/DiscoverInfoWidgets.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIUtility.h"

using engine::Vec2;
using L10N::T;

REFLECT_COMPONENT(RegionDiscoverInfoWidget, engine::Component,
                  FIELDS(_titleLabel, _levelLabel, _progressLabel, _progressGauge, _life, _animals), CALLS())
REFLECT_COMPONENT(UnstableRoutesViewer, ChartPage, FIELDS(_scrollView, _baseNode, _discoverInfo), CALLS())

void RegionDiscoverInfoWidget::Set(const Yaml::RegionTemplate& region) {
    _templateId = region.Id;
    _titleLabel->SetText(T::_("불안정 {0} 해역", T::_(region.ApparentClimate)));
    _levelLabel->SetText(LocalizeUtil::FormatLevel(region.Level));
    // Cleared at once, so nothing of the previous area stays in view while the answer is on its
    // way.
    _progressLabel->SetText("");
    _progressGauge->SetFillAmount(0);
    _life->Object().SetActive(false);
    _animals->Object().SetActive(false);
    Connections::Frontend()
        .Ask(Messages::GetDiscoveryInfo{region.Id})
        .On<Messages::DiscoveryInfo>(*this, [this, id = region.Id](const Messages::DiscoveryInfo& info) {
            // The panel may have been set to another area in the meantime, and a late answer would
            // show the wrong numbers there.
            if (id != _templateId)
                return;
            const auto isFound = [](const auto& entry) { return entry.Item2; };
            const auto found =
                std::ranges::count_if(info.BiocomNames, isFound) + std::ranges::count_if(info.AnimalTypes, isFound);
            const auto total = static_cast<int>(info.BiocomNames.size() + info.AnimalTypes.size());
            // Both lists count together: 3 of 8 names and 1 of 4 animals make 4 / 12, shown as
            // 33%. Empty lists give 0 instead of a division by zero.
            const float ratio = total > 0 ? static_cast<float>(found) / static_cast<float>(total) : 0;
            _progressGauge->SetFillAmount(ratio);
            _progressLabel->SetText(T::Format("{0:P0}", ratio));
            _life->Set(info);
            _animals->Set(info);
        });
}

void UnstableRoutesViewer::Set(const Yaml::RegionTemplate& area, const std::vector<RoutePtr>& routes) {
    if (!_nodes.BaseObject()) {
        _nodes.SetBase(_baseNode);
        // The handler asks the node for its route at the time of the tap, so nodes can be given
        // other routes later.
        _nodes.Init([this](UnstableRegionNode& node) {
            node.Clicked.Add(*this, [this](UnstableRegionNode& clicked) { RouteClicked(clicked.Route()); });
        });
    }
    _nodes.Set(static_cast<int>(routes.size()));
    for (std::size_t i = 0; i < routes.size(); ++i)
        _nodes[static_cast<int>(i)]->Set(routes[i]);
    _discoverInfo->Set(area);
    UpdateLayout();
}

// A single one in the middle; else as many in each ring as have room there, not quite evenly.
void UnstableRoutesViewer::UpdateLayout() {
    constexpr float Turn = 2 * std::numbers::pi_v<float>;
    constexpr float RingStep = 200, NodeRoom = 300, Unevenness = 0.2f;
    const Vec2 view = UIUtility::PanelInnerSize(*_scrollView->Panel());
    Vec2 size(0);
    ChartRandom random;
    int placed = 0;
    if (_nodes.Count() == 1)
        _nodes[placed++]->Place().SetLocalPosition(engine::Vec3(0));
    for (float radius = RingStep; placed < _nodes.Count(); radius += RingStep) {
        // The circumference divided by the room for a node, rounded. At radius 200 that is 1257 /
        // 300, so 4 nodes, and at 400 it is 8; of 13 nodes the last stands alone in the third
        // ring.
        const int count = std::min(static_cast<int>(std::nearbyint(radius * Turn / NodeRoom)), _nodes.Count() - placed);
        const float step = Turn / static_cast<float>(count), begin = Turn * random.NextFloat();
        for (int i = 0; i < count; ++i) {
            // Shifts a node by at most a tenth of a step either way; the distance varies by a
            // tenth likewise, so the first ring lies between 180 and 220.
            const float angle = begin + step * (static_cast<float>(i) + (random.NextFloat() - 0.5f) * Unevenness);
            const float distance = radius * (1 + (random.NextFloat() - 0.5f) * Unevenness);
            const Vec2 place = Vec2(std::cos(angle), std::sin(angle)) * distance;
            _nodes[placed++]->Place().SetLocalPosition({place, 0});
            // Measured to both sides of the middle, as the bounds are centred there: a node at x =
            // -400 asks for 2 * 400 + 300 = 1100.
            size = glm::max(size, 2.0f * glm::abs(place) + NodeRoom);
        }
    }
    const Vec2 whole = glm::max(size, view);
    _scrollView->SetBounds(engine::Rect{-whole.x / 2, -whole.y / 2, whole.x, whole.y});
    _scrollView->ResetPosition();
    // Dragging is of use only when the islands need at least the whole view in one direction.
    _scrollView->SetEnabled(size.x >= view.x || size.y >= view.y);
}

engine::SceneObject* UnstableRoutesViewer::GetIslandTransform(Shared::Region::Role role, Shared::Region::Biome biome,
                                                              int level) const {
    for (const UnstableRegionNode* node : _nodes)
        if (node->Route()->IsTargetRegion(role, biome, level))
            return &node->Object();
    return nullptr;
}

/*
 * Hands the player's routes to the four areas of the world chart, lays them out from one seed and
 * puts a cursor and signs on the islands. Set drives it all: the areas are filled first and may
 * call SetCurrentCursor back, then UpdateLayout gives them sizes and places, and only then can the
 * view scroll to the cursor. Estate licences arrive later through a callback that redraws nothing
 * but the signs. Lookups for other screens ask the beginner area before the expert one.
 */
#include "map/routes/WorldRoutesViewer.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "estates/EstateSystem.h"
#include "map/MapSystem.h"
#include "map/routes/RoutesViewerBackground.h"
#include "map/routes/WorldRoutesViewerShadow.h"
#include "uikit/scroll/KScrollView.h"

using engine::Vec3;

REFLECT_COMPONENT(WorldRoutesViewer, ChartPage,
                  FIELDS(_regionNodebase, _areaNodeBase, _scrollView, _beginnerStableArea, _beginnerUnstableArea,
                         _expertStableArea, _expertUnstableArea, _currentCursor, _background, _shadowSprite,
                         _pointSpriteBase),
                  CALLS())

void WorldRoutesViewer::Init() {
    // The old value comes back while true is stored, so handlers are added once. Adding them on
    // each Set would make one click raise the signal several times.
    if (std::exchange(_isInit, true))
        return;
    _regionNodebase->Object().SetActive(false);
    _areaNodeBase->Object().SetActive(false);
    _pointSprites.SetBase(_pointSpriteBase);
    _pointSprites.Init();
    const auto onRoute = [this](const RoutePtr& route) { RouteClicked(route); };
    _beginnerStableArea->RouteClicked.Add(*this, onRoute);
    _expertStableArea->RouteClicked.Add(*this, onRoute);
    _expertStableArea->RecommendUrbanClicked.Add(*this, [this] { RecommendUrbanClicked(); });
    for (const auto& seas : {_beginnerUnstableArea, _expertUnstableArea})
        seas->RoutesSelected.Add(*this, [this](const auto& area) { UnstableAreaClicked(area); });
}

void WorldRoutesViewer::Set(const ExploreData::Region& myRegion, const std::vector<RoutePtr>& routes, bool reset) {
    Init();
    // Cleared before the areas are filled, since they set it again through SetCurrentCursor. If
    // none does, the cursor is hidden below instead of staying on a node of the last call.
    _isValidCurrentCursor = false;
    _beginnerStableArea->Set(myRegion, routes, *this);
    _beginnerUnstableArea->Set(routes, *this);
    _expertStableArea->Set(myRegion, routes, *this);
    _expertUnstableArea->Set(routes, *this);
    _currentCursor->SetActive(_isValidCurrentCursor);
    // Must come before UpdateLayout, which builds its generator from this seed.
    _randomSeed = ChartRandom::SeedOf(myRegion.Id);
    UpdateLayout();
    if (reset && _isValidCurrentCursor)
        ScrollToCursor();
    // The answer may come when the viewer is gone, so the callback holds a Ref and tests it before
    // touching any member.
    EstateSystem::GetEstateLicenses([self = engine::Ref(this)](const Messages::EstateLicenses& licenses) {
        if (!self)
            return;
        self->_estateLicenses = licenses;
        self->RefreshRegionPoint();
    });
}

void WorldRoutesViewer::SetCurrentCursor(ExploreRegionNode& node) {
    // As a child of the node, the cursor moves along when UpdateLayout places that node later.
    _currentCursor->SetParent(&node.Object(), false);
    _currentCursor->Place().SetLocalPosition(Vec3(0));
    _isValidCurrentCursor = true;
}

void WorldRoutesViewer::UpdateLayout() {
    constexpr int Beyond = 8;  // of the chart, on both ends
    const int height = Widget()->Height();
    for (const auto& area : _scrollView->Widgets)
        area->SetHeight(height);
    // One generator runs through all four areas, each going on where the last one stopped. Another
    // order, or one more draw in an early area, shifts everything placed after it.
    ChartRandom random(_randomSeed);
    _beginnerStableArea->UpdateLayout(random);
    _beginnerUnstableArea->UpdateLayout(random);
    _expertStableArea->UpdateLayout(random);
    _expertUnstableArea->UpdateLayout(random);
    _scrollView->Reposition();

    // Areas 1000, 800, 900 and 700 wide give 3400 + 16 = 3416, and the sheets start 8 units left
    // of the first area.
    int length = 2 * Beyond;
    for (const auto& area : _scrollView->Widgets)
        length += area->Width();
    const float left =
        _scrollView->Widgets.front()->Place().LocalPosition().x + _scrollView->Widgets.front()->LocalRect().X - Beyond;
    for (engine::ui::Widget* sheet : std::initializer_list<engine::ui::Widget*>{_background, _shadowSprite}) {
        sheet->SetDimensions(length, height);
        sheet->Place().SetLocalPosition({left, 0, 0});
    }
    ApplyShadow();
}

// From the right end, over all that the player cannot reach yet.
void WorldRoutesViewer::ApplyShadow() {
    constexpr float Left = 400;
    // Say the expert sea is 1000 wide. With an offset of 600 the shadow covers the last 400. With
    // no offset it covers all 1000, and if the expert islands are locked too, it also takes their
    // whole width and the part of the beginner sea past that sea's own offset.
    float right = _expertUnstableArea->LocalSize().x;
    if (const float reached = _expertUnstableArea->GetShadowOffset(); reached > 0)
        right -= reached;
    else if (_expertStableArea->IsLocked())
        right += _expertStableArea->LocalSize().x + _beginnerUnstableArea->LocalSize().x -
                 _beginnerUnstableArea->GetShadowOffset();
    _shadowSprite->Set(Left, right);
}

void WorldRoutesViewer::ScrollToCursor() {
    const auto& first = *_scrollView->Widgets.front();
    const Vec3 start = first.Place().ToWorld({first.LocalRect().X, 0, 0});
    const engine::Transform& view = _scrollView->Place();
    // Both points are taken into the view's space, so the present scroll cancels out. A cursor
    // 1500 along in a view 800 long scrolls to 1100.
    const float along = view.ToLocal(_currentCursor->Place().Position()).x - view.ToLocal(start).x;
    _scrollView->MoveTo(along - _scrollView->ViewLength() / 2, true);
}

const std::vector<RoutePtr>* WorldRoutesViewer::GetUnstableRoutes(const Yaml::RegionTemplate& area) const {
    // Only null passes the question on to the expert sea; a list that is found but empty is still
    // an answer.
    const auto* routes = _beginnerUnstableArea->GetUnstableRoutes(area);
    return routes ? routes : _expertUnstableArea->GetUnstableRoutes(area);
}

std::vector<ExploreRegionNode*> WorldRoutesViewer::RegionNodes() const {
    // A copy, so that adding the expert nodes leaves the beginner area's own list alone.
    std::vector<ExploreRegionNode*> nodes = _beginnerStableArea->Nodes();
    const auto experts = _expertStableArea->Nodes();
    nodes.insert(nodes.end(), experts.begin(), experts.end());
    return nodes;
}

engine::SceneObject* WorldRoutesViewer::GetIslandTransform(Role role, Biome biome, int level) const {
    // The first match wins, so a beginner island goes before an expert one. Role and level must be
    // equal, while Biome::Invalid accepts any biome. Nodes without a region are passed over.
    for (const ExploreRegionNode* node : RegionNodes())
        if (const auto* region = node->Region(); region && region->Role() == role && region->Level() == level &&
                                                 (biome == Biome::Invalid || biome == region->MajorBiome()))
            return &node->Object();
    return nullptr;
}

engine::SceneObject* WorldRoutesViewer::GetUnstableRoutesTransform(Role role, Biome biome, int level) const {
    engine::SceneObject* area = _beginnerUnstableArea->FindRoutesArea(role, biome, level);
    return area ? area : _expertUnstableArea->FindRoutesArea(role, biome, level);
}

// Signs on the islands where the player lives, and where he or his tribe owns land.
void WorldRoutesViewer::RefreshRegionPoint() {
    const Messages::Points& points = MapSystem::Instance().Points;
    // Without a home point, the island of the returning point gets the home sign.
    const std::string& home = points.HomePoint ? points.HomePoint->Region.Id : points.ReturningPoint.Region.Id;
    const auto lies = [](const std::optional<Messages::EstateLicense>& estate, const std::string& region) {
        return estate && estate->RegionId == region;
    };
    // DrawRegionPoint takes its sprites from this pool, so all its calls must lie between
    // BeginLoad and EndLoad.
    _pointSprites.BeginLoad();
    for (ExploreRegionNode* node : RegionNodes()) {
        if (!node->Region() || node->Region()->Id.empty())
            continue;
        const std::string& id = node->Region()->Id;
        // Counts only the signs drawn, so they leave no gap: an island with nothing but a clan
        // estate has its sign in slot 0. Three signs fill slots 0 to 2.
        int slot = 0;
        if (id == home)
            DrawRegionPoint(*node, "icon_map_home", slot++);
        if (lies(_estateLicenses.Private, id))
            DrawRegionPoint(*node, "icon_map_domain", slot++);
        if (lies(_estateLicenses.ClanEstate, id))
            DrawRegionPoint(*node, "icon_map_clan", slot);
    }
    _pointSprites.EndLoad();
}

// They lie around a point of the island: above it first, then below.
void WorldRoutesViewer::DrawRegionPoint(ExploreRegionNode& node, const char* sprite, int index) {
    constexpr engine::Vec2 Middle(40, 40);
    engine::ui::Sprite* icon = _pointSprites.GetNext();
    icon->SetSpriteName(sprite);
    // Even slots go left, odd ones right. For an icon of 40 by 40, slot 0 is centred on (20, 60),
    // slot 1 on (60, 60) and slot 2 on (20, 20).
    const engine::Vec2 side(index % 2 == 0 ? -0.5f : 0.5f, index < 2 ? 0.5f : -0.5f);
    const Vec3 place = node.Place().ToWorld({Middle + side * icon->LocalSize(), 0});
    icon->Place().SetPosition(place);
}

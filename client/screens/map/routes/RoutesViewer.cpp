// The two charts of the sailing screen, of which one is shown.
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "gamedata/Regions.h"
#include "map/routes/ExploreGroup.h"
#include "map/routes/UnstableRoutesViewer.h"
#include "map/routes/WorldRoutesViewer.h"
#include "messages/world/Travel.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "world/Regions.h"

using L10N::T;

REFLECT_COMPONENT(RoutesViewer, engine::Component,
                  FIELDS(_regionBiomeLayouts, _areaTypeLayouts, _worldViewer, _unstableViewer), CALLS())

void RoutesViewer::InitializeStaticData() {
    // Copied into the RouteLooks globals, so a later change to these fields does not show there
    // until this runs again.
    RouteLooks::BiomeLayouts = _regionBiomeLayouts;
    RouteLooks::TypeLayouts = _areaTypeLayouts;
}

void RoutesViewer::Init() {
    // Set calls this too, so the order of Init and the first Set does not matter. Without the
    // guard the handlers would be added again and one tap would be reported twice.
    if (std::exchange(_isInit, true))
        return;
    const auto onRoute = [this](const RoutePtr& route) { RouteClicked(route); };
    _worldViewer->RouteClicked.Add(*this, onRoute);
    _unstableViewer->RouteClicked.Add(*this, onRoute);
    _worldViewer->UnstableAreaClicked.Add(*this, &RoutesViewer::SelectUnstableRoutes);
    _worldViewer->RecommendUrbanClicked.Add(*this, [this] { RecommendUrbanClicked(); });
    ViewerReset();
}

void RoutesViewer::OnEnable() {
    // Before the first Init there is nothing to reset, and Init ends with the same reset itself.
    if (_isInit)
        ViewerReset();
}

void RoutesViewer::ViewerReset() {
    _selectedTemplate = nullptr;
    _worldViewer->SetAlpha(0, false);
    _unstableViewer->SetAlpha(0, false);
    // OnLoaded hands this to the world chart and clears it in the same step, so the layout is
    // reset with the first fill after opening, and later fills keep it.
    _isResetLayout = true;
}

// The server tells the ids of islands; what they are like has to be asked for.
void RoutesViewer::Set(const Messages::Routes& routes) {
    Init();
    _routeList.clear();
    RouteLooks::ReadyToUrbanExplore = false;
    std::vector<Messages::Route> known;
    std::vector<std::string> ids;
    for (const auto& [role, templates] : routes._Routes)
        for (const auto& [templateId, found] : templates) {
            const auto& [canFind, list] = found;
            if (canFind && role == Role::Urban)
                RouteLooks::ReadyToUrbanExplore = true;
            // There is no island yet, only a kind of island that can be found, so the route is
            // made from role and template id alone.
            if (canFind && !templateId.empty())
                _routeList.push_back(std::make_shared<ExploreData::Route>(ExploreData::Region(role, templateId)));
            for (const Messages::Route& route : list) {
                known.push_back(route);
                ids.push_back(route.RegionId);
            }
        }
    // Each call takes a new number, and an answer is used only while its number is the latest. If
    // fill 1 is answered after fill 2 has begun, it is dropped; otherwise its islands would be
    // added to the list of fill 2.
    const int fill = ++_fills;
    if (ids.empty())
        return OnLoaded();
    Regions::GetRegions(ids, [self = engine::Ref(this), fill, known](const auto& regions) {
        if (!self || fill != self->_fills)
            return;
        // Region i is paired with route i to find its price, which relies on the answer keeping
        // the order of the ids. Entries with an empty id are skipped without shifting the others.
        for (std::size_t i = 0; i < regions.size(); ++i)
            if (!regions[i].Id.empty())
                self->_routeList.push_back(
                    std::make_shared<ExploreData::Route>(regions[i], known[i].Price ? &*known[i].Price : nullptr));
        self->OnLoaded();
    });
}

void RoutesViewer::OnLoaded() {
    _worldViewer->Set(Session::Region, _routeList, std::exchange(_isResetLayout, false));
    RefreshPage();
}

void RoutesViewer::RefreshPage() {
    // The selection outlives a refill, so an open sea area stays open with its new routes. Once it
    // has none left, the selection is dropped and the world chart comes back.
    const auto* routes = _selectedTemplate ? _worldViewer->GetUnstableRoutes(*_selectedTemplate) : nullptr;
    if (!routes || routes->empty()) {
        _selectedTemplate = nullptr;
        _worldViewer->Show(0.2f, 0.2f);
        _unstableViewer->Hide(0.2f);
        return;
    }
    _worldViewer->Hide(0.3f);
    _unstableViewer->Show(0.3f, 0.3f);
    _unstableViewer->Set(*_selectedTemplate, *routes);
}

void RoutesViewer::SelectUnstableRoutes(const std::shared_ptr<const Yaml::RegionTemplate>& area) {
    _selectedTemplate = area;
    RefreshPage();
    // RefreshPage has already cleared the selection if the area has no routes, so an empty
    // selection here means the tap led nowhere. The message appears only if the level is the
    // reason.
    if (!_selectedTemplate && StatisticsSystem::Instance().Level() < area->AvailableLevel)
        UIManager::SystemMsg(T::_("{0} 레벨부터 항해 가능한 해역입니다", area->AvailableLevel), 3);
}

bool RoutesViewer::Back() {
    // True means there was no step back to take here; false means the step was used up by leaving
    // the sea area.
    if (!HasBack())
        return true;
    _selectedTemplate = nullptr;
    RefreshPage();
    return false;
}

engine::SceneObject* RoutesViewer::GetIslandTransoform(Role role, Biome biome, int level) const {
    const bool isUnstable = role == Role::Risky || role == Role::Outpost;
    // An open sea area hides the world chart, so stable islands have no object to point at then.
    if (_selectedTemplate)
        return isUnstable ? _unstableViewer->GetIslandTransform(role, biome, level) : nullptr;
    return isUnstable ? _worldViewer->GetUnstableRoutesTransform(role, biome, level)
                      : _worldViewer->GetIslandTransform(role, biome, level);
}

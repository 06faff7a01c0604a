/*
 * Shows recommended islands on a small chart if the player is on a rural or urban island, and an
 * empty page otherwise. Show prepares the page on first use and asks MapSystem for islands;
 * SetRoutes lays the answer out as nodes, each with a help label of the same index. The waiting
 * flag holds back a second request and drives the button and the loading ring, while _asked tells
 * the latest request from earlier ones. A click on a node opens the tooltip that leads to travel,
 * and a click on a label explains the role.
 */
#include "map/routes/RecommendRegionPage.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "map/MapSystem.h"
#include "map/routes/AreaWaveSprites.h"
#include "map/routes/RouteInfoTooltip.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Vec2;
using engine::Vec3;
using L10N::T;
using Shared::Region::Role;

REFLECT_COMPONENT(RecommendRegionPage, engine::Component,
                  FIELDS(_emptyPage, _mainPage, _baseRegion, _regionPositions, _baseHelpLabel, _nextRecommendButton,
                         _mapBackground, _leftWaveSprite, _rightWaveSprite),
                  CALLS())

void RecommendRegionPage::Init() {
    // The pools and click handlers are set up a single time. On an unsuitable island this stops
    // before them, which is why Show and Hide test _isSuitableRegionRole before they touch the
    // pools or the waiting state.
    if (std::exchange(_isInit, true))
        return;
    const Role role = Session::Region.Role();
    _isSuitableRegionRole = role == Role::Rural || role == Role::Urban;
    _emptyPage->SetActive(!_isSuitableRegionRole);
    _mainPage->SetActive(_isSuitableRegionRole);
    if (!_isSuitableRegionRole)
        return;
    _regions.SetBase(_baseRegion.Get());
    _regions.SetUseBase(true);
    _regions.Init([this](ExploreRegionNode& node) {
        // The route is read from the node at the click and not captured here, so a node that the
        // pool hands out again leads to its latest island.
        node.Clicked.Add(*this, [](ExploreRegionNode& clicked) {
            RouteInfoTooltip::Show(clicked.Route(), [](const RoutePtr& route) {
                MapSystem::Instance().TravelToStableRegion(route->Region.Id, route->Region.Role());
            });
        });
    });
    _helpLabels.SetBase(_baseHelpLabel.Get());
    _helpLabels.SetUseBase(true);
    _helpLabels.Init([this](engine::ui::Label& label) {
        engine::ui::EventListener::Get(label.Object()).Clicked.Add(*this, [this](engine::SceneObject* clicked) {
            OnClickHelpLabel(*clicked);
        });
    });
    _nextRecommendButton->Clicked.Add(*this, &RecommendRegionPage::NextRecommendStableRegions);
}

// The bands take three tenths of the chart each, or what their waves need.
void RecommendRegionPage::OnFrame() {
    constexpr int Gap = 20;
    const int width = _mapBackground->Width();
    // The anchors are worked out again only when the width differs from the one they were last
    // fitted to.
    if (std::exchange(_chartWidth, width) == width)
        return;
    // A chart 1000 wide gives a share of 300. If the left band starts at 10 and its waves need
    // 200, they ask for 10 + 200 + 20 = 230, so 300 holds; on a chart 600 wide the share is 180
    // and 230 wins.
    const int share = static_cast<int>(static_cast<float>(width) * 0.3f);
    auto& left = _leftWaveSprite->Anchor;
    auto& right = _rightWaveSprite->Anchor;
    left.Right.Absolute = std::max(share, left.Left.Absolute + _leftWaveSprite->MinimumWidth() + Gap);
    // Offsets from the right edge are negative, so the sign is turned for the comparison and
    // turned back after it: with -10 and 200 the need is again 230.
    right.Left.Absolute = -std::max(share, -right.Right.Absolute + _rightWaveSprite->MinimumWidth() + Gap);
    _leftWaveSprite->UpdateAnchors();
    _rightWaveSprite->UpdateAnchors();
}

void RecommendRegionPage::Show(bool refreshRegions) {
    Object().SetActive(true);
    Init();
    if (!_isSuitableRegionRole)
        return;
    _regions.Clear();
    _helpLabels.Clear();
    // Without a refresh the chart stays empty until NextRecommendStableRegions is called.
    if (!refreshRegions)
        return;
    // A wait left from before would make the next call return at once, so it is ended first. The
    // answer to that older request is then refused by its number.
    SetWaiting(false);
    NextRecommendStableRegions();
}

void RecommendRegionPage::Hide() {
    // The button and the ring come into play only after Init on a suitable island. Ending the wait
    // also makes an answer that arrives after hiding be ignored.
    if (_isInit && _isSuitableRegionRole)
        SetWaiting(false);
    Object().SetActive(false);
}

void RecommendRegionPage::SetWaiting(bool isWaiting) {
    // Only a change goes further, so the ring is not attached twice for one wait.
    if (std::exchange(_isWaitRecommendRoutes, isWaiting) == isWaiting)
        return;
    _nextRecommendButton->SetSuppressed(isWaiting);
    auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
    if (ring && isWaiting)
        ring->AttachToWidget(*_mainPage);
    else if (ring)
        ring->DetachFromWidget(*_mainPage);
}

void RecommendRegionPage::NextRecommendStableRegions() {
    if (_isWaitRecommendRoutes)
        return;
    // The flag goes up before the request, as an answer is taken only while it is up, even one
    // that comes at once.
    SetWaiting(true);
    // If request 1 is cut short by hiding and showing the page again asks request 2, the answer to
    // 1 finds _asked at 2 and is dropped.
    MapSystem::RecommendStableRegions([self = engine::Ref(this), asked = ++_asked](const auto& routes) {
        if (self && self->_asked == asked && self->_isWaitRecommendRoutes)
            self->SetRoutes(routes);
    });
}

void RecommendRegionPage::SetRoutes(const std::vector<std::optional<ExploreData::Route>>& routes) {
    constexpr float LabelAbove = 60;
    SetWaiting(false);
    _regions.BeginLoad();
    _helpLabels.BeginLoad();
    // The shorter list sets the limit: five routes on four positions show four at most. An empty
    // route leaves its own position vacant and takes no node, so the index of a node can be lower
    // than that of its position.
    for (std::size_t i = 0; i < std::min(routes.size(), _regionPositions.size()); ++i) {
        if (!routes[i])
            continue;
        const Role role = routes[i]->Region.Role();
        const float x = engine::Random::Value(), y = engine::Random::Value();
        const Vec3 place = UIUtility::GetPosition(*_regionPositions[i], {x, y});
        ExploreRegionNode* node = _regions.GetNext();
        // The route is copied into shared ownership, because the node and the tooltip keep it
        // after the answer is gone. Urban islands are drawn big.
        node->Set(std::make_shared<ExploreData::Route>(*routes[i]), role == Role::Urban);
        node->Place().SetLocalPosition(place);
        engine::ui::Label* label = _helpLabels.GetNext();
        label->SetText(engine::Concat(T::GetName(role), " [icon=icon_question_big]"));
        // A node at (100, 40) gets its label at (100, 100).
        label->Place().SetLocalPosition(place + Vec3(0, LabelAbove, 0));
    }
    _regions.EndLoad();
    _helpLabels.EndLoad();
}

void RecommendRegionPage::OnClickHelpLabel(engine::SceneObject& label) {
    constexpr int MostWidth = 350;
    // SetRoutes takes a node and a label in the same pass, so the index of the label finds the
    // node. Taking one without the other there would explain the wrong island.
    const int index = _helpLabels.IndexOf(label.Get<engine::ui::Label>());
    if (index < 0 || index >= _regions.Count() || !_regions[index]->Region())
        return;
    std::string text;
    switch (_regions[index]->Region()->Role()) {
        case Role::Urban:
            text = T::_("사유지 확장에 제한이 없으며, 부족 영토를 선언할 수 있습니다. 무법섬으로 항해할 수 있습니다.");
            break;
        case Role::Rural:
            text = T::_("기본 피로도가 낮아 거주하기 좋지만, 대신 사유지 확장에 제한이 있습니다.");
            break;
        default:
            return;
    }
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    if (!tooltip)
        return;
    tooltip->Set({}, text, MostWidth);
    tooltip->Sign = 1;
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(&label);
}

engine::SceneObject* RecommendRegionPage::GetRegionNodeTransform(Role role) const {
    // If several islands have the role, the first one laid out is returned.
    for (int i = 0; i < _regions.Count(); ++i)
        if (const auto* region = _regions[i]->Region(); region && region->Role() == role)
            return &_regions[i]->Object();
    return nullptr;
}

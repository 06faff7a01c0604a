/*
 * Lays out a node for each faction of the current region and links the picked one to the action
 * bar. Enabling builds the nodes, sizes them and subscribes to FactionsUpdated; each such update
 * refills the nodes and picks again. A pick marks one node and hands its type to the bar, whose
 * signals come back here and turn into mission windows, questions to the player or calls to
 * FactionSystem. _factionTypes runs parallel to the scroll view's nodes, and loops over one index
 * the other.
 */
#include "factions/FactionsMissionWidget.h"

#include <utility>

#include "core/Session.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/MissionActionBar.h"
#include "factions/MissionFactionNode.h"
#include "factions/MissionGroup.h"
#include "gamedata/Regions.h"
#include "messages/buildings/Cost.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KGridScrollView.h"

using L10N::T;
using Shared::Economy::Currency;

namespace UI::Faction {

REFLECT_COMPONENT(FactionsMissionWidget, AnimationWidget, FIELDS(_actionBar, _factionScrollView), CALLS())

void FactionsMissionWidget::Init() {
    // OnEnable runs each time the board is shown, but the bar's signals must be connected once, or
    // a click would be handled several times.
    if (std::exchange(_isInit, true))
        return;
    _parent = UIUtility::FindComponentInParent<MissionGroup>(&Object());
    ListenToActionBar();
}

void FactionsMissionWidget::ListenToActionBar() {
    _actionBar->MissionStartClicked.Add(
        *this, [this](const Messages::Mission& mission) { _parent->ShowMissionInfo(mission, true, false); });
    _actionBar->MissionDetailClicked.Add(
        *this, [this](const Messages::Mission& mission) { _parent->ShowMissionInfo(mission, false, true); });
    _actionBar->MissionCancelClicked.Add(*this, [this](const Messages::Mission& mission) {
        // The answer comes later, when the mission passed by reference may be gone, so the box
        // keeps a copy of the id.
        UIManager::MessageBox()->Show(T::_("진행 중인 임무를 중단합니다."), [this, id = mission.Id](bool isOk) {
            if (isOk)
                FactionSystem::Instance().CancelAndRecommendMission(id, _parent->EntityId, _parent->Tile);
        });
    });
    // Asks for a payment in gems and runs onPaid only after a yes. It captures nothing, so the
    // handlers below can hold it by value and use it after this method has returned.
    const auto pay = [](const Messages::Costs& costs, std::string_view question, std::function<void()> onPaid) {
        UIManager::MessageBox()->ShowPayConfirm(
            costs._Costs.Get(Currency::Gem), Currency::Gem, question,
            [onPaid = std::move(onPaid)](bool isOk) {
                if (isOk)
                    onPaid();
            },
            T::_("예"));
    };
    _actionBar->MissionRefreshClicked.Add(*this, [this, pay](const Messages::Mission& mission) {
        auto& factions = FactionSystem::Instance();
        // With a change left the mission is shuffled at once. At zero the price of a recharge is
        // fetched first, and the question follows when it arrives.
        if (factions.ShuffleCount.Now() >= 1)
            return factions.ShuffleMission(_parent->EntityId, _parent->Tile, mission.Faction);
        factions.GetRechargeShuffleCost(mission.Faction, [this, pay](const Messages::Costs& costs) {
            pay(costs, T::_("다른 임무 받기 횟수를 충전합니다."),
                [this] { FactionSystem::Instance().RechargeMissionShuffleCount(_parent->EntityId, _parent->Tile); });
        });
    });
    // There is no mission during the wait, so this signal carries the faction's type. It is copied
    // through both callbacks, the one for the price and the one for the answer.
    _actionBar->MissionResetCooltimeClicked.Add(*this, [this, pay](FactionType type) {
        FactionSystem::Instance().GetRecommendMissionImmediatelyCost(
            type, [this, pay, type](const Messages::Costs& costs) {
                pay(costs, T::_("다음 임무를 바로 받으시겠습니까?"), [this, type] {
                    FactionSystem::Instance().RecommendMissionImmediately(_parent->EntityId, _parent->Tile, type);
                });
            });
    });
}

// Each island has its own factions.
void FactionsMissionWidget::UpdateFactions() {
    const auto& region = Session::Region.Template;
    const std::vector<FactionType> types = region ? region->Factions : std::vector<FactionType>();
    // Without a region the list is empty. An unchanged list leaves the nodes alone, and with them
    // what they show.
    if (types == _factionTypes)
        return;
    _factionTypes = types;
    auto& nodes = _factionScrollView->Nodes();
    nodes.Set(static_cast<int>(types.size()));
    for (std::size_t i = 0; i < types.size(); ++i) {
        MissionFactionNode& node = NodeAt(static_cast<int>(i));
        node.Init();
        node.SetFactionType(types[i]);
        node.Clicked.Set([this, &node] {
            // UpdateMissionInfos suppresses the nodes that have nothing to pick, and a click on
            // them does nothing.
            if (!node.Suppressed())
                SelectFaction(node.Type);
        });
    }
}

MissionFactionNode& FactionsMissionWidget::NodeAt(int index) const {
    // The index must come from _factionTypes, which UpdateFactions keeps as long as the list of
    // nodes.
    return *_factionScrollView->Nodes()[index]->Get<MissionFactionNode>();
}

void FactionsMissionWidget::OnEnable() {
    Init();
    // The nodes have to be there before the layout, which walks _factionTypes and reaches for a
    // node at each index.
    UpdateFactions();
    UpdateGridLayout();
    FactionSystem::Instance().FactionsUpdated.Add(*this, &FactionsMissionWidget::UpdateMissionInfos);
    UIManager::ScreenResized.Add(*this, &FactionsMissionWidget::UpdateGridLayout);
}

void FactionsMissionWidget::OnDisable() {
    if (FactionSystem::HasInstance())
        FactionSystem::Instance().FactionsUpdated.Remove(*this);
    UIManager::ScreenResized.Remove(*this);
}

void FactionsMissionWidget::UpdateGridLayout() {
    UIUtility::UpdateAnchors(&Object());
    const engine::Vec2 view = UIUtility::PanelInnerSize(*_factionScrollView->Panel());
    // Upright, a node takes the full width and a quarter of the height; otherwise half of both. A
    // view of 800 by 600 gives nodes of 800 by 150 or 400 by 300.
    const engine::Vec2 share = UIManager::IsPortrait ? engine::Vec2(1, 0.25f) : engine::Vec2(0.5f, 0.5f);
    const engine::Vec2 size = view * share;
    if (const engine::SceneObject* pattern = _factionScrollView->Nodes().BaseObject())
        pattern->Get<engine::ui::Widget>()->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    for (std::size_t i = 0; i < _factionTypes.size(); ++i) {
        MissionFactionNode& node = NodeAt(static_cast<int>(i));
        node.Widget()->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
        node.UpdateLayout();
    }
    _factionScrollView->ResetPosition();
}

// The first case that fits wins: a mission, then a wait that is still running, then a reason for
// silence, then plain silence for a faction of level 1 or more, and unknown for the rest. With
// AvailableAt at 1000 the node counts down at 940, but at 1000 falls through to the later cases.
// Only the first two can be picked.
bool FactionsMissionWidget::FillNode(MissionFactionNode& node) const {
    const auto* faction = FactionSystem::Instance().GetFaction(node.Type);
    if (faction && faction->Mission) {
        node.Set(*faction->Mission);
        return true;
    }
    if (faction && faction->AvailableAt > Times::ServerTime()) {
        node.SetCooltime(faction->AvailableAt);
        return true;
    }
    if (faction && !faction->RecommendFailReason.empty())
        node.SetHasntMission(faction->RecommendFailReason);
    else if (faction && faction->Level >= 1)
        node.SetHasntMission(std::string(T::_("전달받은 통신이 없습니다.")));
    else
        node.SetUnknown();
    return false;
}

void FactionsMissionWidget::UpdateMissionInfos() {
    FactionType first = FactionType::Invalid;
    bool isSelectedThere = false;
    for (std::size_t i = 0; i < _factionTypes.size(); ++i) {
        MissionFactionNode& node = NodeAt(static_cast<int>(i));
        const bool canPick = FillNode(node);
        node.SetSuppressed(!canPick);
        if (!canPick)
            continue;
        if (first == FactionType::Invalid)
            first = node.Type;
        isSelectedThere |= node.Type == _selectedType;
    }
    // The pick stays while its node can still be picked, otherwise it moves to the first one that
    // can. If B of A, B and C falls silent, A is taken; if all are silent, Invalid is selected.
    // The call is made even for an unchanged pick, as its mission may have started and the bar
    // then needs other buttons.
    SelectFaction(isSelectedThere ? _selectedType : first);
}

void FactionsMissionWidget::SelectFaction(FactionType type) {
    _selectedType = type;
    for (std::size_t i = 0; i < _factionTypes.size(); ++i)
        NodeAt(static_cast<int>(i)).SetSelected(_factionTypes[i] == type);
    _actionBar->SetFaction(type);
}

void FactionsMissionWidget::CloseFactionNode() {
    // With the flag down, a node makes its next change directly instead of playing the noise.
    for (std::size_t i = 0; i < _factionTypes.size(); ++i)
        NodeAt(static_cast<int>(i)).MissionWidgetOpened = false;
}

SelectableButton* FactionsMissionWidget::StartButton() const {
    return _actionBar->GetStartButton();
}
}

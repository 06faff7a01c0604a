/*
 * Runs the mission screen, which opens in two ways: as a board for a place in the world, or as the
 * popup of one mission alone. For the board, Open stores the entity and tile, asks FactionSystem
 * for recommendations and waits; ShowBoard then shows either the board or the failure label. For a
 * single mission, the children are hidden and the popup is shown. World interactions and the
 * MissionDetailsWanted signal lead here through the handlers set up in OnFirstFrame. The popup
 * later reads the stored entity and tile when a mission is accepted.
 */
#include "factions/MissionGroup.h"

#include <stdexcept>

#include "core/DeveloperMode.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/FactionsMissionWidget.h"
#include "factions/MissionInfoPopup.h"
#include "gamedata/Constants.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "net/Connections.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"

using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(MissionGroup, UIBase, FIELDS(_factionsMission, _infoPopup, _failedLabel), CALLS())

void MissionGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    // A popup opened without the board has nothing behind it, so the whole screen goes with it.
    // The popup has already cleared its visible flag when it signals, so TryClose no longer stops
    // at it.
    _infoPopup->Closed.Add(*this, [this] {
        if (!_factionsMission->Object().IsActive())
            Close();
    });
    FactionSystem::Instance().MissionDetailsWanted.Add(
        *this, [this](const Messages::Mission& mission) { Open(mission, true, true); });
    auto& interactions = InteractionSystem::Instance();
    using Interaction = InteractionSystem::Interaction;
    interactions.AddInteractionHandler(Interaction::AcceptMission,
                                       [this](const InteractionObject& target) { AcceptMission(target); });
    interactions.AddInteractionHandler(Interaction::CancelAllMissions,
                                       [this](const InteractionObject& target) { CancelAllMissions(target); });
    interactions.AddInteractionHandler(Interaction::ReportFactionProp, [](const InteractionObject& target) {
        Connections::Frontend().Send(Messages::ReportFactionProp{target.EntityId, target.EntityType, target.Tile});
    });
}

void MissionGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    if (DeveloperMode::IsOn)  // no radio stands near
        methods.Add("", *this, &MissionGroup::OpenWithoutRadio);
}

// "Board", or a mission on it: "0" is the first.
void MissionGroup::OpenWithoutRadio(std::string_view what) {
    if (what == "Board")
        return Open("radio", {});
    // Counts only the factions that have a mission. With "1" and missions at the second and third
    // faction, the second brings left from 1 to 0 and the third is opened; after that left is
    // negative and nothing more matches. The count runs on a copy because the captured index is
    // const in the lambda.
    FactionSystem::Instance().RecommendMissions("radio", {}, [this, index = Utils::Extensions::ToInt(what)](bool) {
        int left = index;
        for (const auto& faction : FactionSystem::Instance().GetFactions())
            if (faction->Mission && left-- == 0)
                Open(*faction->Mission, true, false);
    });
}

void MissionGroup::AcceptMission(const InteractionObject& target) {
    constexpr float MessageTime = 3;
    const auto& constants = Yaml::Constants::Instance();
    // Without constants the level is 0, so the check below holds back nobody of level 0 or more.
    const int level = constants ? constants->Faction.Mission.ActivationLevel : 0;
    if (StatisticsSystem::Instance().Level() < level)
        return UIManager::SystemMsg(T::_("{0:lv:} 부터 임무를 받을 수 있습니다.", level), MessageTime);
    Open(target.EntityId, target.Tile);
}

void MissionGroup::CancelAllMissions(const InteractionObject& target) {
    // The answer comes through a callback, so the id and the tile are copied; the reference to the
    // target need not last that long.
    UIManager::MessageBox()->Show(
        T::_("진행 중인 모든 임무를 중단합니다."), [entityId = target.EntityId, tile = target.Tile](bool isOk) {
            if (!isOk)
                return;
            // A mission that is offered but has no StartedAt is left as it is.
            for (const auto& faction : FactionSystem::Instance().GetFactions())
                if (faction->Mission && faction->Mission->StartedAt)
                    FactionSystem::Instance().CancelAndRecommendMission(faction->Mission->Id, entityId, tile);
        });
}

void MissionGroup::Open() {
    throw std::logic_error("Missions are given out at a place in the world");
}

void MissionGroup::Open(const std::string& entityId, const Point2& tile) {
    // Stored before anything else, since MissionInfoPopup reads both when the player accepts a
    // mission from the board.
    EntityId = entityId;
    Tile = tile;
    UIBase::Open();
    // Both stay hidden until the answer is there; ShowBoard then turns on one of them.
    _factionsMission->Object().SetActive(false);
    _failedLabel->Object().SetActive(false);
    PopupGroup* popups = UIManager::Popup();
    if (popups && popups->LoadingRing())
        popups->LoadingRing()->AttachToWidget(Object());
    // The answer may outlast the screen, so the callback holds a Ref and tests it before use.
    FactionSystem::Instance().RecommendMissions(entityId, tile, [self = engine::Ref<MissionGroup>(this)](bool isOk) {
        if (self)
            self->ShowBoard(isOk);
    });
}

void MissionGroup::ShowBoard(bool hasMissions) {
    PopupGroup* popups = UIManager::Popup();
    // The ring is taken off before the check below, so that it also goes when the screen was
    // closed during the wait.
    if (popups && popups->LoadingRing())
        popups->LoadingRing()->DetachFromWidget(Object());
    if (!IsOpened())
        return;
    _failedLabel->Object().SetActive(!hasMissions);
    if (!hasMissions)
        return;
    _factionsMission->Object().SetActive(true);
    _factionsMission->UpdateMissionInfos();
    _factionsMission->SetAlpha(0, false);
    _factionsMission->SetAlpha(1);
}

void MissionGroup::Open(const Messages::Mission& mission, bool isAcceptable, bool isCancel) {
    UIBase::Open();
    // Has to come before Show, which turns the popup's object on again; the other way round the
    // popup would be hidden with the rest.
    SetChildrenActive(false);
    _infoPopup->Show(mission, isAcceptable, isCancel);
}

void MissionGroup::ShowMissionInfo(const Messages::Mission& mission, bool isAcceptable, bool isCancel) {
    _infoPopup->Show(mission, isAcceptable, isCancel);
}

bool MissionGroup::TryOpen() {
    const bool canOpen = UIBase::TryOpen();
    _infoPopup->Object().SetActive(false);
    return canOpen;
}

// Closing over a visible popup takes away the popup and refuses the rest, so the board needs a
// second close. Where the board is inactive, Hide leads through Closed to a Close of its own,
// within this call.
bool MissionGroup::TryClose() {
    if (_infoPopup->Visible()) {
        _infoPopup->Hide();
        return false;
    }
    _factionsMission->CloseFactionNode();
    return UIBase::TryClose();
}

bool MissionGroup::InfoPopupVisible() const {
    return _infoPopup->Visible();
}

SelectableButton* MissionGroup::StartButton() const {
    return _factionsMission->StartButton();
}

SelectableButton* MissionGroup::ConfirmButton() const {
    return _infoPopup->ConfirmButton();
}
}

/*
 * Lets the player leave by one of two ways, and plays the take-off before the request goes out.
 * The window opens itself when TutorialIslandSystem raises ReadyToDepartSafeHouse, and keeps the
 * port that comes with the signal. One button departs from that port; the other asks for a known
 * player and departs for the region to which that player returns. Both end in TakeOff, which hands
 * a send function back to TutorialIslandSystem.
 */
#include "guide/departure/LeaveTutorialIslandGroup.h"

#include "buildings/Artifact.h"
#include "core/KUtility.h"
#include "engine/objects/ReflectComponent.h"
#include "gamedata/ExploreData.h"
#include "guide/departure/TutorialIslandSystem.h"
#include "input/InputSystem.h"
#include "messages/entities/Riding.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerSearchGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(LeaveTutorialIslandGroup, UIBase, FIELDS(_findPlayerButton, _exploreButton), CALLS())

void LeaveTutorialIslandGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _findPlayerButton->SetText(T::_("아는 사람 찾아가기"));
    _findPlayerButton->Clicked.Add(*this, &LeaveTutorialIslandGroup::FindPlayer);
    _exploreButton->SetText(T::_("미지의 섬으로 떠나기"));
    _exploreButton->Clicked.Add(*this, [this] {
        // The id and the tile are copied at the click, so the delayed departure does not need the
        // port to live until then.
        if (_portArtifact)
            TakeOff([id = _portArtifact->EntityId, tile = _portArtifact->WorldTile] {
                TutorialIslandSystem::Instance().SendDepartTutorial(id, tile);
            });
    });
    TutorialIslandSystem::Instance().ReadyToDepartSafeHouse.Add(*this, [this](Artifact& port) {
        _portArtifact = &port;
        if (!IsOpened())
            Open();
    });
}

void LeaveTutorialIslandGroup::FindPlayer() {
    auto* search = UIManager::FindScript<PlayerSearchGroup>();
    if (!search)
        return;
    // The answer comes through a callback, when this window may be gone, hence the tested Ref. An
    // empty choice does nothing, and of several players the first one counts.
    search->OpenForKnownPeople([self = engine::Ref(this)](const std::vector<std::string>& chosen) {
        if (self && !chosen.empty())
            self->FlyTo(chosen.front());
    });
}

// Only villages take in who comes out of the sky.
void LeaveTutorialIslandGroup::FlyTo(const std::string& playerId) {
    const auto& home = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(playerId).ReturningRegion;
    if (!home || !home->Template)
        return UIManager::MessageBox()->Show(T::_("귀환 지점을 지정한 캐릭터에게만 찾아갈 수 있습니다."),
                                             MessageBox::OnOk());
    if (home->Role() != Shared::Region::Role::Rural)
        return UIManager::MessageBox()->Show(T::_("<em>마을섬</em>에 정착한 캐릭터에게만 찾아갈 수 있습니다."),
                                             MessageBox::OnOk());
    TakeOff([region = home->Id] { TutorialIslandSystem::Instance().SendDepartTutorialFor(region, -1); });
}

// Locks movement, mounts the balloon if the port has one, and departs after the delay. Without a
// balloon, a player or a driver the mounting falls away, but the departure still goes on.
void LeaveTutorialIslandGroup::TakeOff(std::function<void()> depart) {
    constexpr float UntilHeIsUp = 5;
    InputSystem::Instance().SetMoveLock(true);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    auto* balloon = _portArtifact ? _portArtifact->Object().GetInChildren<VehicleBase>() : nullptr;
    if (balloon && player && player->Driver())
        player->Driver()->Mount(balloon, [] { Connections::Frontend().Send(Messages::MountAirBalloon{}); });
    // Bound to the system and not to this window, which is closed right below. The call has to
    // run, because it also releases the move lock.
    KUtility::DelayedCall(
        TutorialIslandSystem::Instance(),
        [depart = std::move(depart)] {
            InputSystem::Instance().SetMoveLock(false);
            TutorialIslandSystem::Instance().DepartOnceReady(depart);
        },
        UntilHeIsUp);
    CloseAllUI();
}
}

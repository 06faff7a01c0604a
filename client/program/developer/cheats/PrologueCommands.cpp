// The console's commands for the prologue.
#include "core/StringExtensions.h"
#include "developer/cheats/Commands.h"
#include "developer/console/DevelopmentConsole.h"
#include "input/InputSystem.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "prologue/PrologueManager.h"
#include "prologue/fight/PrologueAIPlayer.h"
#include "prologue/train/TrainTrexController.h"

using engine::Vec3;
using Teleport = PlayerController::TeleportType;

namespace {
constexpr Vec3 Seat{300, 0, 0}, BehindTheDoor{7350, 0, 0}, BesideTheRaptor{8100, 0, 0};

// Brings the prologue to the state after the axe has been taken, then moves the player. Phase 2
// comes first, and the move lock is lifted so that the player can walk on after the jump.
void TakeAxe(const Vec3& place, bool instance) {
    PrologueManager::Instance()->DoPhase2(true);
    InputSystem::Instance().SetMoveLock(false);
    PrologueManager::Instance()->DoGetAxe();
    PlayerController::Instance()->Teleport(place, Teleport::Unknown, instance);
}
}

// Jumps ahead in the train.
void Commands::AddPrologueCommands() {
    // Wraps each jump in one check for the prologue's manager and the local player. The actions
    // below use both without testing them, so they must be registered through this helper.
    const auto jump = [this](std::string_view word, std::function<void()> action) {
        _console->Register(word, [action = std::move(action)](const std::string&) {
            if (PrologueManager::HasInstance() && PlayerBehavior::LocalPlayer)
                action();
        });
    };
    jump("p2", [] {
        PlayerController::Instance()->Teleport(Seat, Teleport::Unknown, false);
        PlayerBehavior::LocalPlayer->SetWeaponData({.WeaponFramework = "BAREHAND"});
        PrologueManager::Instance()->DoPhase2(false);
    });
    jump("p3", [] { TakeAxe(BehindTheDoor, false); });
    jump("p4", [] {
        TakeAxe(BesideTheRaptor, true);
        // The controller is checked when the delayed call runs, not now, since it may come or go
        // in between.
        PrologueManager::Instance()->DelayedCall(
            [] {
                if (TrainTrexController::HasInstance())
                    TrainTrexController::Instance()->PlayTrexCutScene();
            },
            1);
    });
    jump("p5", [] { PrologueManager::Instance()->SkipPrologue(); });
    // Registered without the helper because it needs only the fighter. "prbc 3" passes 3 on; zero,
    // negative numbers or a missing fighter do nothing.
    _console->Register("prbc", [](const std::string& line) {
        const int count = Utils::Extensions::ToInt(ParseStringArgument(line));
        if (PrologueAIPlayer* fighter = PrologueManager::PlayerBattleAi(); fighter && count > 0)
            fighter->DebugResetBattleCounter(count);
    });
}

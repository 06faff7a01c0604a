#pragma once

#include <string>

#include "net/Connection.h"
#include "prologue/fight/PrologueAIPlayer.h"

struct WorldPosition;

// Stands in for the game server in the prologue: nothing that the game says reaches a server, and what needs an answer
// to go on gets one from here, at once.
class PrologueConnectionHook : public engine::Component {
public:
    bool HookSendingMessage(const R7Network::AnyMessage& message);

    // What a server would tell in the course of a fight.
    void RequestNotifyActionReserved(const std::string& actionSetId, const std::string& actionId,
                                     PrologueAIPlayer::EfxType efxType);
    void SendActiveActionUsed(const std::string& actionSetId, const std::string& actionId, float coolDown);
    void SendActionBegun(const std::string& actionSetId, double until, double cooldownUntil);
    void SendActiveActionCanceled();
    void SendReactiveActionStandBy(const std::string& actionSetId, const std::string& actionId, double at,
                                   double standByTime, double coolDownUntil);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PrologueConnectionHook)

private:
    static void SendEquipment(const std::string& slotName);
    static void SendActiveActions();
    void BattleReserveAction(const std::string& actionSet, const WorldPosition& position);
    void BattleEntered();
    void BattleExited();

    engine::Ref<PrologueAIPlayer> _aiPlayer;
    bool _areButtonsUp = false;
};

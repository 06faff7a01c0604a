#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"

namespace Messages {
struct PlayerCPR;
struct ResurrectionReady;
}
class PlayerBehavior;

// The rescue of players who have fallen. The rescuer walks to the body and presses its chest in time; the score goes to
// the server. Everybody around sees the two, and the one who lies there is asked whether he wants to live again.
class CPRSystem : public GameSystem<CPRSystem> {
public:
    engine::Signal<> CPRStarted;      // the own player kneels beside the body
    engine::Signal<> CPRInterrupted;  // something came between

    void ReadyCPR(PlayerBehavior* target);  // walks there
    void CPRResult(float score);            // from 0 to 100
    void Interrupt(bool refreshMotion);

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnMainSceneLoaded();
    void OnPreReconnect();
    void OnDisappearPlayer(PlayerBehavior& player);
    void HandleCPR(const Messages::PlayerCPR& message);
    void RunCPR(PlayerBehavior& rescuer, PlayerBehavior& target);
    void EndCPR(PlayerBehavior& target);
    static void SendCPRMsg(const std::string& targetId, std::string_view state);
    void OnResurrectionReady(const Messages::ResurrectionReady& message);
    void AskToLive(const Messages::ResurrectionReady& message, const std::string& helperName);

    struct Rescue {
        engine::Ref<PlayerBehavior> Rescuer;
        engine::Ref<PlayerBehavior> Target;
    };
    std::vector<Rescue> _rescues;         // those in view
    engine::Ref<PlayerBehavior> _target;  // whom the own player rescues, or is about to
    bool _hasTarget = false;              // he may have left meanwhile
};

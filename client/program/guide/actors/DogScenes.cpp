// The scenes of the guide's dog: it finds the player on the beach, and leaves him when he can manage alone.
#include "core/Maths.h"
#include "creatures/AnimalBehavior.h"
#include "engine/objects/World.h"
#include "guide/actors/NpcAIDog.h"
#include "player/PlayerBehavior.h"
#include "sound/SoundManager.h"

using engine::Routine;
using engine::Vec3;

// The offset runs along the world axes and doesn't turn with the player: with his head at x 1000,
// z 2000 and the default offset the dog stands at x 1081, z 2065. Its height comes out as 0.
// Without a local player it stays where it is.
void NpcAIDog::RepositionToIntro() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    const Vec3 head = player->GetBodyPartTransform(CharacterBehavior::BodyPart::Head, false)->Place().Position();
    TargetAnimal().SetCurrentPosition({head.x + _introPosFromPlayer.x, 0, head.z + _introPosFromPlayer.z});
    TargetAnimal().TurnToYaw(_introYaw, true);
}

// Skips the clips of IntroToMMODoing, so the place and yaw that are set on entering that state
// have to be set here.
void NpcAIDog::RestoreStandingKCutScene() {
    RepositionToIntro();
    SetCurState(State::AfterCure);
}

Routine NpcAIDog::IntroToMMODoing() {
    co_await CoPlay(_introMotion);
    TargetAnimal().PlayAndFitLocation(_introSitMotion, true, 0, 1);
    co_await engine::Seconds(_introSitDuringTime);
    SetCurState(State::AfterCure);
}

Routine NpcAIDog::AfterCureDoing() {
    constexpr float Overlap = 0.15f, FadeTime = 0.2f;
    co_await CoPlay(_introSitEndMotion, Overlap);
    CrossFadeAndFitLocation(_standMotion, 0.1f);
    co_await engine::Seconds(2);
    // Fixed once, before the walk. Worked out anew in the target function it would move along with
    // the dog, which would then never arrive.
    const Vec3 place = TargetAnimal().CurrentPosition() + _locationOffsetAfterCure;
    co_await CoMoveTo([place] { return place; }, {}, _walkMotion, _walkSpeed, true, FadeTime);
    co_await CoTurnAndCrossFadeMotion(_standMotion, FadeTime);
    // No next state is chosen here: the dog stands until something else, such as Dog_Introduce,
    // interrupts it.
    while (!IsInterrupted())
        co_await engine::NextFrame();
}

Routine NpcAIDog::IntroduceDogDoing() {
    SetCurState(State::Normal);
    ShowBeacon(true);
    AddToMapIndicator();
    co_return;
}

void NpcAIDog::PlayFarewellSound() {
    SoundManager::PlayEvent(_farewellSound, SoundPosition::Chase(&Object()));
}

// It can't decide at first.
Routine NpcAIDog::FarewellDoing() {
    constexpr float GoodbyeDistance = 200, AroundPlayer = 300, FewSteps = 250, Bark = 1.5f, LastBark = 5;
    AnimalBehavior& body = TargetAnimal();
    // Freezes a place worked out at the time of the call, so that later steps of the player or the
    // dog don't shift it during the walk.
    const auto to = [](const Vec3& place) { return [place] { return place; }; };
    const auto towardsGoal = [&] {
        return body.CurrentPosition() +
               Utils::Maths::Normalized(POIClientPosition() - body.CurrentPosition()) * FewSteps;
    };
    // On the dog's own side of the player: from 800 units away it heads for the point 200 units
    // from him on the same line.
    const Vec3 goodbye = MasterPos() + Utils::Maths::Normalized(body.CurrentPosition() - MasterPos()) * GoodbyeDistance;
    co_await CoMoveTo(to(goodbye), {}, _runMotion, _runSpeed, true, 0.1f);
    ShowBeacon(false);
    PlayFarewellSound();
    co_await BarkToPlayer(Bark);
    co_await CoMoveTo(to(GetRandomMasterSurroundingPos(AroundPlayer)), {}, _walkMotion, _walkSpeed, true, 0.1f);
    co_await BarkToPlayer(Bark);
    co_await CoMoveTo(to(GetRandomMasterSurroundingPos(AroundPlayer)), {}, _walkMotion, _walkSpeed, true, 0.1f);
    PlayFarewellSound();
    co_await BarkToPlayer(Bark);
    co_await CoMoveTo(to(towardsGoal()), {}, _walkMotion, _walkSpeed, true, 0.1f);
    co_await BarkToPlayer(Bark);
    co_await CoMoveTo(to(towardsGoal()), {}, _walkMotion, _walkSpeed, true, 0.1f);
    co_await BarkToPlayer(LastBark);
    co_await CoMoveTo([this] { return POIClientPosition(); }, {}, _runMotion, _runSpeed, true, 0.1f);
    // Has to stay last, since the routine works on the very object that goes.
    engine::Destroy(Object());
}

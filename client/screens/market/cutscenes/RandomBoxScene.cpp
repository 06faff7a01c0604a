/*
 * Opens a box in one routine of three parts, each of which lasts as long as the box's clip: the
 * way in, the part the player drives, and the last movement. Play builds the stage and requests
 * the box, PutOnStage ties the box, the stage and the rig together, and CoPlay runs the parts and
 * calls back at the end. In the middle part the clip has no speed of its own: Unbox moves it and
 * gives it a push, and each late frame takes some of that away until the lid is open far enough.
 */
#include "market/cutscenes/RandomBoxScene.h"

#include <algorithm>
#include <cmath>

#include "assets/AssetBundleManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "market/cutscenes/CutScenePostProcess.h"
#include "market/cutscenes/CutsceneGroup.h"
#include "market/cutscenes/RandomBoxCutsceneUI.h"
#include "market/cutscenes/StageParts.h"
#include "render/MainCamera.h"
#include "render/animation/AnimatingProp.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Vec2;

namespace Cutscene {

REFLECT_COMPONENT(RandomBoxScene, SceneBase,
                  FIELDS(_blurInFrame, _blurInDuration, _blurOutFrame, _blurOutDuration, _endAnimaitionExitPoint,
                         _sensitivity, _slowdownValue, _unboxingEndPoint, _unboxingSoundSensitivity, _stagePrefab,
                         _cameraPrefab, _effectPrefab),
                  CALLS())

namespace {
constexpr std::string_view BeginningAnimatioin = "begin", UnboxingAnimation = "looping", EndAnimation = "end";
constexpr std::string_view CutsceneBeginning = "ui_random_box_start", UnboxingSound = "ui_random_box_open_parameter",
                           UnboxingBeginningSound = "ui_random_box_open_begin",
                           UnboxingEndSound = "ui_random_box_open_end";
constexpr float SoundScale = 100;

SceneObject& Make(const SceneObject& pattern, SceneObject& parent) {
    SceneObject& made = engine::Clone(pattern, &parent);
    // Switched on here, so a pattern may be kept switched off.
    made.SetActive(true);
    return made;
}

RandomBoxCutsceneUI* CurrentUI() {
    const auto* screen = UIManager::FindScript<CutsceneGroup>();
    return screen ? dynamic_cast<RandomBoxCutsceneUI*>(screen->CurrentCutsceneUI()) : nullptr;
}
}

void RandomBoxScene::OnCreate() {
    _cutsceneCamera = Object().GetInChildren<engine::Camera>(true);
    _cameraWiggle = Object().GetInChildren<CameraWiggle>(true);
}

// The picture goes where that of the world goes.
void RandomBoxScene::OnFrame() {
    if (_cutsceneCamera && MainCamera::HasInstance())
        _cutsceneCamera->Target = MainCamera::Instance()->TargetTexture();
}

void RandomBoxScene::OnDisable() {
    // Stops what was started here, so that no sound outlasts the scene.
    for (const std::uint32_t sound : std::exchange(_instanceIdList, {}))
        SoundManager::StopEvent(sound, 0);
}

// --- Setting up

void RandomBoxScene::Play(OnEnd callback, const std::vector<std::string>& args) {
    // The stage and the rig must exist before the box arrives, since PutOnStage searches the
    // children for their parts.
    Make(*_stagePrefab, Object());
    Make(*_effectPrefab, Object());
    _cameraAnimatingProp = Make(*_cameraPrefab, Object()).GetInChildren<AnimatingProp>();
    // args must not be empty: its first entry is the path of the box.
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, args.front(), [this, callback = std::move(callback)](const std::shared_ptr<engine::Document>& pattern) {
            // Without a box on the stage there is nothing to play, so the scene ends at once.
            if (!pattern || !PutOnStage(pattern->Build()))
                return callback();
            // A second Play must not leave two runs driving the same clips.
            StopAllRoutines();
            StartRoutine(CoPlay(callback));
        });
}

// False when something is missing.
bool RandomBoxScene::PutOnStage(SceneObject& box) {
    auto* place = Object().GetInChildren<TargetLocator>();
    auto* eye = Object().GetInChildren<CameraLocator>();
    const auto* rig = _cameraAnimatingProp ? _cameraAnimatingProp->Object().GetInChildren<CameraAnimation>() : nullptr;
    const auto* tape = box.GetInChildren<RandomBox>();
    _boxAnimatingProp = box.GetInChildren<AnimatingProp>();
    if (!place || !eye || !rig || !tape || !_boxAnimatingProp)
        return false;
    box.SetParent(&place->Object(), false);
    _tapeBeginning = tape->TapeBeginning;
    _tapeEnd = tape->TapeEnd;
    // From now on the locators copy these places in every late frame, so box and camera follow the
    // rig as it moves.
    place->Origin = rig->BoxLocation;
    eye->OriginGameObject = rig->CameraOrigin;
    eye->TargetGameObject = rig->CameraTarget;
    return true;
}

// --- What happens

Routine RandomBoxScene::CoPlay(OnEnd callback) {
    constexpr float Blurred = 0.1f;
    RandomBoxCutsceneUI* screen = CurrentUI();
    if (!screen || !_cameraWiggle) {
        callback();
        co_return;
    }
    // Both delays count from this moment, so that of the second blur includes the time the first
    // one takes.
    Blur(Blurred, _blurInFrame, _blurInDuration);
    Blur(0, _blurOutFrame, _blurOutDuration);
    PlaySound(CutsceneBeginning);
    // The camera's clip runs alongside; only the box's clip decides when the next part begins.
    StartRoutine(CoPlayAnimation(_cameraAnimatingProp, BeginningAnimatioin, 1, 1));
    co_await CoPlayAnimation(_boxAnimatingProp, BeginningAnimatioin, 1, 1);

    // Measured only now, because the length on the screen depends on where the camera has come to
    // stand.
    _tapeLength = CalculateTapeLength();
    screen->StartGuide();
    _cameraWiggle->Play(true);
    PlaySound(UnboxingSound);
    StartRoutine(CoPlayAnimation(_cameraAnimatingProp, UnboxingAnimation, 1, 1));
    // At a rate of 0 the clip does not advance by itself. The wait ends when swipes, and the speed
    // they leave behind, have brought it to its full length.
    co_await CoPlayAnimation(_boxAnimatingProp, UnboxingAnimation, 0, 1);  // it waits for the player

    // Asked for again, because the overlay may have been closed during the wait.
    if (RandomBoxCutsceneUI* shown = CurrentUI())
        shown->StopGuide();
    _cameraWiggle->Play(false);
    PlaySound(UnboxingEndSound);
    SetUnboxingSoundSpeed(0);
    StartRoutine(CoPlayAnimation(_cameraAnimatingProp, EndAnimation, 1, 1));
    co_await CoPlayAnimation(_boxAnimatingProp, EndAnimation, 1, _endAnimaitionExitPoint);
    callback();
}

Routine RandomBoxScene::CoPlayAnimation(Ref<AnimatingProp> target, std::string_view animationName, float playbackRate,
                                        float exitPoint) {
    if (!target)
        co_return;
    const float length = target->Play(animationName, false, 0, playbackRate);
    engine::ClipState* state = target->GetCurAnimState();
    if (!state)
        co_return;
    // Clamped, not looped: the time must not start over before the wait below has seen it pass the
    // exit.
    state->Wrap = engine::WrapMode::ClampForever;
    // A clip of 2 seconds with an exit point of 0.75 is left after 1.5. A point above 1 would ask
    // for a time beyond the clip.
    const float exitTime = length * std::clamp(exitPoint, 0.0f, 1.0f);
    // The object may be destroyed between two frames, so it is tested before its state is read.
    while (target && state->Time < exitTime)
        co_await engine::NextFrame();
}

void RandomBoxScene::Blur(float size, float delay, float transitionDuration) {
    StartRoutine(CoBlur(size, delay, transitionDuration));
}

Routine RandomBoxScene::CoBlur(float size, float delay, float transitionDuration) {
    auto* picture = _cameraWiggle->Object().Get<CutScenePostProcess>();
    co_await engine::Seconds(delay);
    // Read after the delay, so the change starts from what an earlier blur has left.
    const float source = picture->BlurSize();
    for (float t = 0; t < transitionDuration; t += engine::Time::Delta) {
        picture->SetBlurSize(std::lerp(source, size, t / transitionDuration));
        co_await engine::NextFrame();
    }
    // The loop stops short of the full size. With a duration of 0 it is skipped, division
    // included, and the size is set at once.
    picture->SetBlurSize(size);
}

void RandomBoxScene::PlaySound(std::string_view event) {
    _instanceIdList.push_back(SoundManager::PlayEvent(event, SoundPosition::Empty));
}

void RandomBoxScene::SetUnboxingSoundSpeed(float speed) {
    SoundManager::SetRTPC({"box_open_speed", std::clamp(speed, -SoundScale, SoundScale)});
}

// --- The player's swipes

float RandomBoxScene::CalculateTapeLength() const {
    const auto pixelOf = [this](const SceneObject& end) {
        return Vec2(_cutsceneCamera->WorldToScreen(end.Place().Position()));
    };
    // At least one pixel, because Unbox divides by it.
    return std::max(1.0f, glm::distance(pixelOf(*_tapeBeginning), pixelOf(*_tapeEnd)));
}

// Only along the tape: to the upper right it opens, the other way it closes.
void RandomBoxScene::Unbox(Vec2 delta) {
    engine::ClipState* state = _boxAnimatingProp ? _boxAnimatingProp->GetCurAnimState() : nullptr;
    // Signs that differ mean a swipe across the tape, to the upper left or the lower right. A
    // level swipe gives 0 and counts.
    if (!state || state->Name != UnboxingAnimation || delta.x * delta.y < 0)
        return;
    const float direction = delta.x > 0 ? 1.0f : -1.0f;
    // With a sensitivity of 1 and a tape of 500 pixels, a swipe of (30, 40) is 50 long and opens
    // the box by 0.1.
    const float step = _sensitivity * glm::length(delta) / _tapeLength * direction;
    // Only a push from the very start sounds like a beginning; it is heard again after the lid was
    // closed completely.
    if (step > 0 && state->NormalizedTime() <= 0)
        PlaySound(UnboxingBeginningSound);
    SetUnboxingSoundSpeed(step * SoundScale * _unboxingSoundSensitivity);
    state->SetNormalizedTime(std::clamp(state->NormalizedTime() + step, 0.0f, 1.0f));
    // Lets the lid run on after the swipe, in the same direction, until the late frames have
    // slowed it down.
    state->Speed = direction;
}

void RandomBoxScene::SlowdownUnboxingAnimationSpeed() {
    engine::ClipState* state = _boxAnimatingProp ? _boxAnimatingProp->GetCurAnimState() : nullptr;
    // Past this point the speed is left as it is, so the clip can run to its end without the
    // player.
    if (!state || state->Name != UnboxingAnimation || state->NormalizedTime() > _unboxingEndPoint)
        return;
    SetUnboxingSoundSpeed(state->Speed);
    // Per frame, not per second: with 0.1, a speed of 1 becomes 0.9, then 0.81.
    state->Speed = std::lerp(state->Speed, 0.0f, _slowdownValue);
    // A lid that runs backwards would otherwise pass the start of the clip.
    state->Time = std::max(state->Time, 0.0f);
}
}

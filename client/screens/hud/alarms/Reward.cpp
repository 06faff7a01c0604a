/*
 * Queues announcements by due time and plays them in lanes, one lane for each widget group.
 * Register files an entry, OnFrame lets each free lane choose among its due entries, and the
 * widget's Disabled event frees the lane again. The first lane shares its room with the system
 * messages: it holds them back, waits until their lines are gone and lets them go on when it has
 * nothing to show. UpdatePauseState stops all of this while the player can't or shouldn't look.
 */
#include "hud/alarms/Reward.h"

#include <algorithm>

#include "combat/CombatSystem.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "hud/TalkWindow.h"
#include "hud/alarms/Message.h"
#include "hud/alarms/TitleBarPlace.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/StatisticsSystem.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "render/CameraController.h"
#include "render/CameraShaker.h"
#include "sound/SoundManager.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/BlurController.h"
#include "uikit/PopupGroup.h"

namespace UI::Alarm {

REFLECT_MEMBER_ENUM(Reward, MotionType, None, Success, LevelUp)
REFLECT(Reward::EffectOption, Type, Component, Priority, Sound, MotionType, IsOfWorld)
REFLECT(Reward::LevelUpEffect, Particle, ZoomInDelay, ZoomInRatio, ZoomInDuration, ZoomRestoreDuration, ShakeDelay,
        ShakePower, ShakeDuration, ShakeDumpRatio)
REFLECT_COMPONENT(Reward, engine::Component, FIELDS(_effectOptionList, _levelUpSmallEffect, _levelUpEffect), CALLS())

void Reward::OnCreate() {
    for (const EffectOption& option : _effectOptionList) {
        if (!option.Component)
            continue;
        // The widget's group is the index of its lane, so the list of lanes grows to the highest
        // group in use.
        const auto lane = static_cast<std::size_t>(option.Component->Group());
        _lanes.resize(std::max(_lanes.size(), lane + 1));
        // The height set in the scene has to be read here, before Settle starts to overwrite the
        // position.
        _lanes[lane].Height = option.Component->Place().LocalPosition().y;
        option.Component->Object().SetActive(false);
        option.Component->Disabled.Remove(*this);  // several kinds share a widget
        option.Component->Disabled.Add(*this, &Reward::OnAlarmDisable);
    }
}

void Reward::OnFirstFrame() {
    // What follows subscribes to the sources that UpdatePauseState reads. The handlers ignore
    // their arguments, because the pause depends on all the sources together and is worked out
    // anew each time.
    if (auto* screen = Object().GetInParent<UIBase>(); screen && screen->VisibleController())
        screen->VisibleController()->Changed.Add(*this, [this](bool) { UpdatePauseState(); });
    if (auto* blur = BlurController::HasInstance() ? BlurController::Instance() : nullptr)
        blur->BlurStateChanged.Add(*this, [this](BlurController::Mask) { UpdatePauseState(); });
    CombatSystem::Instance().ChangedCombatMode.Add(*this, [this](bool) { UpdatePauseState(); });
    UIBase::UIOpened.Add(*this, &Reward::UpdatePauseState);
    UIBase::UIClosed.Add(*this, &Reward::UpdatePauseState);
    if (auto* talk = UIManager::FindScript<TalkWindow>()) {
        talk->ContextUpdated.Add(*this, &Reward::UpdatePauseState);
        if (talk->VisibleController())  // what is said below a screen has to wait
            talk->VisibleController()->Changed.Add(*this, [this](bool) { UpdatePauseState(); });
    }
    if (auto* rewards = UIManager::Popup() ? UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>() : nullptr)
        rewards->VisibleChanged.Add(*this, [this](bool) { UpdatePauseState(); });
    // Events tell only of changes, so the state at the start has to be read once.
    UpdatePauseState();
}

void Reward::TakeTurnsWith(Message& messages) {
    _messages = &messages;
}

void Reward::Register(const Args& args, RewardEffectType type, float delay) {
    const auto option = std::ranges::find(_effectOptionList, type, &EffectOption::Type);
    if (option == _effectOptionList.end() || !option->Component)
        return;
    auto& queue = _lanes[static_cast<std::size_t>(option->Component->Group())].Queue;
    const float at = engine::Time::Now + delay;
    // Entries stay sorted by due time, and upper_bound puts equal times in order of registration:
    // a new 5 goes behind the 5 in a queue of 5, 8. The entry points into _effectOptionList, which
    // therefore must not be resized while entries wait.
    queue.insert(std::ranges::upper_bound(queue, at, {}, &RewardStruct::At), {at, &*option, args});
    SetEnabled(true);
}

void Reward::OnFrame() {
    if (UIManager::IsCovered() || _isAlarmPause)
        return;
    for (Lane& lane : _lanes) {
        if (!lane.Current)
            ShowNext(lane, &lane == &_lanes.front());
        // Done each frame, as a title bar can come or go while the announcement is on screen.
        if (lane.Current)
            Settle(lane);
    }
}

void Reward::ShowNext(Lane& lane, bool waitsForMessages) {
    // As the queue is sorted, the due entries are those before this point.
    const auto end = std::ranges::upper_bound(lane.Queue, engine::Time::Now, {}, &RewardStruct::At);
    // A rank below 0 means not now. Such an entry stays in the queue and gets its normal priority
    // back when no screen is open.
    const auto rank = [isWorldSeen = !UIBase::HasOpendUI()](const RewardStruct& reward) {
        return reward.Option->IsOfWorld && !isWorldSeen ? -1 : reward.Option->Priority;
    };
    // Of equal ranks the first wins, which is the one due earliest. With priorities 2, 5, 5 the
    // second is taken; if both fives are of the world and a screen is open, it is the 2.
    const auto chosen = std::ranges::max_element(lane.Queue.begin(), end, {}, rank);
    if (chosen == end || rank(*chosen) < 0) {
        if (waitsForMessages && _messages)
            _messages->Resume();
        return;
    }
    if (waitsForMessages && _messages) {
        // New messages are held back first, or the column might never run empty. The entry stays
        // queued meanwhile, and the choice is made afresh next frame, so a more important one can
        // still overtake it.
        _messages->PauseToNext();
        if (_messages->IsPlaying())
            return;
    }
    // Taken out before the erase, which would leave the iterator invalid.
    const RewardStruct reward = std::move(*chosen);
    lane.Queue.erase(chosen);
    lane.Current = reward.Option->Component;
    Show(reward);
}

void Reward::Show(const RewardStruct& reward) {
    reward.Option->Component->Set(reward.Args);
    if (!reward.Option->Sound.Path.empty())
        SoundManager::PlayEvent(reward.Option->Sound, SoundPosition::Empty,
                                StatisticsSystem::Instance().GetPlayerLevelSoundSwitch());
    PlayRewardMotion(reward.Option->MotionType);
}

void Reward::PlayRewardMotion(MotionType type) const {
    if (type == MotionType::None || !PlayerBehavior::LocalPlayer)
        return;
    if (type == MotionType::LevelUp)
        EmitLevelUpEffect(*PlayerBehavior::LocalPlayer);
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->Motion(type == MotionType::LevelUp ? "Avatar_Levelup" : "Craft_Success");
}

void Reward::EmitLevelUpEffect(const PlayerBehavior& player) const {
    using CameraEffects::Ease;
    constexpr int LastSmallLevel = 9;
    // The level is read when the announcement plays, not when it was registered. Level 9 still
    // gets the small effect, level 10 the other.
    const LevelUpEffect& effect =
        StatisticsSystem::Instance().Level() <= LastSmallLevel ? _levelUpSmallEffect : _levelUpEffect;
    if (auto* controller = player.Object().Get<PlayerController>())
        controller->ParticleEffect(effect.Particle);
    // One chain: wait, zoom to the given ratio, then return to 1. Leaving out the last step would
    // keep the camera zoomed.
    if (effect.ZoomInDuration > 0 && CameraController::HasInstance())
        CameraController::Instance()
            ->Delay(effect.ZoomInDelay)
            .ZoomRatio(effect.ZoomInRatio, effect.ZoomInDuration, Ease::Linear)
            .Next()
            .ZoomRatio(1, effect.ZoomRestoreDuration, Ease::Linear);
    if (effect.ShakePower > 0 && CameraShaker::HasInstance())
        CameraShaker::Instance()->Shake(effect.ShakePower, effect.ShakePower, 0, effect.ShakeDuration,
                                        effect.ShakeDumpRatio, effect.ShakeDelay);
}

void Reward::OnAlarmDisable(const RewardWidget& widget) {
    // Freeing the lane is enough here; the next entry is chosen by OnFrame.
    for (Lane& lane : _lanes)
        if (lane.Current.Get() == &widget)
            lane.Current = nullptr;
    if (_messages && _lanes.front().Queue.empty())
        _messages->Resume();
    // With no entry left there is nothing to start, and Register enables the component again.
    if (std::ranges::all_of(_lanes, [](const Lane& lane) { return lane.Queue.empty(); }))
        SetEnabled(false);
}

// In its place over the world, near the title bar over a full screen.
void Reward::Settle(const Lane& lane) const {
    const auto* plate = lane.Current->Object().GetInChildren<ScreenAreaMask>();
    if (!plate)
        return;
    engine::Transform& place = lane.Current->Place();
    const auto height = FindTitleBarHeight(lane.Current->Object(), plate->Area().Size());
    // Only the height changes. When no title bar is found, the plate returns to the height kept in
    // OnCreate.
    place.SetLocalPosition({place.LocalPosition().x, height.value_or(lane.Height), 0});
}

// Nobody would see them now, or he has to fight.
void Reward::UpdatePauseState() {
    const auto* screen = Object().GetInParent<UIBase>();
    // Blur counts only while no screen is open; otherwise each blurred screen would stop the
    // announcements too.
    const bool isBlurred = BlurController::HasInstance() &&
                           BlurController::Instance()->State() != BlurController::Mask::None && !UIBase::HasOpendUI();
    const auto* talk = UIManager::FindScript<TalkWindow>();
    const auto* rewards = UIManager::Popup() ? UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>() : nullptr;
    const bool pause = CombatSystem::Instance().CombatMode() || isBlurred || (screen && !screen->Visible()) ||
                       (talk && talk->IsPortraitVisible()) || (rewards && rewards->IsVisible());
    // Many events lead here without a change, and widgets and messages should hear only of real
    // ones.
    if (std::exchange(_isAlarmPause, pause) == pause)
        return;
    for (const Lane& lane : _lanes)
        if (lane.Current)
            lane.Current->Pause(pause);
    if (!_messages)
        return;
    // A paused announcement would block the messages for as long as the pause lasts, so they may
    // go on meanwhile. Afterwards they are held again if the first lane still shows something.
    if (pause)
        _messages->Resume();
    else if (_lanes.front().Current)
        _messages->PauseToNext();
}
}

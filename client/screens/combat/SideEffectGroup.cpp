/*
 * Covers the screen with a short red flash when the local player is hurt and with a death notice
 * when he dies. SideEffectGroup connects both to the player's signals. The notice hides the base
 * interface and the news while it is up, and it ends by a tap or by a timer, both through Close,
 * which restores them and then calls the function given to Play. The flash fades by itself, frame
 * by frame.
 */
#include "combat/SideEffectGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectBase.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweener.h"
#include "hud/alarms/AlarmGroup.h"
#include "hud/alarms/ChapterGroup.h"
#include "interaction/InteractionGroup.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/AnimationWidget.h"

using engine::Time;

REFLECT_COMPONENT(DeathEffectControl, engine::Component,
                  FIELDS(_background, _deathDescriptionLabel, _widget, _tweeners), CALLS())
REFLECT_COMPONENT(HitEffectPanel, engine::Component, FIELDS(_sprites), CALLS())
REFLECT_COMPONENT(SideEffectGroup, UIBase, FIELDS(_hitEffect, _deathEffect), CALLS())

namespace {
// What is told meanwhile waits, and so does the next chapter.
void ShowNews(bool isShown) {
    // Either screen may be missing and is then skipped.
    for (UIBase* screen : std::initializer_list<UIBase*>{UIManager::FindScript<UI::Alarm::AlarmGroup>(),
                                                         UIManager::FindScript<UI::Alarm::ChapterGroup>()})
        if (screen)
            screen->SetVisible(isShown, "Death", 0);
}
}

void DeathEffectControl::OnCreate() {
    engine::ui::EventListener::Get(*_background).Clicked.Add(*this, [this](engine::SceneObject*) { OnTap(); });
}

void DeathEffectControl::Play(std::string_view description, std::function<void()> onFinished) {
    constexpr float ReadingTime = 5;
    // A second call while the notice is up changes nothing, and its onFinished is dropped without
    // being called.
    if (std::exchange(_isShown, true))
        return;
    _onFinished = std::move(onFinished);
    _deathDescriptionLabel->SetText(description);
    Object().SetActive(true);
    _widget->SetAlpha(1, false);
    float longest = 0;
    for (engine::ui::Tweener* tween : _tweeners) {
        tween->PlayForward();
        tween->ResetToBeginning();
        // The slowest tween sets the times. With one of delay 0.5 and duration 1 and another of 0
        // and 2, taps count after 2 seconds and the notice closes by itself after 7.
        longest = std::max(longest, tween->Delay + tween->Duration);
    }
    VisibleController::Hide(VisibleType::Base, true, "Death", 0);
    ShowNews(false);
    _closableAt = Time::Now + longest;
    // The timer closes only the play it was started for. Close raises _plays as well: if play 1 is
    // tapped away the number becomes 2 and the next play is 3, so the old timer, still holding 1,
    // does nothing.
    Object().Owner().CallLater(*this, longest + ReadingTime, [this, play = ++_plays] {
        if (play == _plays)
            Close();
    });
}

void DeathEffectControl::OnTap() {
    if (Time::Now >= _closableAt)
        Close();
}

void DeathEffectControl::Close() {
    // Makes a second Close harmless, so onFinished runs at most once for each play.
    if (!std::exchange(_isShown, false))
        return;
    ++_plays;
    VisibleController::Hide(VisibleType::Base, false, "Death", 0.2f);
    ShowNews(true);
    _widget->DeactiveWhenFadeout = true;
    _widget->SetAlpha(0);
    // The member is emptied before the call, so that onFinished may start another Play and the
    // function stored by that one survives.
    if (const auto onFinished = std::exchange(_onFinished, {}))
        onFinished();
}

void HitEffectPanel::Play(float duration, const engine::Color& color) {
    // A hit during a flash starts it over at full strength; flashes do not add up.
    _beginTime = Time::Now;
    _duration = duration;
    _color = color;
    Object().SetActive(true);
    engine::ui::UpdateAnchorsBelow(*Object().Parent());  // the screen may have been turned meanwhile
    // Sets the first colour now, or the sprites would show what the last flash left.
    OnFrame();
}

void HitEffectPanel::OnFrame() {
    const float share = (Time::Now - _beginTime) / _duration;
    if (share >= 1)
        return Object().SetActive(false);
    // The alpha falls evenly to zero: half way through a flash of alpha 0.5 it is 0.25.
    for (engine::ui::Sprite* sprite : _sprites)
        sprite->SetColor({_color.R, _color.G, _color.B, _color.A * (1 - share)});
}

void SideEffectGroup::OnFirstFrame() {
    static constexpr engine::Color Pain{1, 0, 0, 0.5f};
    static constexpr float FlashTime = 0.5f;
    _hitEffect->Object().SetActive(false);
    _deathEffect->Object().SetActive(false);
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        player->DamageTaken.Add(
            *this, [this](CharacterBehavior*, const Messages::Damage&) { _hitEffect->Play(FlashTime, Pain); });
    PlayerManager::Instance()->LocalPlayerDied.Add(*this, [this](const std::string& how) {
        PlayDeathEffect(how, [] {
            // Asked when the notice closes, not when he died, because he may be alive again by
            // then and needs no menu for the dead.
            if (PlayerBehavior::LocalPlayer && !PlayerBehavior::LocalPlayer->IsAlive())
                InteractionGroup::ShowPlayerDeadInteractionMenu();
        });
    });
}

void SideEffectGroup::PlayDeathEffect(std::string_view deathMsg, std::function<void()> finishFunc) {
    _deathEffect->Play(deathMsg, std::move(finishFunc));
}

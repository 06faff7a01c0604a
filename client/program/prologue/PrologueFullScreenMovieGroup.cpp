/*
 * Plays a film from a URL over the whole screen and reports through Finished when it is gone, be
 * it at its end, after a failure or by skipping. Each of these ways leads to Close, which hides
 * the object and then sends the signal. The first touch only brings up the hint when it is
 * released; a press while the hint is visible starts the gauge, and a full gauge calls Stop.
 */
#include "prologue/PrologueFullScreenMovieGroup.h"

#include <algorithm>
#include <utility>

#include "engine/app/Time.h"
#include "engine/film/FilmPlayer.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Texture.h"
#include "engine/routines/Routine.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweens.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "uikit/TweenerPlayer.h"

using engine::ui::TweenStyle;

REFLECT_COMPONENT(PrologueFullScreenMovieGroup, engine::Component,
                  FIELDS(_mediaPlayer, _film, _loadingIcon, _back, _skipLabel, _skipLabelTweener, _skipHoldGauge),
                  CALLS(Stop))

void PrologueFullScreenMovieGroup::OnCreate() {
    engine::ui::EventListener::Get(*_back).Pressed.Add(
        *this, [this](engine::SceneObject*, bool isDown) { isDown ? BeginHold() : ShowHint(); });
    _mediaPlayer->Ready.Add(*this, [this] {
        _loadingIcon->SetActive(false);
        FitFilm();
    });
    _mediaPlayer->Ended.Add(*this, [this] { StartRoutine(Close()); });
    _mediaPlayer->Failed.Add(*this, &PrologueFullScreenMovieGroup::Stop);
    UIManager::AddOnScreenResized(*this, [this] { FitFilm(); });
    _skipLabel->SetAlpha(0);
    Object().SetActive(false);
}

void PrologueFullScreenMovieGroup::Play(std::string url) {
    Object().SetActive(true);
    _mediaPlayer->SetVolume(SoundManager::VolumeForBgm);
    _mediaPlayer->Play(std::move(url));
}

void PrologueFullScreenMovieGroup::Stop() {
    _mediaPlayer->Stop();
    StartRoutine(Close());
}

engine::Routine PrologueFullScreenMovieGroup::Close() {
    // The object is switched off at the end of the frame and not inside the player's own callback.
    // Listeners of Finished find the film already hidden.
    co_await engine::EndOfFrame();
    Object().SetActive(false);
    Finished();
}

// All of it is seen, whichever way the device is held.
void PrologueFullScreenMovieGroup::FitFilm() {
    if (!_film->MainTexture())
        return;
    const engine::Vec2 size = _film->MainTexture()->Size();
    // The smaller ratio wins, so neither side runs over. A film of 1920 by 800 on a screen of 1600
    // by 900 has ratios of 0.83 and 1.125 and becomes 1600 by 666.
    const float scale = std::min(static_cast<float>(UIManager::ScreenWidth()) / size.x,
                                 static_cast<float>(UIManager::ScreenHeight()) / size.y);
    _film->SetDimensions(static_cast<int>(size.x * scale), static_cast<int>(size.y * scale));
}

void PrologueFullScreenMovieGroup::BeginHold() {
    // Stops the hint's clock, so it can't fade while the finger is down.
    _skipLabelFadeTime = -1;
    if (_skipLabel->Alpha() <= 0)
        return;
    const engine::Vec2 finger = engine::ui::TouchRouter::LastPosition;
    _skipHoldGauge->Place().SetLocalPosition(engine::Vec3(engine::ui::TouchRouter::ScreenToLocal(finger, Place()), 0));
    _skipHoldGauge->Object().SetActive(true);
    _skipHoldGauge->Play([this] { Stop(); });
}

void PrologueFullScreenMovieGroup::ShowHint() {
    constexpr float Shown = 6;
    const auto fade = [this](float from, TweenStyle style) {
        _skipLabelTweener->From = from;
        _skipLabelTweener->To = 1;
        _skipLabelTweener->Style = style;
        // The handler of an earlier hint has to go, or it would start the pulsing again each time.
        // For the same reason the new handler is added only after fade has run.
        _skipLabelTweener->Finished.Clear();
        _skipLabelTweener->PlayForward();
        _skipLabelTweener->ResetToBeginning();
    };
    // The hint first rises from 0 to 1, then swings between 0.4 and 1 until its time of 6 seconds
    // is over.
    fade(0, TweenStyle::Once);
    _skipLabelTweener->Finished.Add(*this, [fade] { fade(0.4f, TweenStyle::PingPong); });
    _skipLabelFadeTime = engine::Time::Now + Shown;
    // Lifting the finger early ends the hold, and the next press starts the gauge afresh.
    _skipHoldGauge->Stop();
    _skipHoldGauge->Object().SetActive(false);
}

void PrologueFullScreenMovieGroup::OnLateFrame() {
    constexpr float FadeOut = 0.5f;
    if (_skipLabelFadeTime < 0 || engine::Time::Now < _skipLabelFadeTime)
        return;
    engine::ui::TweenAlpha::Begin(_skipLabel->Object(), FadeOut, 0);
    // Back to -1, so the fade is begun once and not in each frame that follows.
    _skipLabelFadeTime = -1;
}

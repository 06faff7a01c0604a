/*
 * Turns presses of the speak button into speech recognition and says the recognised text in the
 * chat. StartPress shows a notice and asks for the microphone permission, whose answer starts the
 * controller. Partial results go straight to the bubble, and the final one arrives in
 * STTProcessed. STTMessageFire_IfCan sends the text only while the button is up, called either by
 * the release of a long press or by STTProcessed. The flags for pressed and tap mode, with the
 * time of the press, tell these paths apart.
 */
#include "social/hud/STTPreviewWidget.h"

#include "accountkit/QPEnums.h"
#include "accountkit/ZimAPI.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "social/SocialSystem.h"
#include "social/hud/STTWaveWidget.h"
#include "social/speech/BadWords.h"
#include "text/T.h"
#include "ui/UISound.h"
#include "uikit/PresetColor.h"

using engine::Vec2;
using L10N::T;
using namespace engine::ui;

REFLECT_COMPONENT(STTPreviewWidget, engine::Component,
                  FIELDS(_speakButton, _speakSprite, _sttWaveSprite1, _sttWaveSprite2, _bubble, _sttPreviewLine,
                         _sttAlertIcon, _sttWaveWidget, _sttNoticeColor, _sttPreviewColor),
                  CALLS())

namespace {
constexpr Vec2 SpriteSize(28, 47), PressedSpriteSize(76, 126);

// A running tween would write over values that are set by hand. It is switched off but stays
// attached, which is why STTInputDisabled asks whether the slide is enabled and not just whether
// it exists.
void StopAllTweens(engine::SceneObject& target) {
    for (const auto& component : target.Components())
        if (auto* tween = dynamic_cast<Tweener*>(component.get()))
            tween->SetEnabled(false);
}

void Pulse(engine::SceneObject& target, float from, float to, float duration, TweenMethod method, float delay = 0) {
    auto& tween = TweenAlpha::Begin(target, duration, to);
    tween.From = from;
    tween.Delay = delay;
    tween.Style = TweenStyle::PingPong;
    tween.Method = method;
    // Puts the start value in place now, so that the old alpha does not show during the delay.
    tween.Sample(0, false);
}

void Hide(Sprite& wave) {
    StopAllTweens(wave.Object());
    wave.Object().SetActive(false);
}
}

void STTPreviewWidget::OnCreate() {
    // The resting place is read before anything moves the bubble. Each slide is measured from it
    // and each new text returns to it, so the bubble does not wander down over several messages.
    _bubblePlace = _bubble->Place().LocalPosition();
    _bubble->Object().SetActive(false);
    _sttController.InstallEvent();
    _sttController.OnSTTProcessed.Add(
        *this, [this](bool success, const std::string& text, const std::string&) { STTProcessed(success, text); });
    _sttController.OnSTTPartialResult.Add(*this, &STTPreviewWidget::STTPartialResult);
    _sttController.OnEndOfSpeech.Add(*this, &STTPreviewWidget::RefreshSTTSpeakButtonColor);
    EventListener::Get(*_speakButton).Pressed.Add(*this, [this](auto*, bool press) { OnPress_SpeakButton(press); });
    Hide(*_sttWaveSprite1);
    Hide(*_sttWaveSprite2);
    RefreshSTTSpeakButtonColor();
}

void STTPreviewWidget::OnPress_SpeakButton(bool press) {
    constexpr double Tap = 1;  // seconds; longer is held
    StopAllTweens(_bubble->Object());
    _sttButtonPressed = press;
    if (press) {
        // A press while it still listens starts nothing new and keeps the time of the first press.
        // After a tap at 10.0 seconds, a second one released at 13.1 counts as 3.1 seconds, so it
        // stops the listening and sends what there is.
        if (!_sttController.STTStarted())
            StartPress();
        return;
    }
    if (engine::RealTime() - _sttPressedTime < Tap) {
        // Listening goes on after a tap, and the button keeps its pressed look until STTProcessed
        // resets it.
        _sttTapMode = true;
        return;
    }
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    _sttController.StopSTT();
    STTMessageFire_IfCan();
    ResetSTTButtonToNormal();
}

void STTPreviewWidget::StartPress() {
    constexpr float Grows = 0.4f, Pulses = 1.2f, SecondIsLater = 0.1f;
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    _sttPressedTime = engine::RealTime();
    _sttTapMode = false;
    // The growth starts from the normal size even when the shrinking of an earlier press has not
    // ended.
    _speakSprite->SetDimensions(static_cast<int>(SpriteSize.x), static_cast<int>(SpriteSize.y));
    TweenSize::Begin(_speakSprite->Object(), Grows, PressedSpriteSize).Method = TweenMethod::EaseOut;
    _sttWaveSprite1->Object().SetActive(true);
    _sttWaveSprite2->Object().SetActive(true);
    Pulse(_sttWaveSprite1->Object(), 0, 1, Pulses, TweenMethod::EaseOut);
    Pulse(_sttWaveSprite2->Object(), 0, 1, Pulses, TweenMethod::EaseOut, SecondIsLater);
    SetSTTPreviewText(T::_("지금 목소리로 말하면 자동으로 채팅 메세지로 변환됩니다."), STTPreviewTextType::Notice);
    ZimAPI::RequestAndroidPermission(Permission::RECORD_AUDIO, {}, [self = engine::Ref(this)](bool granted) {
        if (self)
            self->RequestPermissionResult(granted);
    });
}

// A refusal takes the path of failed recognition: an alert while the button is down, else the
// bubble is hidden, and tap mode ends as usual.
void STTPreviewWidget::RequestPermissionResult(bool granted) {
    if (granted)
        _sttController.StartSTT_IfCan();
    else
        STTProcessed(false, {});
}

void STTPreviewWidget::STTPartialResult(const std::string& text) {
    _sttPreviewLine->SetColor(_sttPreviewColor);
    _sttPreviewLine->SetText(text);
}

// The button decides what a result does. While it is down, a success pulses in the bubble and
// waits for the release, and a failure shows the alert. Once it is up, a success is sent and a
// failure hides the bubble.
void STTPreviewWidget::STTProcessed(bool success, const std::string& text) {
    constexpr float Pulses = 0.8f, Faintest = 0.3f;
    RefreshSTTSpeakButtonColor();
    if (success) {
        _bubble->SetAlpha(1);
        if (_sttButtonPressed) {
            Pulse(_bubble->Object(), 1, Faintest, Pulses, TweenMethod::EaseInOut);
            STTPartialResult(text);
            STTInputDisabled();
        } else {
            STTMessageFire_IfCan();
        }
    } else if (_sttButtonPressed) {
        STTInputDisabled();
        SetSTTPreviewText(T::_("음성이 인식되지 않습니다. 버튼을 다시 눌러 말해주세요."), STTPreviewTextType::Alert);
    } else {
        _bubble->Object().SetActive(false);
    }
    // In tap mode the release returned early and left the button large, so the reset happens here.
    if (_sttTapMode)
        ResetSTTButtonToNormal();
}

// The bubble slides down into the chat.
bool STTPreviewWidget::STTMessageFire_IfCan() {
    constexpr float Slides = 0.3f;
    constexpr engine::Vec3 Down(0, -58, 0);
    const std::string text = _sttController.LatestRecognizedText();
    if (_sttButtonPressed || text.empty())
        return false;
    // This puts the bubble back to its resting place and switches it on, so it has to come before
    // the slide begins. It also shows the wave for a result, which is why the wave is switched off
    // after it.
    SetSTTPreviewText(text, STTPreviewTextType::Result);
    _sttWaveWidget->Object().SetActive(false);
    auto& slide = TweenPosition::Begin(_bubble->Object(), Slides, _bubblePlace + Down);
    slide.Method = TweenMethod::EaseOut;
    slide.Finished.Add(*this, [this] { _bubble->Object().SetActive(false); });
    // The bubble shows the text as it was recognised; the word filter applies to what is said.
    SocialSystem::Instance().QuickSay(FilterBadWords(text), true);
    // The release and STTProcessed can both come here for one utterance. Clearing the result keeps
    // the second call from finding the text that the first has already said.
    _sttController.ClearResult();
    return true;
}

// Notice and Alert share the notice colour, and only a Result gets the preview colour. The alert
// icon and the wave take turns: one is on when the other is off.
void STTPreviewWidget::SetSTTPreviewText(std::string_view text, STTPreviewTextType type) {
    const bool isAlert = type == STTPreviewTextType::Alert;
    _sttPreviewLine->SetText(text);
    _sttPreviewLine->SetColor(type == STTPreviewTextType::Result ? _sttPreviewColor : _sttNoticeColor);
    _sttAlertIcon->SetActive(isAlert);
    _sttWaveWidget->Object().SetActive(!isAlert);
    _bubble->SetAlpha(1);
    _bubble->Place().SetLocalPosition(_bubblePlace);
    _bubble->Object().SetActive(true);
}

// The sent line still slides away by itself.
void STTPreviewWidget::STTInputDisabled() {
    Hide(*_sttWaveSprite1);
    Hide(*_sttWaveSprite2);
    _sttWaveWidget->Object().SetActive(false);
    _speakSprite->SetColor(PresetColor::UILightGray);
    const auto* slide = _bubble->Object().Get<TweenPosition>();
    if (!_sttButtonPressed && !(slide && slide->Enabled()))
        _bubble->Object().SetActive(false);
}

void STTPreviewWidget::ResetSTTButtonToNormal() {
    constexpr float Shrinks = 0.2f;
    StopAllTweens(_speakSprite->Object());
    STTInputDisabled();
    // Replaces the grey that STTInputDisabled has just set. It stays grey while the controller
    // still listens or the button is down.
    RefreshSTTSpeakButtonColor();
    TweenSize::Begin(_speakSprite->Object(), Shrinks, SpriteSize).Method = TweenMethod::EaseOut;
}

void STTPreviewWidget::RefreshSTTSpeakButtonColor() {
    if (_sttButtonPressed)
        return;
    const bool isBusy = _sttController.STTStarted();
    _speakSprite->SetColor(isBusy ? PresetColor::UILightGray : engine::Color{1, 1, 1, 0.8f});
}

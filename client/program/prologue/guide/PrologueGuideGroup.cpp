/*
 * Takes a message from the guide system through its parts and then starts what was to follow.
 * ShowGuideMsg turns the key into a list of tokens, and ShowNextGuideMsg steps through it on a
 * tap, on a click on a portrait or when OnFrame finds the time used up. Past the last part it
 * calls ClearGuideMsg, which gives the system its priority back and sends off the stored
 * follow-up. A filled _msgTokenList means that something is being said, even while the caption is
 * hidden. A follow-up has to be handed in after its message, as it starts at once when the list is
 * empty.
 */
#include "prologue/guide/PrologueGuideGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "prologue/ConditionalText.h"
#include "sound/SoundManager.h"
#include "text/LocalizeSystem.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/TypeWriterEffect.h"

using engine::SceneObject;
using engine::ui::EventListener;

REFLECT_COMPONENT(PrologueGuideGroup, UIBase,
                  FIELDS(_clickObject, _guideGroup, _portraitsGroup, _touchHand, _msgLabel, _systemMsgLabel,
                         _nameTagLabel, _prologueGuideFile, _itemGetSound),
                  CALLS())

void PrologueGuideGroup::OnCreate() {
    EventListener::Get(*_clickObject).Pressed.Add(*this, [this](SceneObject*, bool isDown) { Pressed(isDown); });
    for (SceneObject* portrait : _portraitsGroup->Children())
        EventListener::Get(*portrait).Clicked.Add(*this, [this](SceneObject*) { PortraitClicked(); });
    DeactivateAllPortraits();
    SetChildrenActive(false);
}

void PrologueGuideGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    constexpr int Widest = 880, Sides = 32, Below = 24, AboveMenu = 120;
    // A safe width of 700 gives 668, one of 1000 gives 880 and not 968.
    const int width = std::min(Widest, UIManager::SafeWidth() - Sides);
    auto& speech = *_guideGroup->Get<engine::ui::Widget>();
    speech.SetWidth(width);
    speech.Anchor.Bottom.Absolute = UIManager::IsPortrait ? AboveMenu : Below;
    _systemMsgLabel->SetWrapWidth(width);
    UIUtility::UpdateAnchors(&Object());
}

// "[#kid]" in a text changes the portrait there.
std::vector<std::string> PrologueGuideGroup::GetGuideTokens(std::string_view tokenBase) {
    constexpr int MostParts = 10;
    std::vector<std::string> tokens;
    // All ten numbers are tried, so a gap does not end the message: with "key_0" and "key_2" it
    // has two parts, in this order.
    for (int i = 0; i < MostParts; ++i)
        if (std::string token = engine::Concat(tokenBase, '_', i); LocalizeSystem::Has(token))
            tokens.push_back(std::move(token));
    return tokens;
}

void PrologueGuideGroup::ShowGuideMsg(const MsgInfo& msg) {
    std::vector<std::string> tokens = GetGuideTokens(msg.LocalKey);
    _msgDuration = msg.MsgDuration;
    _currentMsgIndex = -1;
    _msgTokenList = std::move(tokens);
    if (_msgTokenList.empty())
        return HideCaptionOnly();
    Open();
    // This has to come before ShowNextGuideMsg, which reads _doNotFinishByTouch and may replace
    // the portrait by the one that the text names.
    SetUIActive(msg);
    if (msg.PlaySnd)
        SoundManager::PlayEvent(_itemGetSound);
    _isSystemMsg = msg.IsSystem;
    ShowNextGuideMsg(false);
}

void PrologueGuideGroup::SetUIActive(const MsgInfo& msg) {
    _guideGroup->SetActive(!msg.IsSystem);
    _systemMsgLabel->Object().SetActive(msg.IsSystem);
    ActivatePortrait(msg.Portrait);
    // The tag comes after the portrait and puts it away, since ActivateNameTag hides them all
    // first.
    if (!msg.NameTag.empty())
        ActivateNameTag(msg.NameTag);
    _doNotFinishByTouch = msg.DoNotFinishByTouch;
    _hidableCaption = msg.HidableCaption;
}

void PrologueGuideGroup::ShowNextGuideMsg(bool byClick) {
    if (_msgTokenList.empty())
        return;
    // A tap cuts the voice short even on the last part. When the time runs out there, the voice
    // may speak to its end.
    if (byClick)
        StopGuideVoice();
    // The index starts at -1. With two parts it becomes 0 and 1; at 2 the message ends, and false
    // keeps the follow-up so that it can start.
    if (++_currentMsgIndex >= static_cast<int>(_msgTokenList.size()))
        return ClearGuideMsg(false);
    const std::string& token = _msgTokenList[static_cast<std::size_t>(_currentMsgIndex)];
    std::string text(LocalizeSystem::Get(token));
    if (_isSystemMsg) {
        // A plain line appears whole and without a voice. It catches touches only if a touch may
        // end it.
        _clickObject->SetActive(!_doNotFinishByTouch);
        _systemMsgLabel->SetText(ConditionalText::Format(text));
    } else {
        bool isFirst = true;
        // Each mark is cut out, but only the first sets the portrait: "[#kid]Hi[#mom]" shows "Hi"
        // with "kid". In "[#kid]" begin is 0 and end is 5, so the name has 5 - 0 - 2 = 3 signs. A
        // mark that is never closed stays in the text; without the break the search would find it
        // for ever.
        for (std::size_t begin; (begin = text.find("[#")) != std::string::npos;) {
            const std::size_t end = text.find(']', begin);
            if (end == std::string::npos)
                break;
            if (std::exchange(isFirst, false))
                ActivatePortrait(text.substr(begin + 2, end - begin - 2));
            text.erase(begin, end - begin + 1);
        }
        SetGuideMsg(text);
        PlayGuideVoice(token);
    }
    _currentMsgShowTime = engine::Time::Now;
}

void PrologueGuideGroup::SetGuideMsg(std::string_view text) {
    constexpr float Interval = 0.03f;
    _msgLabel->SetText(ConditionalText::Format(text));
    _readyToNext = _isRevealed = false;
    // The effect may end later than the group, so the callback asks its reference first.
    _typewriter = &TypeWriterEffect::Begin(*_msgLabel, Interval, [self = engine::Ref(this)] {
        if (self)
            self->TypeWriter_Finished();
    });
    _touchHand->SetActive(false);
    _clickObject->SetActive(true);
}

void PrologueGuideGroup::TypeWriter_Finished() {
    _isRevealed = true;
    _touchHand->SetActive(!_doNotFinishByTouch);
}

// The press decides and the release acts. A press while signs still appear only speeds them up,
// and its release does not go on, even if the text was completed in between.
void PrologueGuideGroup::Pressed(bool isDown) {
    if (isDown)
        _readyToNext = _isRevealed || _isSystemMsg;
    if (_typewriter && !_isRevealed)
        _typewriter->SetFastFoward(isDown);
    if (isDown || !_readyToNext)
        return;
    if (!_doNotFinishByTouch)
        return ShowNextGuideMsg(true);
    // The message stays, but touches are no longer caught here. Hiding the caption keeps the
    // tokens and the step's priority; only ClearGuideMsg gives these up.
    _clickObject->SetActive(false);
    if (_hidableCaption)
        HideCaptionOnly();
}

// Unlike Pressed, this does not wait until the whole text has appeared.
void PrologueGuideGroup::PortraitClicked() {
    if (!_doNotFinishByTouch)
        ShowNextGuideMsg(true);
    else if (_hidableCaption)
        HideCaptionOnly();
}

void PrologueGuideGroup::OnFrame() {
    // Moving the start along with the clock stops the countdown: a part shown at 10 for 3 seconds
    // and hidden for 2 of them goes on after 15.
    if (!Visible())  // nobody can read it now: it waits until the screen above it has gone
        _currentMsgShowTime += engine::Time::Delta;
    if (!_msgTokenList.empty() && _msgDuration > 0 && engine::Time::Now - _currentMsgShowTime > _msgDuration)
        ShowNextGuideMsg(false);
}

// The priority falls first, so that the next step is not measured against this one. With true, a
// follow-up that already waits out its delay is stopped and a stored one is dropped, which leaves
// DispathOnFinish nothing to start.
void PrologueGuideGroup::ClearGuideMsg(bool wantClearDelayedMessage) {
    PrologueGuideSystem::Instance().OnPreEndGuide();
    _msgTokenList.clear();
    _currentMsgIndex = -1;
    _currentMsgShowTime = -1;
    HideCaptionOnly();
    if (wantClearDelayedMessage) {
        _guideExecutionSequenceBinder.Stop();
        _lastOnFinish.reset();
    }
    DispathOnFinish();
}

void PrologueGuideGroup::HideCaptionOnly() {
    DeactivateAllPortraits();
    Close();
}

// Portraits are named by who is shown; behind a colon the name may carry what to call him.

void PrologueGuideGroup::DeactivateAllPortraits() {
    for (SceneObject* portrait : _portraitsGroup->Children())
        portrait->SetActive(false);
    _nameTagLabel->Object().SetActive(false);
}

void PrologueGuideGroup::ActivatePortrait(std::string_view name) {
    DeactivateAllPortraits();
    if (name.empty() || name == "None")
        return;
    // The tag must be set before the portrait is shown, because it hides all portraits. "kid:Tom"
    // shows the text of "Tom" and the portrait whose full name is "kid:Tom"; ":Tom" and "kid:" set
    // no tag.
    if (const std::size_t colon = name.find(':'); colon != name.npos && colon > 0 && colon + 1 < name.size())
        ActivateNameTag(name.substr(colon + 1));
    for (SceneObject* portrait : _portraitsGroup->Children())
        if (portrait->Name == name)
            portrait->SetActive(true);
}

void PrologueGuideGroup::ActivateNameTag(std::string_view nameTag) {
    DeactivateAllPortraits();
    _nameTagLabel->Object().SetActive(true);
    _nameTagLabel->SetText(LocalizeSystem::Get(nameTag));
}

void PrologueGuideGroup::PlayGuideVoice(std::string_view token) {
    StopGuideVoice();
    // Tokens end in "_0" to "_9", so there is a first sign to drop.
    const std::string_view event = token.substr(1);  // without the "#"
    if (SoundManager::HasEvent(event))
        _voiceInstanceId = SoundManager::PlayEvent(event, SoundPosition::Empty, SoundSwitch::Empty, true);
}

void PrologueGuideGroup::StopGuideVoice() {
    SoundManager::StopEvent(std::exchange(_voiceInstanceId, 0), 0);
}

// What follows.

void PrologueGuideGroup::SetOnFinishDisplayMsg(PrologueGuideOnFinish onFinish) {
    // What an earlier step left waiting starts now; the assignment below would lose it.
    DispathOnFinish();
    _lastOnFinish = std::move(onFinish);
    if (_msgTokenList.empty())
        DispathOnFinish();
}

void PrologueGuideGroup::DispathOnFinish() {
    // Emptied before the start, so that a follow-up runs only once.
    if (auto onFinish = std::exchange(_lastOnFinish, {}))
        _guideExecutionSequenceBinder.Start(*this, ExecutedDelayedGuide(std::move(*onFinish)));
}

// Takes its data by value, because the routine goes on after the caller has returned and a
// reference could be dangling by then.
engine::Routine PrologueGuideGroup::ExecutedDelayedGuide(PrologueGuideOnFinish onFinish) {
    co_await engine::Seconds(onFinish.Delay);
    auto& guide = PrologueGuideSystem::Instance();
    guide.DispatchCustomCmds(onFinish.CustomCmds);
    if (!onFinish.Next.empty())
        guide.SetNextGuide(onFinish.Next);
}

/*
 * Keeps waiting lines in _contexts and the one on show in _current. Next moves between them: it
 * runs the callback of the line that ends, takes the following one and closes the window when none
 * is left. A touch, the timer in OnFrame or a choice in a quiz leads to Next, while Refresh draws
 * the current line and may do so again after a fight or a covering window. The last line of an
 * event calls EventRead, which queues a quiz or reports the event as read. _quizIndex has to be
 * advanced before an answer's last line is built, because CreateDialogue looks up the following
 * quiz with it.
 */
#include "guide/scenes/DialogueGroup.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/app/Time.h"
#include "engine/render/Material.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiTypes.h"
#include "gamedata/Factions.h"
#include "guide/GuideEvent.h"
#include "guide/PlayGuideSystem.h"
#include "guide/scenes/CustomCommand.h"
#include "menus/MenuListGroup.h"
#include "player/PlayerBehavior.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/SocialSystem.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "uikit/BlurMaskingGroup.h"
#include "uikit/TypeWriterEffect.h"

using L10N::T;
using Shared::Faction::Messenger;
using UI::Dialogue::ChoiceButton;

namespace UI::Dialogue {
REFLECT_COMPONENT(ChoiceButton, SelectableWidget, FIELDS(_label), CALLS())

void ChoiceButton::Set(std::string_view text, int index) {
    _label->SetText(T::_(text));
    Index = index;
}
}

REFLECT_COMPONENT(DialogueGroup, TalkWindow,
                  FIELDS(_mainWidget, _systemLabel, _systemPlate, _dialogueParent, _textParent, _textBackground,
                         _portraitTexture, _nameLabel, _dialogueLabel, _touchHand, _choiceBase, _remoteMaterial,
                         _remoteStartSound, _remoteMessageSound, _remoteClosedSound),
                  CALLS())

namespace {
// Each reason to hide has its own key, so that uncovering the box after a window doesn't also lift
// the hiding while the game loads.
constexpr std::string_view BlurKey = "GuideBlur";
constexpr std::string_view LoadingKey = "Loading";
constexpr std::string_view WindowKey = "Window";

bool IsFighting() {
    return PlayerBehavior::LocalPlayer && PlayerBehavior::LocalPlayer->IsCombatMode();
}

// Pictures go by the names of enum values, so renaming a value changes which picture is asked for.
std::string PortraitOf(const Logic::PlayGuide::GuideEvent& guide) {
    using Logic::PlayGuide::ShowPortrait;
    using Shared::Faction::FactionType;
    if (guide.ShowPortrait == ShowPortrait::Faction && guide.Faction != FactionType::Invalid)
        return std::string(Utils::Enums<FactionType>::NameOf(guide.Faction));
    if (guide.ShowPortrait == ShowPortrait::None)
        return {};
    return std::string(Utils::Enums<ShowPortrait>::NameOf(guide.ShowPortrait));
}

std::string PortraitOf(Messenger messenger) {
    return messenger == Messenger::Invalid ? "" : std::string(Utils::Enums<Messenger>::NameOf(messenger));
}
}

void DialogueGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    VisibleController()->Changed.Add(*this, &DialogueGroup::OnVisibleChanged);
    engine::ui::EventListener::Get(*_textBackground).Pressed.Add(*this, [this](engine::SceneObject*, bool pressed) {
        OnPressDialogue(pressed);
    });
    const auto addTyping = [this](engine::ui::Label& label) {
        auto& typing = label.Object().AddComponent<TypeWriterEffect>();
        // Off until a line is set, which switches it on and resets it.
        typing.SetEnabled(false);
        typing.Finished.Add(*this, [this] {
            if (_touchHand)  // gone when the box goes while it speaks
                _touchHand->SetActive(_current && _current->Duration <= 0);
        });
        return &typing;
    };
    _dialogueTyping = addTyping(*_dialogueLabel);
    _systemTyping = addTyping(*_systemLabel);
    for (const AudioClipType* sound : {&_remoteStartSound, &_remoteMessageSound, &_remoteClosedSound})
        SoundManager::PrepareEvent(*sound);
    _choices.SetBase(_choiceBase.Get());
    // The handler reads Index at the time of the click, since a pooled button gets a new one with
    // each quiz. Suppressed buttons are answers already given.
    _choices.Init([this](ChoiceButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            if (!button.Suppressed())
                OnChoice(button.Index);
        });
    });

    auto& guide = PlayGuideSystem::Instance();
    // A line that is already being shown isn't cut short when a scene gets ready.
    guide.Command().Ready.Add(*this, [this] {
        if (!_current)
            Next();
    });
    // The old event's lines go first, so that the new ones don't queue up behind them.
    guide.EventChanged.Add(*this, [this](const EventPtr& previous, const EventPtr& current) {
        RemovePrevGuide(previous);
        AddCurentGuide(current);
    });
    _choices.Clear();
    if (!IsOpened())
        SetChildrenActive(false);
    // Hidden until the loading curtain is gone. The callback holds a Ref and checks it, as this
    // window may be destroyed before then.
    SetVisible(false, LoadingKey, 0);
    UIManager::OnLoadingCurtainHidden([self = engine::Ref<DialogueGroup>(this)] {
        if (self)
            self->SetVisible(true, LoadingKey, 0);
    });
}

// --- What waits to be said

void DialogueGroup::Add(Context context) {
    // Queued before opening, because TryOpen calls Next, which would close the window again if it
    // found the queue empty.
    _contexts.push_back(std::move(context));
    if (!IsOpened())
        Open();
}

void DialogueGroup::AddDialogue(std::string message, int messenger, std::string nameTag, bool playSound,
                                std::function<void()> onFinished) {
    // Belongs to no event of the guide and keeps Duration at 0, so it stays until the player
    // touches it.
    Context line{.Finished = std::move(onFinished), .Blur = true, .Type = Type::Dialogue};
    if (playSound)
        line.Sound = _remoteMessageSound.Path;
    line.Portrait = PortraitOf(static_cast<Messenger>(messenger));
    line.Name.Text = std::move(nameTag);
    line.Message.Text = std::move(message);
    Add(std::move(line));
}

void DialogueGroup::AddFactionTalks(const Yaml::Talks& talks) {
    for (const Yaml::Talk& talk : talks.List) {
        Context line{.Sound = _remoteMessageSound.Path, .Remote = true, .Blur = true, .Type = Type::Dialogue};
        line.Portrait = PortraitOf(talk.Messenger);
        // A messenger without an entry still speaks, but namelessly.
        if (const auto messenger = Yaml::MessengersYaml::Get(talk.Messenger))
            line.Name.Text = std::string_view(messenger->Name);
        line.Message = {std::string(std::string_view(talk.Message)), engine::Color::FromBytes(137, 210, 255)};
        Add(std::move(line));
    }
}

// The dropped lines' Finished callbacks don't run, so an event that is replaced isn't reported as
// read.
void DialogueGroup::RemovePrevGuide(const EventPtr& prev) {
    if (_current && _current->Guide == prev)
        _current = nullptr;
    std::erase_if(_contexts, [&](const Context& line) { return line.Guide == prev; });
}

void DialogueGroup::AddCurentGuide(const EventPtr& guide) {
    const auto count = static_cast<int>(guide->Messages.size());
    if (count == 0 && guide->Duration <= 0)
        return;
    // Set before the first Add, which may open the window and start speaking at once. OnChoice
    // builds its answers from _guide, and CreateDialogue reads _quizIndex.
    _guide = guide;
    _quizSelected.clear();
    _quizIndex = 0;
    // An event with a duration but no messages gets one empty line, which only lets the time pass
    // and then reports the event.
    if (count == 0)
        return Add(CreateDialogue(guide, true, true, {}, {}));
    // Of three messages, the first is marked as the start and the third as the finish; a single
    // message is both.
    for (int i = 0; i < count; ++i)
        Add(CreateDialogue(guide, i == 0, i == count - 1, guide->Messages[static_cast<std::size_t>(i)],
                           PlayGuideSystem::GetMessageVoiceEventName(*guide, i)));
}

DialogueGroup::Context DialogueGroup::CreateDialogue(const EventPtr& guide, bool onStart, bool onFinish,
                                                     std::string_view message, std::string voiceEventName) {
    Context line{.Duration = guide->Duration, .Remote = guide->Remote, .Blur = guide->IsBlur, .Guide = guide};
    line.Type = guide->IsSystem ? Type::System : Type::Dialogue;
    line.Portrait = PortraitOf(*guide);
    line.Name.Text = guide->NameTag;
    line.Message.Text = T::_(message);
    line.VoiceEvent = std::move(voiceEventName);
    if (guide->Remote)
        line.Sound = onStart ? _remoteStartSound.Path : _remoteMessageSound.Path;
    // Just the last line carries the quiz and the callback, so the event is reported once and not
    // after each message.
    if (onFinish) {
        line.Quiz = guide->GetQuiz(_quizIndex);
        // Reads _current when it is called, so Next has to run it before it lets go of the line.
        line.Finished = [this] { EventRead(*_current); };
    }
    return line;
}

// Sets neither Duration nor Finished: a quiz ends by a choice, not by time. It keeps the event, so
// RemovePrevGuide finds it too.
DialogueGroup::Context DialogueGroup::CreateQuiz(const Context& prev, std::string_view message) {
    Context line{.Sound = prev.Sound, .Remote = prev.Remote, .Blur = prev.Blur, .Portrait = prev.Portrait};
    line.Type = Type::Quiz;
    line.Quiz = prev.Quiz;
    line.Guide = prev.Guide;
    line.Message.Text = T::_(message);
    return line;
}

// The last line of an event: a quiz may follow it.
void DialogueGroup::EventRead(const Context& last) {
    // The event isn't over yet. Next looks at the queue after this callback and so comes upon the
    // quiz.
    if (last.Quiz) {
        _contexts.push_back(CreateQuiz(last, last.Quiz->Message));
        return;
    }
    if (last.Guide->Remote && !last.Guide->IsSystem)
        SoundManager::PlayEvent(_remoteClosedSound);
    // Has to stay the last step: if the guide changes its event during this call, RemovePrevGuide
    // destroys the line that last refers to.
    PlayGuideSystem::Instance().OnGuideMsgFinished();
}

void DialogueGroup::Next() {
    // The callback is moved out of the line first. It thus runs once, and survives if the line is
    // dropped while it runs.
    if (_current)
        if (const auto finished = std::exchange(_current->Finished, {}))
            finished();
    _current = nullptr;
    // Checked after the callback, which may have queued a quiz or a new event's lines.
    if (_contexts.empty()) {
        Close();
    } else {
        _current = std::make_unique<Context>(std::move(_contexts.front()));
        _contexts.pop_front();
        Refresh();
    }
    ContextUpdated();
}

bool DialogueGroup::TryOpen() {
    UIBase::TryOpen();  // shows all parts: the line then hides those that it doesn't need
    Next();
    return true;
}

bool DialogueGroup::TryClose() {
    BlurOff();
    StopVoice();
    return UIBase::TryClose();
}

void DialogueGroup::OnFrame() {
    // Comes before the early returns, so that the box gives way to windows even while the guide is
    // paused or the player fights.
    GiveWay();
    if (!IsOpened() || PlayGuideSystem::Instance().PauseUpdate || IsFighting())
        return;
    if (!Visible()) {
        // With 3 seconds to go, a banner of 4 seconds leaves the timer at -1, and OnVisibleChanged
        // then goes on to the next line. Under a window the timer stands still.
        if (!_isCovered)  // a banner goes by itself, and what was said meanwhile is over
            _nextTimer -= engine::Time::Delta;
        return;
    }
    // Happens when RemovePrevGuide took the line away: the next one follows, or the window closes.
    if (!_current)
        return Next();
    if (_waitsForPeace)
        return SpeakAfterFight();
    if (_current->Duration <= 0)
        return;
    _nextTimer -= engine::Time::Delta;
    if (_nextTimer < 0)
        Next();
}

// --- What is shown

// What was said about the fight, or a wound that he died of, is over.
void DialogueGroup::SpeakAfterFight() {
    // A copy, not a reference: RemovePrevGuide destroys the line and would otherwise compare with
    // an event pointer that is gone.
    const EventPtr event = _current->Guide;
    // Refresh shows the line now and clears _waitsForPeace, as the fight is over.
    if (!event || PlayGuideSystem::Instance().IsTimely(*event))
        return Refresh();
    RemovePrevGuide(event);
    PlayGuideSystem::Instance().OnGuideMsgFinished();
}

// What the guide says waits until the player looks at the world again. So do others, unless they blur it: they speak
// about what is open.
void DialogueGroup::GiveWay() {
    const auto* menu = UIManager::FindScript<MenuListGroup>();
    // Between two lines the first waiting one decides, so that it doesn't flash up over an open
    // window.
    const Context* line = _current ? _current.get() : _contexts.empty() ? nullptr : &_contexts.front();
    const bool isCovered = line && (line->Guide || !line->Blur) && (HasOpendUI() || (menu && menu->IsOpened()));
    // SetVisible is called when the state flips, not each frame, and _isCovered already has its
    // new value by then.
    if (std::exchange(_isCovered, isCovered) != isCovered)
        SetVisible(!isCovered, WindowKey, 0);
}

// Can run several times for one line, so whatever may happen just once stands behind IsKnown.
void DialogueGroup::Refresh() {
    if (!Visible())
        return;
    if (!_current)
        return Next();
    // Comes before the line is marked as known: one that comes up in a fight gets its sound, its
    // chat entry and its full time when it is really shown.
    _waitsForPeace = IsFighting();
    if (_waitsForPeace)
        return Hush();
    const Context& line = *_current;
    if (!std::exchange(_current->IsKnown, true)) {
        SoundManager::PlayEvent(line.Sound);
        AddToChat(line);
        _nextTimer = line.Duration;
    }
    if (line.Blur)
        BlurOn();
    else
        BlurOff();
    ShowPortrait(line);
    const bool isSpoken = line.Type == Type::Dialogue;
    // The plate serves lines of the system and the question of a quiz. A quiz also keeps the
    // dialogue part, but without its text.
    _systemPlate->SetActive(!isSpoken);
    _dialogueParent->SetActive(line.Type != Type::System);
    _textParent->Object().SetActive(isSpoken);
    // Comes back when the typing has finished, if the line waits for a touch.
    _touchHand->SetActive(false);
    if (line.Type == Type::Quiz) {
        SetQuiz(line);
    } else {
        _choices.Clear();
        if (isSpoken)
            SetDialogue(line);
        else
            SetSystemLabel(line.Message, false);
    }
    PlayDialogueVoice(line.VoiceEvent);
}

// Who fights doesn't listen: the line comes afterwards.
void DialogueGroup::Hush() {
    BlurOff();
    _systemPlate->SetActive(false);
    _dialogueParent->SetActive(false);
    _choices.Clear();
}

void DialogueGroup::ShowPortrait(const Context& line) {
    _portraitTexture->Object().SetActive(!line.Portrait.empty());
    if (line.Portrait.empty())
        return;
    PortraitBuilder::Set({.Preset = line.Portrait}, *_portraitTexture);
    // The material takes over the picture just set, so this has to follow PortraitBuilder::Set.
    if (line.Remote && _remoteMaterial) {
        _remoteMaterial->Set("_MainTex", _portraitTexture->MainTexture());
        _portraitTexture->SetMaterial(_remoteMaterial);
    }
}

bool DialogueGroup::IsPortraitVisible() const {
    return _current && Visible() && _portraitTexture->Object().IsActive();
}

void DialogueGroup::SetDialogue(const Context& line) {
    // An empty line, such as one that only lets time pass, shows no box.
    if (line.Message.Text.empty())
        return _dialogueParent->SetActive(false);
    // The name stands in for a missing face; with a portrait it stays hidden.
    _nameLabel->Object().Parent()->SetActive(!line.Name.Text.empty() && line.Portrait.empty());
    _nameLabel->SetText(line.Name.Text);
    _nameLabel->SetColor(line.Name.Color);
    PlaceText();
    _dialogueLabel->SetText(line.Message.Text);
    _dialogueLabel->SetColor(line.Message.Color);
    // A press that began on the line before must not skip this one when it is released.
    _readyToNext = false;
    _dialogueTyping->SetEnabled(true);
    _dialogueTyping->Reset();
}

// Beside the face, which is as high as the box.
void DialogueGroup::PlaceText() {
    constexpr int Room = 24;
    UIUtility::UpdateAnchors(_dialogueParent);
    const bool hasPortrait = _current && !_current->Portrait.empty();
    // Beside a face 200 wide the text starts at 200 + 2 * 24 = 248, without one at 24. The width
    // is read after the first update of the anchors, as it follows the height of the box; the
    // second update applies the new margin.
    _textParent->Anchor.Left.Absolute = hasPortrait ? _portraitTexture->Width() + 2 * Room : Room;
    UIUtility::UpdateAnchors(_dialogueParent);
}

// The question of a quiz is typed out, while a line of the system appears at once. Without text
// the plate is hidden.
void DialogueGroup::SetSystemLabel(const ColoredText& text, bool typing) {
    _systemPlate->SetActive(!text.Text.empty());
    _systemLabel->SetText(text.Text);
    _systemLabel->SetColor(text.Color);
    UIUtility::UpdateAnchors(_systemPlate);
    _systemTyping->SetEnabled(typing);
    if (typing)
        _systemTyping->Reset();
}

// One speaks without a name only on the first island.
void DialogueGroup::AddToChat(const Context& line) const {
    if (line.Message.Text.empty())
        return;
    const std::string speaker = line.Type == Type::System ? ""
                                : line.Name.Text.empty()  ? std::string(T::_("[ffbf00]K[-]"))
                                                          : line.Name.Text;
    SocialSystem::Instance().AddSystemChat(line.Message.Text, speaker);
}

// A press while the text is being typed only speeds it up, and its release does nothing more. A
// press after that sets _readyToNext, and its release goes on. A quiz needs a choice instead, and
// a line held back by a fight can't be skipped.
void DialogueGroup::OnPressDialogue(bool pressed) {
    if (!_current || _current->Type == Type::Quiz || _waitsForPeace)
        return;
    _dialogueTyping->SetFastFoward(pressed);
    if (pressed) {
        _readyToNext = !_dialogueTyping->Enabled();
    } else if (_readyToNext) {
        StopVoice();
        Next();
    }
}

void DialogueGroup::OnVisibleChanged(bool isVisible) {
    ContextUpdated();
    if (isVisible && IsOpened()) {
        // The line ran out while it was hidden. IsKnown is needed because, before a line is first
        // shown, _nextTimer still belongs to an earlier one.
        const bool isOver = _current && _current->IsKnown && _current->Duration > 0 && _nextTimer < 0;
        return isOver ? Next() : Refresh();
    }
    // Hidden or closed, the box must not leave the screen blurred or a voice speaking. The line
    // itself stays in _current for the next Refresh.
    BlurOff();
    StopVoice();
}

void DialogueGroup::BlurOn() {
    auto* blur = UIManager::FindScript<BlurMaskingGroup>();
    // Without a blur group this returns before the flag is set, so BlurOff later has nothing to
    // undo.
    if (!blur || std::exchange(_blurOn, true))
        return;
    blur->ClearObject();
    blur->AddObject(&Object());
    blur->CloseMethod = BlurMaskingGroup::CloseTouchObject::None;
    blur->OnPressBlur = [this](bool pressed) {
        const auto* touch = engine::ui::TouchRouter::CurrentTouch;
        const engine::SceneObject* touched = touch ? touch->Current.Get() : nullptr;
        // A touch on the box already arrives through the listener on its background; passing it on
        // here as well would count it twice.
        if (!touched || !touched->IsBelow(Object()))  // what it holds hears of touches by itself
            OnPressDialogue(pressed);
        return true;
    };
    blur->Open();
    VisibleController::Hide(VisibleType::Base, true, BlurKey, 0);
}

void DialogueGroup::BlurOff() {
    // May be called at any time: it acts just once for each BlurOn, so the base HUD isn't shown
    // again without having been hidden.
    if (!std::exchange(_blurOn, false))
        return;
    // The group may have gone meanwhile; the base HUD has to come back all the same.
    if (auto* blur = UIManager::FindScript<BlurMaskingGroup>())
        blur->Close();
    VisibleController::Hide(VisibleType::Base, false, BlurKey, 0);
}

void DialogueGroup::PlayDialogueVoice(const std::string& eventName) {
    StopVoice();
    if (SoundManager::HasEvent(eventName))
        _voiceInstanceId = SoundManager::PlayEvent(eventName, SoundPosition::Empty, SoundSwitch::Empty, true);
}

void DialogueGroup::StopVoice() {
    // The id is given up at once, so that a later call can't stop the same instance again.
    SoundManager::StopEvent(std::exchange(_voiceInstanceId, SoundManager::InvalidInstanceId), 0);
}

void DialogueGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    constexpr int Widest = 796, Sides = 32;  // the keys at both sides stay free
    constexpr int Below = 16, AboveKeys = 168;
    _mainWidget->Anchor.Top.Absolute = UIManager::IsPortrait ? 300 : 150;
    auto& box = *_dialogueParent->Get<engine::ui::Widget>();
    // A safe width of 720 gives a box of 688; from 828 on it stays at 796.
    box.SetWidth(std::min(Widest, UIManager::SafeWidth() - Sides));
    box.Anchor.Bottom.Absolute = UIManager::IsPortrait ? AboveKeys : Below;
    UIUtility::UpdateAnchors(&Object());
    PlaceText();
    // The choices stand side by side or below each other depending on the orientation, so they are
    // laid out anew.
    if (_current && _current->Type == Type::Quiz)
        SetChoiceCount(_choices.Count());
}

// --- Quizzes

void DialogueGroup::SetQuiz(const Context& line) {
    constexpr int MostChoices = 3;
    if (!line.Quiz)
        return Next();
    SetSystemLabel(line.Message, true);
    // Answers beyond the third aren't shown. OnChoice counts the buttons, not the answers, to see
    // whether all have been tried.
    SetChoiceCount(std::min(MostChoices, static_cast<int>(line.Quiz->Choices.size())));
    for (int i = 0; i < _choices.Count(); ++i) {
        const std::string& choice = line.Quiz->Choices[static_cast<std::size_t>(i)];
        _choices[i]->Set(choice, i);
        // When a quiz is asked again, the answers already given can't be chosen a second time.
        _choices[i]->SetSuppressed(std::ranges::count(_quizSelected, choice) > 0);
    }
}

void DialogueGroup::SetChoiceCount(int count) {
    constexpr int Room = 300;  // where they stand below each other
    _choices.Set(count);
    // Without a button there is nothing to measure.
    if (count == 0)
        return;
    const auto* button = _choices[0]->Widget();
    const int size = UIManager::IsPortrait ? button->Height() : button->Width();
    const int room = UIManager::IsPortrait ? Room : UIManager::SafeWidth();
    // Spreads what is left evenly between the buttons and at both ends. Three buttons 300 wide in
    // 1280 leave (1280 - 900) / 4 = 95, so the first centre lies at 95 + 150 - 640 = -395 from the
    // middle. In portrait the same sum runs downwards, and a negative start means above the
    // middle.
    const int margin = (room - count * size) / (count + 1);
    const auto start = static_cast<float>(margin + size / 2 - room / 2);
    const engine::Vec3 direction = UIManager::IsPortrait ? engine::Vec3(0, -1, 0) : engine::Vec3(1, 0, 0);
    _choices.BaseObject()->Place().SetLocalPosition(direction * start);
    _choices.Reposition(direction, margin);
}

void DialogueGroup::OnChoice(int index) {
    if (!_current || _current->Type != Type::Quiz)
        return;
    // A copy with its own share in the event, so it doesn't depend on how long _current lives.
    const Context line = *_current;
    const QuizData& quiz = *line.Quiz;
    const std::string& choice = quiz.Choices[static_cast<std::size_t>(index)];
    _lastQuizChoice = index;
    SocialSystem::Instance().AddSystemChat(T::_("<em>{0}</em>{0:-을} 선택했습니다.", T::_(choice)));
    _quizSelected.push_back(choice);
    int answer = -1;
    const std::vector<std::string> messages = quiz.GetMessages(_quizSelected, answer);
    // Over with a right answer, or once as many answers were given as there are buttons. With
    // three buttons, a wrong first choice leaves the quiz open, and a right second one ends it.
    const bool isOver =
        std::ranges::count(quiz.Solutions, choice) > 0 || static_cast<int>(_quizSelected.size()) >= _choices.Count();
    if (messages.empty()) {
        // The event goes on at once.
        NextQuiz();
        // An empty line whose end runs EventRead, which asks the next quiz or reports the event.
        // NextQuiz comes first, or the same quiz would be attached again.
        Context rest = CreateDialogue(_guide, false, true, {}, {});
        rest.Type = Type::System;
        // Must be above 0, as 0 would wait for a touch on a line that shows nothing.
        rest.Duration = 0.01f;
        _contexts.push_back(std::move(rest));
    } else if (isOver) {
        // Before the answer's lines are built, since the last of them carries the quiz that
        // follows.
        NextQuiz();
        const int count = static_cast<int>(messages.size());
        for (int i = 0; i < count; ++i)
            _contexts.push_back(CreateDialogue(_guide, false, i == count - 1, messages[static_cast<std::size_t>(i)],
                                               PlayGuideSystem::GetQuizAnswerVoiceEventName(*_guide, answer, i)));
    } else {
        // All messages but the last are spoken, and the last becomes the question of the same
        // quiz: "No" and "Try again?" give one line and then a quiz asking "Try again?".
        // _quizSelected is kept for it.
        for (std::size_t i = 0; i + 1 < messages.size(); ++i)
            _contexts.push_back(CreateDialogue(_guide, false, false, messages[i], {}));
        _contexts.push_back(CreateQuiz(line, messages.back()));
    }
    // Called after queuing, since an empty queue would close the window. The quiz has no Finished,
    // so nothing is reported here.
    Next();
}

// Forgets the answers given, as they would otherwise count towards the end of the next quiz.
void DialogueGroup::NextQuiz() {
    _quizSelected.clear();
    ++_quizIndex;
}

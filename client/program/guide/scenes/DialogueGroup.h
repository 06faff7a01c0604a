#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "hud/TalkWindow.h"
#include "sound/SoundTypes.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine {
class Material;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
namespace Logic::PlayGuide {
class GuideEvent;
class QuizData;
}
class TypeWriterEffect;
class UISpriteLabel;

namespace UI::Dialogue {

// An answer to a quiz.
class ChoiceButton : public SelectableWidget {
public:
    int Index = -1;

    void Set(std::string_view text, int index);

    REFLECTED_COMPONENT(ChoiceButton)

private:
    engine::Ref<engine::ui::Label> _label;
};
}

// What the guide says: one line after the other in a box with the speaker's face, lines of the system at the top, and
// quizzes. When all lines of an event have been read, the guide hears of it. The messengers of factions speak here,
// too.
class DialogueGroup : public TalkWindow {
public:
    using GuideEvent = Logic::PlayGuide::GuideEvent;
    using QuizData = Logic::PlayGuide::QuizData;
    enum class Type { System, Dialogue, Quiz };

    struct ColoredText {
        std::string Text;
        engine::Color Color;
    };

    // A line that waits, or is shown.
    struct Context {
        std::function<void()> Finished;  // once the player goes on
        float Duration = 0;              // seconds; 0 waits for a touch
        std::string Sound;
        bool Remote = false;  // by radio
        bool Blur = false;
        std::string Portrait;  // the name of a picture; empty for none
        ColoredText Name;
        ColoredText Message;
        std::string VoiceEvent;
        DialogueGroup::Type Type = Type::System;
        const QuizData* Quiz = nullptr;  // asked after this line
        std::shared_ptr<GuideEvent> Guide;
        bool IsKnown = false;  // it has been shown: it may come back after a banner or a window
    };

    void Add(Context context);
    void AddDialogue(std::string message, int messenger, std::string nameTag, bool playSound,
                     std::function<void()> onFinished);
    void AddFactionTalks(const Yaml::Talks& talks) override;
    void Next();

    int LastQuizChoice() const { return _lastQuizChoice; }
    bool HasMoreToSay() const { return _current || !_contexts.empty(); }
    bool IsPortraitVisible() const override;
    const Context* Current() const { return _current.get(); }

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(DialogueGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    using EventPtr = std::shared_ptr<GuideEvent>;

    void RemovePrevGuide(const EventPtr& prev);
    void AddCurentGuide(const EventPtr& guide);
    Context CreateDialogue(const EventPtr& guide, bool onStart, bool onFinish, std::string_view message,
                           std::string voiceEventName);
    static Context CreateQuiz(const Context& prev, std::string_view message);
    void EventRead(const Context& last);

    void SpeakAfterFight();
    void GiveWay();
    void Refresh();
    void Hush();
    void ShowPortrait(const Context& line);
    void SetDialogue(const Context& line);
    void PlaceText();
    void SetSystemLabel(const ColoredText& text, bool typing);
    void SetQuiz(const Context& line);
    void SetChoiceCount(int count);
    void OnChoice(int index);
    void NextQuiz();
    void AddToChat(const Context& line) const;
    void OnPressDialogue(bool pressed);
    void OnVisibleChanged(bool isVisible);
    void BlurOn();
    void BlurOff();
    void PlayDialogueVoice(const std::string& eventName);
    void StopVoice();

    engine::Ref<engine::ui::Widget> _mainWidget;
    engine::Ref<UISpriteLabel> _systemLabel;
    engine::Ref<engine::SceneObject> _systemPlate;
    engine::Ref<engine::SceneObject> _dialogueParent;
    engine::Ref<engine::ui::Widget> _textParent;
    engine::Ref<engine::SceneObject> _textBackground;
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<UISpriteLabel> _dialogueLabel;
    engine::Ref<engine::SceneObject> _touchHand;
    engine::Ref<UI::Dialogue::ChoiceButton> _choiceBase;
    std::shared_ptr<engine::Material> _remoteMaterial;
    AudioClipType _remoteStartSound;
    AudioClipType _remoteMessageSound;
    AudioClipType _remoteClosedSound;

    std::deque<Context> _contexts;
    std::unique_ptr<Context> _current;
    EventPtr _guide;
    int _quizIndex = 0;
    std::vector<std::string> _quizSelected;
    int _lastQuizChoice = -1;
    ListObjectPool<UI::Dialogue::ChoiceButton> _choices;
    engine::Ref<TypeWriterEffect> _dialogueTyping;
    engine::Ref<TypeWriterEffect> _systemTyping;
    bool _blurOn = false;
    float _nextTimer = 0;
    bool _readyToNext = false;
    bool _isCovered = false;      // by a window
    bool _waitsForPeace = false;  // the current line came up in a fight
    std::uint32_t _voiceInstanceId = 0;
};

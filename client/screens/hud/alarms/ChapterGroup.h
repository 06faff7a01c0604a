#pragma once

#include <deque>
#include <memory>
#include <string>

#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
namespace Messages {
struct QuestRewardResults;
}
class QuestFinishedEffect;
class TweenerPlayer;

namespace UI::Alarm {

// Title cards of the story: a new chapter, or something great that is done. One plays at a time, over everything else.
class ChapterGroup : public UIBase {
public:
    void Show(std::string title, std::string subtitle);
    void Show(const Messages::QuestRewardResults& results);  // of the last quest of a chapter

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ChapterGroup)

private:
    struct ChapterValue {
        std::string Title;
        std::string SubTitle;
        std::shared_ptr<const Messages::QuestRewardResults> Finished;  // in place of the texts
    };
    void Play(const ChapterValue& chapter);
    void Stop();

    engine::Ref<engine::SceneObject> _card;
    engine::Ref<QuestFinishedEffect> _questFinished;
    engine::Ref<TweenerPlayer> _tweeners;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subtitleLabel;
    AudioClipType _sound;

    std::deque<ChapterValue> _queue;
    bool _on = false;  // the other screens are hidden
    bool _isPlaying = false;
};
}

/*
 * Plays chapter titles and the results of finished quests one after another, with the rest of the
 * UI hidden. Both forms of Show only queue an entry; OnFrame starts the next when nothing is
 * playing, the screen is visible and there is no loading curtain or combat. The end of an entry
 * clears _isPlaying but not _on, so the UI stays hidden between entries and returns with Stop when
 * none can follow.
 */
#include "hud/alarms/ChapterGroup.h"

#include "combat/CombatSystem.h"
#include "core/LayerHelper.h"
#include "core/Preferences.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "gamedata/Quests.h"
#include "messages/progression/Quest.h"
#include "progression/QuestSystem.h"
#include "progression/quests/QuestFinishedEffect.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/TweenerPlayer.h"

namespace UI::Alarm {

REFLECT_COMPONENT(ChapterGroup, UIBase, FIELDS(_card, _questFinished, _tweeners, _titleLabel, _subtitleLabel, _sound),
                  CALLS())

namespace {
constexpr std::string_view HideKey = "Chapter";

// The server names the quest again whenever the player comes to an island.
bool IsNews(const std::string& quest) {
    // Asking also stores the id, so a second call with the same quest returns false, even after a
    // restart if the preferences are kept.
    constexpr std::string_view Key = "last_story_chapter";
    if (Preferences::GetString(Key, Preferences::Level::Player) == quest)
        return false;
    Preferences::SetString(Key, quest, Preferences::Level::Player);
    return true;
}
}

void ChapterGroup::OnFirstFrame() {
    SetChildrenActive(false);
    Object().SetLayerOfAll(Utils::LayerHelper::UIOverLayer);
    VisibleController()->Changed.Add(*this, [this](bool isVisible) {
        // The entry has already left the queue, so one that is interrupted isn't played again.
        if (!isVisible && _isPlaying)
            Stop();
    });
    Logic::QuestSystem::Instance().ChapterStarted.Add(*this, [this](const std::string& id) {
        // The quest is looked up first, so an unknown id isn't stored as the last chapter.
        if (const auto quest = Yaml::QuestsYml::Get(id); quest && IsNews(id))
            Show(quest->ChapterSubject, quest->Description);
    });
}

void ChapterGroup::Show(std::string title, std::string subtitle) {
    _queue.push_back({std::move(title), std::move(subtitle), nullptr});
}

void ChapterGroup::Show(const Messages::QuestRewardResults& results) {
    // The entry owns a copy, as the caller's results may be gone by the time it plays. A filled
    // pointer also marks the entry as a finished quest.
    _queue.push_back({{}, {}, std::make_shared<Messages::QuestRewardResults>(results)});
}

void ChapterGroup::OnFrame() {
    if (_isPlaying || !Visible() || UIManager::IsLoadingCurtain())
        return;
    if (!_queue.empty() && !CombatSystem::Instance().CombatMode()) {
        const ChapterValue next = std::move(_queue.front());
        _queue.pop_front();
        // When combat begins between two entries, the branch below brings the UI back and the rest
        // of the queue waits.
        Play(next);
    } else if (_on) {
        Stop();
    }
}

void ChapterGroup::Play(const ChapterValue& chapter) {
    _on = _isPlaying = true;
    VisibleController()->HideExceptForMe(true, HideKey, 0);
    // Leaves the next step to OnFrame, which either plays another entry or stops.
    const auto finish = [this] { _isPlaying = false; };
    _card->SetActive(!chapter.Finished);
    if (chapter.Finished) {
        _questFinished->Set(*chapter.Finished);
        return _questFinished->Show(finish);
    }
    // The previous entry may have been a finished quest whose panel is still up.
    _questFinished->Stop();
    _titleLabel->SetText(chapter.Title);
    _subtitleLabel->SetText(chapter.SubTitle);
    SoundManager::PlayEvent(_sound);
    _tweeners->Play(finish);
}

void ChapterGroup::Stop() {
    // The flags are cleared first, so a change of visibility during the steps below doesn't lead
    // here again.
    _on = _isPlaying = false;
    _tweeners->Stop();
    _questFinished->Stop();
    SetChildrenActive(false);
    // Must use the same key as Play, or the rest of the UI would stay hidden.
    VisibleController()->HideExceptForMe(false, HideKey, 0);
}
}

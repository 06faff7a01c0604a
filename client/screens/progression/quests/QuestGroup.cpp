/*
 * Runs the quest window: a tab for each category, a banner, the list of quests and a score bar at
 * the foot. The selected category is the shared state, kept as a key and turned into an index when
 * needed, and SelectTab reloads everything for it. QuestSystem's signals drive the updates, most
 * of which are dropped while the window is closed or when they concern another category. Alarms
 * for completed quests and the display of rewards are handled here as well, whether or not the
 * window is open.
 */
#include "progression/quests/QuestGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "gamedata/Quests.h"
#include "hud/alarms/AlarmGroup.h"
#include "hud/alarms/ChapterGroup.h"
#include "progression/QuestCategory.h"
#include "progression/QuestSystem.h"
#include "progression/SeasonSystem.h"
#include "progression/quests/QuestBottomWidget.h"
#include "progression/quests/QuestItemWidget.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"
#include "uikit/IconTabList.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::QuestSystem;

REFLECT_COMPONENT(QuestGroup, UIBase,
                  FIELDS(_questMenuTabs, _questBannerWidget, _questList, _scrollView, _loadingIcon, _noQuestLabel,
                         _questBottomWidget),
                  CALLS())

void QuestGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    // Stays null until the first frame, which GetQuestReceiveButtonTransform has to allow for.
    _questView = &_scrollView->Initialize<Messages::QuestToDo, QuestNodeWidget>(
        [](QuestNodeWidget& node, const Messages::QuestToDo& quest) { node.Set(quest); },
        [](QuestNodeWidget& node) { node.Init(); });
    _noQuestLabel->SetText(T::_("퀘스트가 없습니다."));
    _noQuestLabel->Object().SetActive(false);
    _loadingIcon->Object().SetActive(false);
    _questMenuTabs->Clicked.Add(*this, [this](int index) {
        const auto& categories = QuestSystem::Instance().QuestCategories();
        // The categories may have changed since the tabs were built, so the index is checked. A
        // tap on the tab already selected is ignored and causes no reload.
        if (index >= 0 && index < static_cast<int>(categories.size()) && index != IndexOf(_selectedCategory))
            SelectTab(categories[static_cast<std::size_t>(index)]->Key);
    });
    ListenToQuests();
}

void QuestGroup::ListenToQuests() {
    QuestSystem& quests = QuestSystem::Instance();
    quests.DetailsWanted.Add(*this, [this](const std::string& category) { Open(category); });
    quests.QuestProceeded.Add(*this, &QuestGroup::OnQuestProceeded);
    quests.Rewarded.Add(*this, &QuestGroup::OnRewarded);
    quests.QuestNotificationUpdated.Add(*this, [this](bool isOn) {
        // Kept up to date even while the window is closed; the marks on the tabs are updated only
        // when it is open.
        _notification.SetOn(isOn);
        UpdateTabNotifications();
    });
    quests.ChapterStarted.Add(*this, [this](const std::string&) {
        if (IsOpened())
            ForceClose();
    });
    quests.QuestCategoryChanged.Add(*this, [this](const std::string& key) {
        if (!IsOpened() || key != _selectedCategory)
            return;
        const auto* category = QuestSystem::Instance().GetCategory(key);
        // A change within the category keeps the scroll position. If the category no longer
        // exists, the list is emptied and goes back to the top.
        ShowQuests(category ? category->GetQuestList() : std::vector<Messages::QuestToDo>(), !category);
    });
    quests.QuestCategoriesUpdated.Add(*this, [this] {
        if (!IsOpened())
            return;
        const auto& categories = QuestSystem::Instance().QuestCategories();
        // The tabs are rebuilt before one is selected, as SelectTab works with their new indices.
        // If the selected category has vanished, the first one takes its place.
        FillTabs();
        SelectTab(IndexOf(_selectedCategory) < 0 && !categories.empty() ? categories.front()->Key : _selectedCategory);
    });
    quests.RewardRefused.Add(*this, [this] {
        // Comes before any test of whether the window is open, or a refusal that arrives after
        // closing would leave the bar locked.
        _questBottomWidget->Unlock();
        const auto* category = QuestSystem::Instance().GetCategory(_selectedCategory);
        if (IsOpened() && category)
            ShowQuests(category->GetQuestList(), false);  // the buttons can be tapped again
    });
    quests.QuestScoreInfosUpdated.Add(*this, [this](const Messages::QuestScoreInfos& infos) {
        // An answer can arrive after the player has moved to another tab, and its scores must not
        // appear there.
        if (!IsOpened() || infos.Category != _selectedCategory)
            return;
        _questBottomWidget->UpdateScoreInfo(infos);
        ShowScoreBar();
    });
}

void QuestGroup::Open(const std::string& category) {
    _selectedCategory = category;
    // Read before Open changes it. A window that was closed selects the stored category in
    // TryOpen; one that was open already needs the explicit SelectTab.
    const bool wasOpened = IsOpened();
    Open();  // it may lie below another window
    if (wasOpened)
        SelectTab(category);
}

bool QuestGroup::TryOpen() {
    const auto& categories = QuestSystem::Instance().QuestCategories();
    if (_selectedCategory.empty() && !categories.empty())
        _selectedCategory = categories.front()->Key;
    // Without any category there is nothing to show, so the window refuses to open before the base
    // class is asked.
    if (_selectedCategory.empty() || !UIBase::TryOpen())
        return false;
    FillTabs();
    SelectTab(_selectedCategory);
    return true;
}

void QuestGroup::FillTabs() {
    _questMenuTabs->BeginLoad();
    // Tabs are added in the order of QuestCategories, and the click handler, IndexOf and the
    // notifications rely on equal indices.
    for (const auto& category : QuestSystem::Instance().QuestCategories())
        _questMenuTabs->Add({}, category->Name);
    _questMenuTabs->EndLoad();
    UpdateTabNotifications();
}

void QuestGroup::UpdateTabNotifications() {
    const auto& categories = QuestSystem::Instance().QuestCategories();
    for (std::size_t i = 0; IsOpened() && i < categories.size(); ++i)
        _questMenuTabs->SetNotification(static_cast<int>(i), categories[i]->HasNotification(),
                                        Logic::Notification::Type::Important);
}

int QuestGroup::IndexOf(std::string_view category) const {
    const auto& categories = QuestSystem::Instance().QuestCategories();
    const auto found = std::ranges::find_if(categories, [&](const auto& each) { return each->Key == category; });
    return found == categories.end() ? -1 : static_cast<int>(found - categories.begin());
}

void QuestGroup::SelectTab(const std::string& key) {
    // Stored first, because UpdateQuestScores and the callback below read the member.
    _selectedCategory = key;
    auto* category = QuestSystem::Instance().GetCategory(key);
    // Set before the scores are updated, since ShowScoreBar leaves room for the banner according
    // to whether it is active.
    _questBannerWidget->Set(category ? Logic::SeasonSystem::Instance().GetSeason(category->Season) : nullptr);
    UpdateQuestScores();
    _questMenuTabs->Select(IndexOf(key));
    if (!category)
        return ShowQuests({}, true);
    // The answer may come at once, or when another tab has been picked.
    const auto isLoaded = std::make_shared<bool>(false);
    // The callback can run after this method has returned, so it holds a Ref to the window, its
    // own copy of the key and a shared flag instead of references to locals.
    category->GetQuestList([self = engine::Ref(this), key, isLoaded](const auto& quests) {
        *isLoaded = true;
        if (self && self->_selectedCategory == key)
            self->ShowQuests(quests, true);
    });
    // An answer that came during the call has filled the list already; the loading display would
    // hide it again.
    if (!*isLoaded)
        ShowLoading();
}

void QuestGroup::ShowQuests(const std::vector<Messages::QuestToDo>& quests, bool reset) {
    _loadingIcon->Object().SetActive(false);
    _questList->SetAlpha(1);
    _questView->SetList(quests);
    if (reset)
        _scrollView->ResetPosition();
    else
        _scrollView->Reposition();
    const bool isEmpty = quests.empty();
    // Made transparent only when it newly appears, so that the label fades in once and doesn't
    // flicker on each update of an empty list.
    if (isEmpty && !_noQuestLabel->Object().OwnActive())
        _noQuestLabel->SetAlpha(0);
    _noQuestLabel->Object().SetActive(isEmpty);
    if (isEmpty)
        engine::ui::TweenAlpha::Begin(_noQuestLabel->Object(), 0.2f, 1);
}

void QuestGroup::ShowLoading() {
    _loadingIcon->Object().SetActive(true);
    _loadingIcon->SetAlpha(0, false);
    _loadingIcon->SetAlpha(1);
    // The list is hidden through its alpha, and ShowQuests brings it back.
    _questList->SetAlpha(0);
    _noQuestLabel->Object().SetActive(false);
}

void QuestGroup::UpdateQuestScores() {
    const auto* category = QuestSystem::Instance().GetCategory(_selectedCategory);
    // A category that is unknown or doesn't say counts as having a score. The answer arrives
    // through QuestScoreInfosUpdated.
    if (!category || category->HasQuestScore.value_or(true)) {
        _questBottomWidget->Object().SetActive(true);
        _questBottomWidget->BeginLoading();
        QuestSystem::Instance().GetQuestScoreInfos(_selectedCategory);
    }
    ShowScoreBar();
}

// The list reaches down to the bar, or to the foot of the window.
void QuestGroup::ShowScoreBar() {
    const auto* category = QuestSystem::Instance().GetCategory(_selectedCategory);
    const bool isShown = !category || category->HasQuestScore.value_or(true);
    _questBottomWidget->Object().SetActive(isShown);
    const int bar = _questBottomWidget->Object().Get<engine::ui::Widget>()->Height();
    const auto* banner = _questBannerWidget->Object().Get<engine::ui::Widget>();
    constexpr int Margin = 12;
    // With a bar 80 high the list ends 12 + 80 + 12 = 104 above the foot, and without the bar 12
    // above it.
    _questList->Anchor.Bottom.Absolute = Margin + (isShown ? bar + Margin : 0);
    // An active banner 100 high lowers the top edge by 124; otherwise the list starts at the very
    // top.
    _questList->Anchor.Top.Absolute = banner->Object().OwnActive() ? -banner->Height() - 2 * Margin : 0;
    // The offsets above take effect once the anchors are updated, so this has to come last.
    UIUtility::UpdateAnchors(&Object());
}

void QuestGroup::OnQuestProceeded(const Messages::NotifyQuestProceed& message) {
    constexpr float Duration = 5;
    const auto row = Yaml::QuestsYml::Get(message.QuestId);
    // The alarm is meant for the moment a goal is reached: progress of 2 out of 3 is passed over.
    // So are quests with a chapter subject, and those already finished unless they finish by
    // themselves.
    if (message.Progress < message.GoalCount || !row || !row->ChapterSubject.empty() ||
        (message.Finished && !row->AutoFinish))
        return;
    UI::Alarm::AlarmGroup::ShowAlarm(T::_("<em>{0}</em> 퀘스트 완료", row->Subject), "alarm_quest", Duration,
                                     [self = engine::Ref(this), category = row->Category] {
                                         // The alarm can outlast the window, and a tap while the
                                         // window is open must not switch the player's tab.
                                         if (self && !self->IsOpened())
                                             self->Open(category);
                                     });
}

void QuestGroup::OnRewarded(const Messages::QuestRewardResults& results) {
    const auto quest = Yaml::QuestsYml::Get(results.QuestId);
    auto* chapters = UIManager::FindScript<UI::Alarm::ChapterGroup>();
    // The last quest of a chapter gets the chapter display instead of the popup. If no
    // ChapterGroup is found, it falls back to the popup like other quests.
    if (quest && quest->LastQuest && chapters)
        return chapters->Show(results);
    if (auto* popup = UIManager::Popup() ? UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>() : nullptr)
        popup->ShowQuestRewarded(results);
}

engine::SceneObject* QuestGroup::GetQuestMenuTabTransform(std::string_view category) {
    const int index = IndexOf(category);
    // Null when the window is closed or the category is unknown, so callers have to check the
    // result.
    auto* tab = IsOpened() && index >= 0 ? _questMenuTabs->Get(index) : nullptr;
    return tab ? &tab->Object() : nullptr;
}

engine::SceneObject* QuestGroup::GetQuestReceiveButtonTransform(std::string_view questTodoId) {
    // An empty list stands in before the first frame, so that the search simply finds nothing and
    // returns null.
    for (const QuestNodeWidget* node : _questView ? _questView->List() : std::vector<QuestNodeWidget*>())
        if (node->QuestId() == questTodoId)
            return &node->ReceiveButton()->Object();
    return nullptr;
}

/*
 * Shows the quests of one category as rows of a scroll view, with tabs to change the category and
 * a loading icon and an empty-list label beside the list. The window is also a source of
 * notifications: it hands out its own toggle, which is a member and so exists as long as the
 * window object does, whether that is open or closed. The chosen category is kept as a string in
 * the same way, and the messages about progress and rewards have handlers here.
 */
#pragma once

#include <string>
#include <vector>

#include "progression/quests/QuestNodeWidget.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace UI::Control {
// Declarations are enough for the Ref fields below, and they spare includers these widgets'
// headers.
class IconTabList;
}
class AnimationWidget;
class QuestBannerWidget;
class QuestBottomWidget;

// The window of quests, one category at a time. It also tells the player about finished ones while it is closed.
class QuestGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    // Declaring Open(category) would hide the inherited Open() from callers that hold a
    // QuestGroup, so it is repeated here and just forwards.
    void Open() override { UIBase::Open(); }
    void Open(const std::string& category);
    // Refers to the member itself, so a caller that must remember the old category has to copy the
    // string.
    const std::string& SelectedCategory() const { return _selectedCategory; }
    Logic::Notification::Notification& GetNotification() override { return _notification; }

    // What the guide's hand can point at; null while it is not there.
    engine::SceneObject* GetQuestMenuTabTransform(std::string_view category);
    engine::SceneObject* GetQuestReceiveButtonTransform(std::string_view questTodoId);

    std::string_view UriAttribute() const override { return "Quest"; }
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(QuestGroup)

protected:
    bool TryOpen() override;

private:
    void ListenToQuests();
    void SelectTab(const std::string& category);
    void FillTabs();
    void UpdateTabNotifications();
    int IndexOf(std::string_view category) const;
    void ShowQuests(const std::vector<Messages::QuestToDo>& quests, bool reset);
    void ShowLoading();
    void UpdateQuestScores();
    void ShowScoreBar();

    void OnQuestProceeded(const Messages::NotifyQuestProceed& message);
    void OnRewarded(const Messages::QuestRewardResults& results);

    engine::Ref<UI::Control::IconTabList> _questMenuTabs;
    engine::Ref<QuestBannerWidget> _questBannerWidget;
    engine::Ref<engine::ui::Panel> _questList;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<AnimationWidget> _loadingIcon;
    engine::Ref<engine::ui::Label> _noQuestLabel;
    engine::Ref<QuestBottomWidget> _questBottomWidget;

    // Typed access to the rows of the scroll view. It starts out null, so it must be assigned
    // before quests are shown through it.
    KInfiniteScrollView::View<Messages::QuestToDo, QuestNodeWidget>* _questView = nullptr;
    std::string _selectedCategory;  // stays when the window closes
    Logic::Notification::Toggle _notification{Logic::Notification::Type::Important};
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace Logic::Clan {
class Clan;
}
namespace Messages {
struct AllySlot;
}
namespace UI::Control {
class IconTabList;
}
class ClanMenuPage;

// The window of tribes. Members see their own, with its people, its level and its allies; others found one or join one.
class ClanGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    enum class ClanMenus { Invalid = -1, MakeClan, Info, Members, Level, Timeline, Ally, ClanList };
    REFLECTED_MEMBER_ENUM(ClanMenus)

    std::string_view UriAttribute() const override { return "Clan"; }
    Logic::Notification::Notification& GetNotification() override { return _notification; }  // who wants to join

    using UIBase::Open;
    void Open(ClanMenus menu);
    void SelectMenu(ClanMenus menu);
    void SearchClansForAlliance();
    bool RedirectedFromAllyPage() const { return _redirectedFromAllyPage; }  // while the list opens for that

    void JoinClan(const std::shared_ptr<Logic::Clan::Clan>& clan);

    // Questions about allies. Nothing is asked of the server before the player has agreed.
    void SuggestAlly(const std::string& clanId);
    static void SuggestAllyCancel(const Messages::AllySlot& slot);
    static void SuggestBreak(const Messages::AllySlot& slot);
    static void BreakAlly(const Messages::AllySlot& slot);
    static void BeenSuggestedAlly(const Messages::AllySlot& slot);
    static void BeenBreakSuggestedAlly(const Messages::AllySlot& slot);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ClanGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    std::optional<UnsavedWork> Unsaved() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void OpenMenu(std::string_view menu);
    void OnUpdateClanInfo();
    void StopWaiting();  // for what the gateway says of the tribe
    void UpdatePlayerClan();
    ClanMenuPage* PageOf(ClanMenus menu) const;

    engine::Ref<UI::Control::IconTabList> _tabs;
    engine::Ref<engine::SceneObject> _mainWidget;
    std::vector<engine::Ref<ClanMenuPage>> _menuPages;

    ClanMenus _selectedMenu = ClanMenus::Invalid;
    bool _isWaiting = false;  // for the first news since the window was opened
    bool _redirectedFromAllyPage = false;
    Logic::Notification::Countable _notification;
};

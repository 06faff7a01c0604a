#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "clans/ClanSystem.h"
#include "estates/AccessRights.h"
#include "messages/buildings/Estate.h"
#include "ui/UIBase.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
}
class AccessRightsPage;
class KScrollView;

// One group of people, and how many they are.
class AccessRightsTab : public SelectableWidget {
public:
    void Set(std::string_view text, std::string_view subText);

    REFLECTED_COMPONENT(AccessRightsTab)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Label> _subTextLabel;
};

// Where the owner of an estate says what others may do there: his friends by how close they are, the members of the
// tribe by their roles, and everybody else. What he has changed is sent when he closes the window.
class AccessRightsManageGroup : public UIBase {
public:
    using AccessRights = Logic::Estate::AccessRights;
    using OwnerType = Logic::Estate::OwnerType;
    using FriendType = Shared::Player::FriendType;
    using OnChanged = std::function<void(const Messages::EstateLicense&)>;

    // Asks for the licence first. `onFailed` hears when there is none.
    void Open(OwnerType owner, OnChanged onChanged, std::function<void()> onFailed, int tab);
    void Open(FriendType friendType, std::function<void()> onFailed);

    REFLECTED_COMPONENT(AccessRightsManageGroup)

protected:
    bool TryClose() override;
    void Open() override {}  // it needs to know whose estate

private:
    // One group, and what it may do.
    struct Group {
        std::string Name;
        AccessRights* Rights = nullptr;  // null for those who may do everything
    };
    std::optional<Group> GetAccessRights(int index);

    void CopyLicenseRights();
    void MakeTabList(int tab);
    void FillTabs();
    void SelectTab(int index);
    void CheckCurrentRightChanged();
    void Send();

    engine::Ref<KScrollView> _tabList;
    engine::Ref<AccessRightsPage> _page;

    Messages::EstateLicense _license;
    AccessRights _forOthers = AccessRights::None;
    engine::OrderedMap<FriendType, AccessRights> _forFriends;
    engine::OrderedMap<std::int32_t, AccessRights> _forClanMembers;
    ClanSystem::ClanPtr _clan;
    int _selectedTab = 0;
    bool _isLoaded = false;
    bool _isChanged = false;
    OnChanged _onChanged;
};

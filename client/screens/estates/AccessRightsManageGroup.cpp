/*
 * Lets the owner of an estate edit what groups of people may do there, on a working copy that is
 * sent when the window closes. Open fetches the licence, copies its rights and builds the tabs,
 * asking for the clan first when the estate is not a player's. GetAccessRights turns a tab index
 * into a name and a pointer into the working copy. Edits live in the page until SelectTab or
 * TryClose has CheckCurrentRightChanged write them back, which must happen before the page is
 * given another group.
 */
#include "estates/AccessRightsManageGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "estates/AccessRightsPage.h"
#include "estates/EstateSystem.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

REFLECT_COMPONENT(AccessRightsTab, SelectableWidget, FIELDS(_textLabel, _subTextLabel), CALLS())
REFLECT_COMPONENT(AccessRightsManageGroup, UIBase, FIELDS(_tabList, _page), CALLS())

namespace {
// How many friends of the player's are on that tab. Nobody counts those who are none.
std::ptrdiff_t FriendsOf(int tab) {
    using Shared::Player::FriendType;
    const auto type = tab == 0 ? FriendType::BestFriend : FriendType::JustFriend;
    const auto& friends = SocialSystem::Instance().Social.FriendEntities;
    // Tab 0 counts the best friends and tab 1 the plain ones; tab 2, the outsiders, gives 0
    // without looking at the list.
    return tab > 1 ? 0 : std::ranges::count_if(friends, [=](const auto& entry) { return entry.second == type; });
}
}

void AccessRightsTab::Set(std::string_view text, std::string_view subText) {
    _textLabel->SetText(text);
    _subTextLabel->SetText(subText);
}

void AccessRightsManageGroup::Open(OwnerType owner, OnChanged onChanged, std::function<void()> onFailed, int tab) {
    if (owner == OwnerType::Invalid || owner == OwnerType::System)
        return;
    EstateSystem::GetEstateLicenses([self = engine::Ref(this), isPlayers = owner == OwnerType::Player,
                                     onChanged = std::move(onChanged), onFailed = std::move(onFailed),
                                     tab](const Messages::EstateLicenses& licenses) {
        const auto& license = isPlayers ? licenses.Private : licenses.ClanEstate;
        // The reply may come after the window is gone, and then onFailed is not called either.
        if (!self)
            return;
        if (!license) {
            if (onFailed)
                onFailed();
            return;
        }
        self->_license = *license;
        self->_onChanged = onChanged;
        // The tabs read the working copy, so it has to be filled before MakeTabList.
        self->CopyLicenseRights();
        // The override without arguments does nothing, so the base is named to really open the
        // window.
        self->UIBase::Open();
        self->MakeTabList(tab);
    });
}

void AccessRightsManageGroup::Open(FriendType friendType, std::function<void()> onFailed) {
    // Passes an empty OnChanged, which Send skips. The tab numbers follow the order in
    // GetAccessRights, with 2 for the outsiders.
    Open(OwnerType::Player, {}, std::move(onFailed),
         friendType == FriendType::BestFriend   ? 0
         : friendType == FriendType::JustFriend ? 1
                                                : 2);
}

void AccessRightsManageGroup::CopyLicenseRights() {
    // A licence without rights starts from default ones. Both maps are emptied below, or groups
    // that this licence does not mention would keep the rights of the one shown before.
    const Messages::AccessRights rights = _license.AccessRights.value_or(Messages::AccessRights());
    _isChanged = false;
    _forOthers = rights.ForOthers;
    _forFriends = {};
    if (rights.ForFriends)
        _forFriends = *rights.ForFriends;
    _forClanMembers = {};
    if (rights.ForClanMembers)
        _forClanMembers = *rights.ForClanMembers;
}

void AccessRightsManageGroup::MakeTabList(int tab) {
    _selectedTab = tab;
    // Until FillTabs has run, SelectTab and CheckCurrentRightChanged do nothing, so closing while
    // the clan is awaited stores nothing that the page still holds from earlier.
    _isLoaded = false;
    _clan = nullptr;
    _tabList->Nodes().Clear();
    if (_license.Type == OwnerType::Player)
        return FillTabs();
    ClanSystem::GetClanInfo(_license.OwnerId, [self = engine::Ref(this)](const ClanSystem::ClanPtr& clan) {
        // The window may show another licence by now; roles of the wrong clan must not become its
        // tabs.
        if (!self || !clan || clan->Id != self->_license.OwnerId)
            return;
        self->_clan = clan;
        self->FillTabs();
    });
}

void AccessRightsManageGroup::FillTabs() {
    _isLoaded = true;
    auto& tabs = _tabList->Nodes();
    tabs.BeginLoad();
    // Runs until GetAccessRights has no more groups: three tabs for a player, or five for a clan
    // with four roles. The fifth, for outsiders, lies past the roles and gets no count.
    for (int i = 0; const auto group = GetAccessRights(i); ++i) {
        std::string count;
        if (_license.Type == OwnerType::Player)
            count = std::to_string(FriendsOf(i));
        else if (_clan && _clan->Members && i < static_cast<int>(_clan->RoleInfos().size()))
            count = std::to_string(std::ranges::count(
                *_clan->Members, _clan->RoleInfos()[static_cast<std::size_t>(i)].Id, &Logic::Clan::Member::RoleId));
        auto* tab = tabs.GetNext()->Get<AccessRightsTab>();
        tab->Set(group->Name, count);
        tab->Clicked.Set([this, i] { SelectTab(i); });
    }
    tabs.EndLoad();
    _tabList->ResetPosition();
    SelectTab(_selectedTab);
}

// The pointer leads into the members of this window, so writing through it edits the working copy.
// Use it at once: CopyLicenseRights replaces the maps.
std::optional<AccessRightsManageGroup::Group> AccessRightsManageGroup::GetAccessRights(int index) {
    if (_license.Type == OwnerType::Player)
        switch (index) {
            case 0:
                return Group{std::string(T::_("친한 친구")), &_forFriends[FriendType::BestFriend]};
            case 1:
                return Group{std::string(T::_("친구")), &_forFriends[FriendType::JustFriend]};
            case 2:
                return Group{std::string(T::_("외부인")), &_forOthers};
            default:
                return {};
        }
    const int roles = _clan ? static_cast<int>(_clan->RoleInfos().size()) : 0;
    if (!_clan || index < 0 || index > roles)
        return {};
    if (index == roles)
        return Group{std::string(T::_("외부인")), &_forOthers};
    const Messages::MemberRole& role = _clan->RoleInfos()[static_cast<std::size_t>(index)];
    // A superuser role gets no pointer, which SelectTab shows as all rights, not writable.
    return Group{MemberRoleExtension::GetName(role),
                 MemberRoleExtension::IsSuperuser(role) ? nullptr : &_forClanMembers[role.Id]};
}

void AccessRightsManageGroup::SelectTab(int index) {
    if (!_isLoaded)
        return;
    // Stores the edits while _selectedTab still names their group. FillTabs passes the index
    // already selected, so leftovers in the page do not end up in a new licence.
    if (index != _selectedTab)
        CheckCurrentRightChanged();
    _selectedTab = index;
    for (int i = 0; i < _tabList->Nodes().Count(); ++i)
        _tabList->Nodes()[i]->Get<AccessRightsTab>()->SetSelected(i == index);
    if (const auto group = GetAccessRights(index))
        _page->Set(group->Name, _license.Type, group->Rights ? *group->Rights : Logic::Estate::AllRights,
                   group->Rights != nullptr);
}

void AccessRightsManageGroup::CheckCurrentRightChanged() {
    const auto group = _isLoaded ? GetAccessRights(_selectedTab) : std::nullopt;
    // Without a pointer there is nothing to store: the page then holds AllRights just for show.
    if (!group || !group->Rights || *group->Rights == _page->Rights())
        return;
    *group->Rights = _page->Rights();
    // Stays set until closing or a new licence, even if the rights are later put back as they
    // were.
    _isChanged = true;
}

bool AccessRightsManageGroup::TryClose() {
    CheckCurrentRightChanged();
    // Clears the flag while reading it, so closing again does not send the same change twice.
    if (std::exchange(_isChanged, false))
        Send();
    return UIBase::TryClose();
}

void AccessRightsManageGroup::Send() {
    Messages::EstateLicense license = _license;
    license.AccessRights = {.ForOthers = _forOthers, .ForFriends = _forFriends, .ForClanMembers = _forClanMembers};
    // The callback owns copies of the licence and of the listener, so it does not need the window
    // to be still there.
    EstateSystem::SetEstateLicense(license.EstateId, *license.AccessRights, [license, onChanged = _onChanged] {
        if (onChanged)
            onChanged(license);
    });
}

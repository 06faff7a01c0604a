/*
 * Shows the player's friends, friend requests, follows and blocks as one list of rows, and lets
 * him search for new friends. Refresh rebuilds the page from SocialSystem's data, _selectedMenu
 * and, during a search, _found: FindRows makes the rows and ShowRow gives each its buttons. The
 * buttons change nothing in the list themselves; they call SocialSystem or open a popup, and
 * SocialUpdated brings the page up to date. Changing the tab goes through EndSearch, so a search
 * never outlasts its tab.
 */
#include "social/SocialGroup.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Widget.h"
#include "estates/AccessRightsSettingPopup.h"
#include "hud/alarms/AlarmGroup.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerInfoPopup.h"
#include "social/PlayerInfoWidget.h"
#include "social/SocialSystem.h"
#include "social/TabbedPage.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/IconTabList.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(SocialGroup, UIBase,
                  FIELDS(_tabs, _searchRow, _searchInput, _searchButton, _scrollView, _noData, _addButton), CALLS())

namespace {

void SetFriendType(const std::string& id) {
    // Popup() is checked first, as there may be no popup group to ask; the tap then does nothing.
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<AccessRightsSettingPopup>() : nullptr;
    if (!popup)
        return;
    popup->Set(id);
    popup->Show();
}

void AcceptFriend(const std::string& id) {
    SocialSystem::Instance().AcceptFriendRequest(
        id, PlayerInfoPopup::Tell(T::N_("<em>{0}</em> 님과 친구가 되었습니다."), id));
}

void RejectFriend(const std::string& id) {
    SocialSystem::Instance().RefuseFriendRequest(
        id, PlayerInfoPopup::Tell(T::N_("<em>{0}</em> 님의 친구요청을 거절했습니다."), id));
}

void RequestFriend(const std::string& id) {
    SocialSystem::Instance().RequestFriend(
        id, true, PlayerInfoPopup::Tell(T::N_("<em>{0}</em> 님에게 친구요청을 보냈습니다."), id));
}

void CancelRequest(const std::string& id) {
    // The question needs his info, which is taken from the cache; if it is not there, nothing is
    // asked.
    const Player::PlayerInfo& info = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(id);
    if (info.Valid)
        PlayerInfoPopup::AskToCancelRequest(info);
}

// Nobody is asked twice, or who has asked himself.
void ShowFound(PlayerInfoWidget& node, const std::string& id) {
    // Friends are left out of the results in Search, but one of those found may become a friend
    // while the list is shown. The next Refresh then comes here with the same id and takes his
    // button away.
    const auto& system = SocialSystem::Instance();
    if (system.IsFriend(id))
        node.SetActions({}, {});
    else if (system.IsSentFriendRequested(id))
        node.SetActions({}, {std::string(T::_("요청 취소")), &CancelRequest});
    else if (system.IsFriendRequested(id))
        node.SetActions({std::string(T::_("수락")), &AcceptFriend}, {});
    else
        node.SetActions({std::string(T::_("친구 요청")), &RequestFriend}, {});
}

void CancelFollow(const std::string& id) {
    SocialSystem::Instance().Follow(
        id, false, PlayerInfoPopup::Tell(T::N_("<em>{0}</em> 님에게 더이상 관심을 가지지 않도록 했습니다."), id));
}

void CancelBlock(const std::string& id) {
    const Player::PlayerInfo& info = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(id);
    if (info.Valid)
        PlayerInfoPopup::AskToBlock(info);
}
}

void SocialGroup::OnFirstFrame() {
    _view = &_scrollView->Initialize<Row, PlayerInfoWidget>(
        [this](PlayerInfoWidget& node, const Row& row) { ShowRow(node, row); });
    _tabs->OnChosen(*this, &SocialGroup::SelectMenuTab);
    _searchInput->SetPlaceholder(T::_("친구 추가 할 캐릭터명 입력"));
    _searchInput->Submitted.Add(*this, &SocialGroup::Search);
    _searchButton->Clicked.Add(*this, &SocialGroup::Search);
    _addButton->Clicked.Add(*this, [this] { SelectMenuTab(MenuType::Add); });

    auto& system = SocialSystem::Instance();
    // Subscribed for as long as the group lives, not just while it is open, so that the count and
    // the alarms work when it is closed.
    system.SocialUpdated.Add(*this, &SocialGroup::OnSocialUpdated);
    system.FriendRequested.Add(
        *this, [this](const std::string& id) { Announce(id, T::N_("{0} 님의 친구요청을 받았습니다"), MenuType::Add); });
    system.FriendRequestAccepted.Add(*this, [this](const std::string& id) {
        Announce(id, T::N_("{0} 님이 친구요청을 수락했습니다"), MenuType::List);
    });
    // Social data may have arrived before the subscription, so the count is brought up to date
    // once by hand.
    OnSocialUpdated();
}

// `format` is kept as a view until the info arrives, so it has to point to text that lives on, as
// the literals passed by OnFirstFrame do.
void SocialGroup::Announce(const std::string& entityId, std::string_view format, MenuType page) {
    PlayerInfoManager::RequestPlayerInfo(
        entityId, [self = engine::Ref(this), format, page](const Player::PlayerInfo& info) {
            constexpr float Duration = 10;
            if (!self || !info.Valid)
                return;
            UI::Alarm::AlarmGroup::ShowAlarm(T::_(format, info.Name),
                                             PortraitBuilder::MakeArgument(info.Display, info.IsMale()), Duration,
                                             [self, page] {
                                                 // Checked again because the alarm stays for a while
                                                 // and the group may be gone when it is tapped.
                                                 if (!self)
                                                     return;
                                                 // Set before Open, since TryOpen selects whatever
                                                 // page is stored here.
                                                 self->_selectedMenu = page;
                                                 self->Open();
                                             });
        });
}

bool SocialGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    // Asks for fresh data, while the next line already shows what is known; SocialUpdated
    // refreshes the page later.
    SocialSystem::Instance().GetSocial();
    SelectMenuTab(_selectedMenu);
    return true;
}

void SocialGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        Refresh(false);
}

bool SocialGroup::TryClose() {
    // The first attempt to close only leaves the search results and returns to the tab; the next
    // one closes the group.
    if (_isSearching) {
        EndSearch();
        return false;
    }
    return UIBase::TryClose();
}

void SocialGroup::SelectMenuTab(MenuType type) {
    _selectedMenu = type;
    EndSearch();
}

void SocialGroup::OnSocialUpdated() {
    // Counted even while closed; only the list waits until the group is open.
    _notification.SetCount(static_cast<int>(SocialSystem::Instance().Social.ReceivedFriendRequests.size()));
    if (IsOpened())
        Refresh(false);
}

// `reset` is true when the list shows something else, after a change of tab or a search, and false
// when the same page is brought up to date or the screen changes its size.
void SocialGroup::Refresh(bool reset) {
    _tabs->BeginLoad();
    _tabs->Add(MenuType::List, "friends_list", std::string(T::_("내 친구")));
    _tabs->Add(MenuType::Add, "friends_add", std::string(T::_("친구 추가")));
    _tabs->Add(MenuType::Manage, "friends_info", std::string(T::_("친구 관리")));
    _tabs->EndLoad();
    _tabs->SetNotification(MenuType::Add, !SocialSystem::Instance().Social.ReceivedFriendRequests.empty());
    _tabs->Select(_selectedMenu);
    ShowSearchRow(_selectedMenu == MenuType::Add);
    std::vector<Row> rows = FindRows();
    EndSearching(*_noData);
    // _isSearching is asked first because a search runs within a tab, whose own message would be
    // wrong for it.
    _noData->SetText(!rows.empty()  ? std::string_view()
                     : _isSearching ? T::_("찾는 사람이 없습니다.")
                     : _selectedMenu == MenuType::List
                         ? T::_("아직 친구가 없습니다. 마음에 드는 사람에게 친구 요청을 보내 보세요.")
                     : _selectedMenu == MenuType::Add ? T::_("기다리는 친구 요청이 없습니다.")
                                                      : T::_("관심 대상이나 차단한 사람이 없습니다."));
    // Leads a player without friends to the page where he can search for some.
    _addButton->Object().SetActive(rows.empty() && _selectedMenu == MenuType::List);
    _view->SetList(std::move(rows));
    _scrollView->Reposition(reset);
}

// At the foot of the page; the list ends above it.
void SocialGroup::ShowSearchRow(bool isShown) {
    constexpr int Gap = 12;
    _searchRow->Object().SetActive(isShown);
    auto& list = *_scrollView->Object().Get<engine::ui::Panel>();
    // The gap counts twice, below and above the row: with a height of 60 the list ends at 60 + 2 *
    // 12 = 84. When the row is hidden, 0 gives the list the whole height again.
    list.Anchor.Bottom.Absolute = isShown ? _searchRow->Height() + 2 * Gap : 0;
    list.UpdateAnchors();
}

std::vector<SocialGroup::Row> SocialGroup::FindRows() const {
    const Messages::Social& social = SocialSystem::Instance().Social;
    std::vector<Row> rows;
    // Row.Text holds the translated heading or an id, depending on Kind. An empty group adds no
    // heading either: two received requests and none sent make three rows, and no groups at all
    // leave `rows` empty, on which Refresh relies for its message.
    const auto add = [&rows](std::string_view heading, RowKind kind, const std::vector<std::string>& ids) {
        if (ids.empty())
            return;
        rows.push_back({RowKind::Heading, T::_(heading, ids.size())});
        for (const std::string& id : ids)
            rows.push_back({kind, id});
    };
    if (_isSearching) {
        add(T::N_("검색 결과 {0}"), RowKind::Found, _found);
    } else if (_selectedMenu == MenuType::List) {
        std::vector<std::string> friends;
        // FriendEntities maps ids to kinds of friendship; only the ids are needed here, as a row
        // looks up the kind itself.
        for (const auto& [id, type] : social.FriendEntities)
            friends.push_back(id);
        add(T::N_("친구 {0}"), RowKind::Friend, friends);
    } else if (_selectedMenu == MenuType::Add) {
        add(T::N_("새로 들어온 친구 요청 {0}"), RowKind::BeRequested, social.ReceivedFriendRequests);
        add(T::N_("수락 대기중인 친구 {0}"), RowKind::WaitAccept, social.SentFriendRequests);
    } else {
        add(T::N_("관심 대상 {0}"), RowKind::Follow, social.FollowingEntityIds);
        add(T::N_("차단 {0}"), RowKind::Block, social.BlockedEntityIds);
    }
    return rows;
}

void SocialGroup::ShowRow(PlayerInfoWidget& node, const Row& row) {
    if (row.Kind == RowKind::Heading)
        return node.SetHeading(row.Text);
    // Comes before the buttons, whose callbacks get the id stored by Set.
    node.Set(row.Text);
    // Every branch sets both actions, even to nothing, since a row that showed somebody else would
    // otherwise keep his buttons.
    switch (row.Kind) {
        case RowKind::Friend:
            return node.SetActions({std::string(T::_("친구 단계")), &SetFriendType}, {});
        case RowKind::BeRequested:
            return node.SetActions({std::string(T::_("수락")), &AcceptFriend},
                                   {std::string(T::_("거절")), &RejectFriend});
        case RowKind::WaitAccept:
            return node.SetActions({}, {std::string(T::_("요청 취소")), &CancelRequest});
        case RowKind::Found:
            return ShowFound(node, row.Text);
        case RowKind::Follow:
            return node.SetActions({}, {std::string(T::_("해제")), &CancelFollow});
        case RowKind::Block:
            return node.SetActions({}, {std::string(T::_("해제")), &CancelBlock});
        default:
            return node.SetActions({}, {});
    }
}

void SocialGroup::Search() {
    const std::string& typed = _searchInput->Value();
    const std::size_t mark = typed.find('#');
    const std::string name = typed.substr(0, mark);
    // An empty search returns to the requests, and so does "#0123", as a name is needed.
    if (name.empty())
        return EndSearch();
    // Each search takes a new number and EndSearch raises it too, so an answer that comes after a
    // newer search or a change of tab is dropped.
    const int search = ++_searches;
    _view->SetList({});
    _scrollView->Reposition(true);
    ShowSearching(*_noData);
    PlayerInfoManager::SearchPlayerInfos(
        name, mark == std::string::npos ? std::string() : typed.substr(mark + 1),
        [self = engine::Ref(this), search](const std::vector<FoundPlayerInfo>& players) {
            if (!self || self->_searches != search)
                return;
            // _found and _isSearching change only now, together, because FindRows reads both in
            // the Refresh below.
            self->_found.clear();
            for (const FoundPlayerInfo& player : players)
                if (player.EntityId != Session::PlayerId && !SocialSystem::Instance().IsFriend(player.EntityId))
                    self->_found.push_back(player.EntityId);
            self->_isSearching = true;
            self->Refresh(true);
        });
}

void SocialGroup::EndSearch() {
    // Disowns a search that is still on its way; its answer would otherwise bring the results back
    // over the chosen tab.
    ++_searches;
    _isSearching = false;
    _searchInput->SetValue("");
    Refresh(true);
}
}

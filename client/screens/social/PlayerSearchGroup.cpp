/*
 * Runs a picker of players, in which a search fills the list and taps move ids in and out of
 * _selected. Both ways to open it set the limit, the disabled ids and the callback, then go
 * through Open, which chooses a tab and so starts the first Search. Each source of ids, be it the
 * server, the friends or the clan, ends in SetResult, and _version drops the answers that a newer
 * search has overtaken. Toggle changes _selected and ShowSelection brings the rows, the picked
 * faces and the confirm button in line with it. OnFirstFrame has to run before any of this, since
 * it sets _view and _picked.
 */
#include "social/PlayerSearchGroup.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerInfoWidget.h"
#include "social/PlayerSearchSelectedWidget.h"
#include "social/SocialSystem.h"
#include "social/TabbedPage.h"
#include "text/T.h"
#include "uikit/IconTabList.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(PlayerSearchGroup, UIBase,
                  FIELDS(_titleLabel, _tabs, _nameInput, _searchButton, _resultLabel, _headerLabel1, _headerLabel2,
                         _scrollView, _noData, _description, _selectedView, _confirm),
                  CALLS())

void PlayerSearchGroup::OnFirstFrame() {
    _view = &_scrollView->Initialize<std::string, PlayerInfoWidget>(
        [this](PlayerInfoWidget& row, const std::string& id) {
            using Contents = PlayerInfoWidget::Contents;
            // Set before row.Set, which reads it to decide what to ask for.
            row.Tells = _mode == Mode::KnownPeople ? Contents::Island : Contents::Tribe;
            row.Set(id);
            row.SetActions({}, {});
            // Both marks are worked out anew each time a row is filled, because they belong to the
            // id and not to the row.
            row.SetSelected(std::ranges::count(_selected, id) > 0);
            row.SetSuppressed(std::ranges::count(_disabled, id) > 0);
        },
        [this](PlayerInfoWidget& row) {
            row.ShowsProfile = false;
            row.Clicked.Add(*this, [this, &row] { Toggle(row.EntityId); });
        });
    _picked = &_selectedView->Initialize<std::string, PlayerSearchSelectedWidget>(
        [](PlayerSearchSelectedWidget& face, const std::string& id) { face.Set(id); },
        [this](PlayerSearchSelectedWidget& face) {
            // The id is copied because Toggle ends in ShowSelection, which sets the list of faces
            // anew and may give this face another id.
            face.Clicked.Add(*this, [this, &face] { Toggle(std::string(face.EntityId)); });
        });
    _tabs->OnChosen(*this, &PlayerSearchGroup::SelectTab);
    _nameInput->SetPlaceholder(T::_("이름 #주파수"));
    _nameInput->Submitted.Add(*this, &PlayerSearchGroup::Search);
    _searchButton->Clicked.Add(*this, &PlayerSearchGroup::Search);
    _confirm->Clicked.Add(*this, &PlayerSearchGroup::Confirm);
}

void PlayerSearchGroup::OpenForMultiple(int maxCount, bool party, std::vector<std::string> disabled,
                                        Callback callback) {
    _maxSelection = maxCount;
    _disabled = std::move(disabled);
    _callback = std::move(callback);
    Open(Mode::MultipleSelection, party ? T::_("파티 초대") : T::_("대화 상대선택"));
}

void PlayerSearchGroup::OpenForKnownPeople(Callback callback) {
    _maxSelection = 1;
    _disabled.clear();
    _callback = std::move(callback);
    Open(Mode::KnownPeople, T::_("아는 사람이 있는 섬"));
}

void PlayerSearchGroup::Open(Mode mode, std::string_view title) {
    _mode = mode;
    // Nothing picked in an earlier opening carries over; the rows filled below already read
    // _selected and _mode.
    _selected.clear();
    UIBase::Open();
    _titleLabel->SetText(title);
    _tabs->BeginLoad();
    _tabs->Add(Tab::Search, "icon_search_big", std::string(T::_("검색")));
    _tabs->Add(Tab::Friends, "friends_list", std::string(T::_("내 친구")));
    if (ClanSystem::HasClan())
        _tabs->Add(Tab::Clan, "menu_Clan", std::string(T::_("부족원")));
    _tabs->EndLoad();
    // Emptied before SelectTab, whose Search reads it; otherwise the text of the last opening
    // would narrow the first list.
    _nameInput->SetValue("");
    SelectTab(SocialSystem::Instance().Social.FriendEntities.empty() ? Tab::Search : Tab::Friends);
    ShowSelection();
}

void PlayerSearchGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        _scrollView->Reposition();
}

void PlayerSearchGroup::SelectTab(Tab tab) {
    _current = tab;
    _tabs->Select(tab);
    Search();
}

void PlayerSearchGroup::ShowHeads(bool isShown) {
    const bool isForTrip = _mode == Mode::KnownPeople;
    // These heads have to match what PlayerInfoWidget writes for the same mode: _connectLabel
    // holds the island's name or the last connection, _detailLabel the climate or the tribe.
    _headerLabel1->SetText(!isShown ? std::string_view() : isForTrip ? T::_("섬 이름") : T::_("마지막 접속 시간"));
    _headerLabel2->SetText(!isShown ? std::string_view() : isForTrip ? T::_("기후") : T::_("부족"));
}

void PlayerSearchGroup::Search() {
    // Raised even for searches that are answered at once, so that a slow answer for the tab just
    // left cannot replace the new list.
    const int version = ++_version;
    _view->SetList({});
    _scrollView->Reposition(true);
    _resultLabel->SetText("");
    ShowHeads(false);
    ShowSearching(*_noData);
    const std::string& typed = _nameInput->Value();
    // "Kim#0123" gives the name "Kim" and the freq "0123". Without a '#' find returns npos, and
    // substr(0, npos) takes the whole text as the name.
    const std::size_t mark = typed.find('#');
    const std::string name = typed.substr(0, mark);
    const std::string freq = mark == std::string::npos ? std::string() : typed.substr(mark + 1);

    if (_current == Tab::Search) {
        // This tab needs a name: "#0123" alone asks the server nothing and ends with an empty
        // result, whereas the other tabs can filter by freq alone.
        if (name.empty())
            return SetResult({});
        return PlayerInfoManager::SearchPlayerInfos(
            name, freq, [self = engine::Ref(this), version](const std::vector<FoundPlayerInfo>& found) {
                if (!self || self->_version != version)
                    return;
                std::vector<std::string> ids;
                // The player himself is left out, as he is among the clan's members too.
                for (const FoundPlayerInfo& player : found)
                    if (player.EntityId != Session::PlayerId)
                        ids.push_back(player.EntityId);
                self->SetResult(std::move(ids));
            });
    }

    if (_current == Tab::Clan)
        return SearchClan(name, freq);
    std::vector<std::string> ids;
    for (const auto& [id, type] : SocialSystem::Instance().Social.FriendEntities)
        ids.push_back(id);
    SearchAmong(std::move(ids), name, freq);
}

void PlayerSearchGroup::SearchClan(const std::string& name, const std::string& freq) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    // The current _version is captured, not raised: this is still the same search, and SearchAmong
    // goes on under that number.
    ClanSystem::GetClanInfo(
        player->Clan.ClanId,
        [self = engine::Ref(this), version = _version, name, freq](const ClanSystem::ClanPtr& clan) {
            if (!self || self->_version != version)
                return;
            std::vector<std::string> ids;
            // Without a clan or a member list the ids stay empty, and SetResult still ends the
            // search with its message.
            if (clan && clan->Members)
                for (const Logic::Clan::Member& member : *clan->Members)
                    if (member.EntityId != Session::PlayerId)
                        ids.push_back(member.EntityId);
            self->SearchAmong(std::move(ids), name, freq);
        },
        false, true);
}

void PlayerSearchGroup::SearchAmong(std::vector<std::string> known, const std::string& name, const std::string& freq) {
    // With nothing to filter by, the ids are shown without asking for infos.
    if (name.empty() && freq.empty())
        return SetResult(std::move(known));
    PlayerInfoManager::RequestPlayerInfos(
        known, [self = engine::Ref(this), version = _version, name, freq](const PlayerInfoManager::Infos& infos) {
            if (!self || self->_version != version)
                return;
            std::vector<std::string> ids;
            // Both parts have to match, and an empty part matches everybody. Freq is compared as
            // text padded to four digits, so "12" finds 12 (as "0012"), 123 (as "0123") and 3412.
            for (const auto& info : infos)
                if (info->Name.find(name) != std::string::npos &&
                    T::Format("{0:0000}", info->Freq).find(freq) != std::string::npos)
                    ids.push_back(info->EntityId);
            self->SetResult(std::move(ids));
        });
}

void PlayerSearchGroup::SetResult(std::vector<std::string> ids) {
    // The search display ends first, since _noData is given its own text further down.
    EndSearching(*_noData);
    _resultLabel->SetText(T::_(_current == Tab::Friends ? T::N_("친구 {0}")
                               : _current == Tab::Clan  ? T::N_("부족원 {0}")
                                                        : T::N_("검색 결과 {0}"),
                               ids.size()));
    ShowHeads(!ids.empty());
    _noData->SetText(!ids.empty()                  ? std::string_view()
                     : _current == Tab::Friends    ? T::_("친구가 없습니다.")
                     : _current == Tab::Clan       ? T::_("다른 부족원이 없습니다.")
                     : _nameInput->Value().empty() ? T::_("찾을 사람의 이름을 입력하세요.")
                                                   : T::_("찾는 사람이 없습니다."));
    // An empty list is set too, so the message in _noData stands alone.
    _view->SetList(std::move(ids));
    _scrollView->Reposition(true);
}

void PlayerSearchGroup::Toggle(const std::string& id) {
    if (std::ranges::count(_disabled, id) > 0)
        return;
    // Erasing tells whether he was picked and frees his place at once. With a limit of 3 and three
    // picked, tapping a fourth does nothing, while tapping one of the three leaves two, and
    // isPicked keeps him from being added again.
    const bool isPicked = std::erase(_selected, id) > 0;
    // Only one can be chosen here, so another tap replaces the choice; with the list emptied, the
    // limit of 1 never stands in the way.
    if (_mode == Mode::KnownPeople)
        _selected.clear();
    const bool isFull = _maxSelection > 0 && static_cast<int>(_selected.size()) >= _maxSelection;
    if (!isPicked && !isFull)
        _selected.push_back(id);
    ShowSelection();
}

void PlayerSearchGroup::ShowSelection() {
    // The rows are only marked anew, not filled again, so a tap sends no new requests.
    for (PlayerInfoWidget* row : _view->List())
        row->SetSelected(std::ranges::count(_selected, row->EntityId) > 0);
    const bool isForTrip = _mode == Mode::KnownPeople;
    // For a trip the choice shows in the marked row and in the sentence below, so the strip of
    // faces stays empty.
    _picked->SetList(isForTrip ? std::vector<std::string>() : _selected);
    _selectedView->Reposition(true);
    _confirm->SetText(isForTrip ? std::string(T::_("확인")) : T::_("{0} 초대", _selected.size()));
    _confirm->SetSuppressed(_selected.empty());
    if (!isForTrip)
        return _description->SetText(_selected.empty() && _maxSelection > 0
                                         ? T::_("<em>최대 {0}명</em> 초대 가능", _maxSelection)
                                         : std::string());
    // Read from the cache only: if his info is not there, the sentence is left out, though he can
    // still be confirmed.
    const Player::PlayerInfo& info =
        PlayerInfoManager::GetCachedPlayerInfoOrEmpty(_selected.empty() ? std::string() : _selected.front());
    _description->SetText(info.Valid ? T::_("<em>{0}</em> 님이 정착한 <em>{1}</em> 섬으로 이동합니다.", info.Name,
                                            info.ReturningRegionName())
                                     : std::string());
}

void PlayerSearchGroup::Confirm() {
    if (_selected.empty())
        return;
    Close();
    // The callback is taken out before it runs, so it is called once at most for each opening, and
    // one that it sets by opening the group again is not lost.
    if (const Callback callback = std::exchange(_callback, {}))
        callback(_selected);
}
}

/*
 * Lists tribes by id and lets each row fetch its own details, so the list appears before the
 * details are known. The ids come either from the surroundings, when the page opens or the keyword
 * is empty, or from a search by keyword. A counter shared by both ways makes answers to older
 * searches void. A row's button passes its tribe to the page, which asks to join or suggests an
 * alliance depending on whether the player has a tribe. The tribe where the player has applied has
 * a row of its own, refreshed with every update of the tribe system.
 */
#include "clans/ClanListPage.h"

#include <algorithm>

#include "clans/ClanGroup.h"
#include "clans/ClanInfoPopup.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TextureWidget.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(ClanListNode, SelectableWidget, FIELDS(_emblemTexture, _noEmblem, _nameLabel, _infoLabel, _button),
                  CALLS())
REFLECT_COMPONENT(ClanListPage, ClanMenuPage,
                  FIELDS(_searchInput, _searchButton, _clanList, _noDataLabel, _waitingClan), CALLS())

void ClanListNode::OnInit() {
    _button->Clicked.Add(*this, [this] {
        // Nothing happens until the details have come. The signal gets its own shared pointer,
        // because a listener may lead to Set, which clears Clan while the call is still running.
        if (Clan && !_button->Suppressed())
            ButtonClicked(ClanPtr(Clan));
    });
}

// Rows are reused, so everything of the former tribe is wiped before the new one is asked for. The
// id has to be stored first, since both answers are compared with it.
void ClanListNode::Set(const std::string& id, std::string_view buttonText) {
    _clanId = id;
    Clan = nullptr;
    _button->Object().SetActive(!buttonText.empty());
    _button->SetText(buttonText);
    _nameLabel->SetText("");
    _infoLabel->SetText("");
    EmblemTexture::Set(_emblemTexture, EmblemAtlas::NoEmblem, _noEmblem);
    ClanSystem::GetEmblem(id, [self = engine::Ref(this), id](const Point2& cell) {
        if (self && self->_clanId == id)  // else the row shows another one by now
            EmblemTexture::Set(self->_emblemTexture, cell, self->_noEmblem);
    });
    // The answer is matched by the tribe's own id, and a null tribe leaves the row blank with its
    // button dead.
    ClanSystem::GetClanInfo(
        id,
        [self = engine::Ref(this)](const ClanPtr& clan) {
            if (self && clan && clan->Id == self->_clanId)
                self->SetClan(clan);
        },
        false, false);
}

void ClanListNode::SetClan(const ClanPtr& clan) {
    Clan = clan;
    _nameLabel->SetText(clan->Name);
    _infoLabel->SetText(T::Format("[icon=icon_align_lv] {0}   [icon=icon_person_big] {1} / {2}   {3}", clan->Level,
                                  clan->MemberCount(), clan->Capacity, clan->Mainland));
}

void ClanListPage::OnCreate() {
    // The first function fills a row for an id, the second connects the signals of a row. The
    // handlers read node.Clan at the time of the tap, so they follow the row when it is filled
    // anew.
    _view = &_clanList->Initialize<std::string, ClanListNode>(
        [this](ClanListNode& node, const std::string& id) { node.Set(id, ButtonTextFor(id)); },
        [this](ClanListNode& node) {
            node.ButtonClicked.Add(*this, &ClanListPage::OnButtonClicked);
            node.Clicked.Add(*this, [&node] {
                if (node.Clan)
                    UI::ClanInfoPopup::Open(node.Clan, true);
            });
        });
    _waitingClan->ButtonClicked.Add(*this, [](const ClanPtr& clan) { ClanSystem::CancelWaitingClan(clan->Id); });
    _searchInput->SetPlaceholder(T::_("부족의 이름"));
    _searchInput->Submitted.Add(*this, &ClanListPage::Search);
    _searchButton->Clicked.Add(*this, &ClanListPage::Search);
}

void ClanListPage::OnEnable() {
    // Has to be known before ShowRecommended, which picks the text for an empty list by it.
    _isForAlliance = Parent()->RedirectedFromAllyPage();
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, &ClanListPage::UpdateWaitingClan);
    _searchInput->SetValue("");
    _searchInput->SetIsSelected(_isForAlliance);
    UpdateWaitingClan();
    ShowRecommended();
}

void ClanListPage::OnDisable() {
    // The system may be gone before the page, and then there is nothing to disconnect from.
    if (ClanSystem::HasInstance())
        ClanSystem::Instance().ClanInfoUpdated.Remove(*this);
}

void ClanListPage::UpdateWaitingClan() {
    const auto& waiting = ClanSystem::Instance().WaitingClan();
    _waitingClan->Object().SetActive(waiting != nullptr);
    if (waiting)
        _waitingClan->Set(waiting->Id, T::_("가입 취소"));
    // The waiting row has just been shown or hidden, so the list is placed again.
    _clanList->Reposition();
}

// Without a tribe the player can join, or sees that he is waiting for this one. With a tribe only
// its chief gets a text, and not for his own tribe. An empty result makes the row hide its button.
std::string ClanListPage::ButtonTextFor(const std::string& clanId) const {
    const auto& system = ClanSystem::Instance();
    if (!system.PlayerClan()) {
        const bool isWaiting = system.WaitingClan() && system.WaitingClan()->Id == clanId;
        return std::string(isWaiting ? T::_("가입 대기") : T::_("가입 하기"));
    }
    const bool canSuggest = ClanSystem::IsPlayerChief() && system.PlayerClan()->Id != clanId;
    return canSuggest ? std::string(T::_("동맹 맺기")) : std::string();
}

// Decides by the state at the time of the tap, not by the button's text, which dates from when the
// row was filled.
void ClanListPage::OnButtonClicked(const ClanPtr& clan) {
    const auto& system = ClanSystem::Instance();
    if (system.PlayerClan())
        Parent()->SuggestAlly(clan->Id);
    else if (system.WaitingClan() && system.WaitingClan()->Id == clan->Id)
        UIManager::SystemMsg(T::_("가입 대기 중입니다."), 3);
    else
        Parent()->JoinClan(clan);
}

// The owners of the estates around, then the tribes of those whom the player sees.
void ClanListPage::ShowRecommended() {
    constexpr std::size_t Most = 10;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const std::string ownId = player ? player->Clan.ClanId : std::string();
    std::vector<std::string> ids;
    // Drops empty ids, the player's own tribe and duplicates, and stops at ten. Estates giving A,
    // B, A and players giving B, C lead to A, B, C. As estates are added first, they win when
    // places run out.
    const auto add = [&](const std::string& id) {
        if (ids.size() < Most && !id.empty() && id != ownId && std::ranges::count(ids, id) == 0)
            ids.push_back(id);
    };
    for (const auto& estate : EstateSystem::Instance().GetEstates())
        if (estate->License().Type == Shared::Estate::OwnerType::ClanEstate)
            add(estate->License().OwnerId);
    if (PlayerManager::HasInstance())
        for (const PlayerBehavior* other : PlayerManager::Instance()->GetPlayers())
            if (other->HasClan())
                add(other->Clan.ClanId);
    // Makes a search that is still under way out of date, so its answer can't replace this list.
    ++_searches;
    SetResult(std::move(ids));
    // Must follow SetResult, which writes the general text for an empty list into the same label.
    if (_view->Count() == 0 && _isForAlliance)
        _noDataLabel->SetText(T::_("검색을 통해 다른 부족과 동맹을 맺을 수 있습니다"));
}

void ClanListPage::Search() {
    const std::string keyword = _searchInput->Value();
    if (keyword.empty())
        return ShowRecommended();
    _noDataLabel->SetText(T::_("검색 중"));
    // The old rows go at once, so they don't stand under the note about searching.
    _view->SetList({});
    ClanSystem::Instance().RequestClanInfo(
        keyword, [self = engine::Ref(this), search = ++_searches](const std::vector<ClanPtr>& clans) {
            // If one search was number 4 and the next is number 5, the answer to 4 is dropped even
            // when it arrives last.
            if (!self || self->_searches != search)
                return;
            std::vector<std::string> ids;
            for (const ClanPtr& clan : clans)
                if (clan && !clan->Id.empty())
                    ids.push_back(clan->Id);
            self->SetResult(std::move(ids));
        });
}

void ClanListPage::SetResult(std::vector<std::string> ids) {
    // The ids are looked at before they are moved into the view, for afterwards their content
    // can't be relied on.
    _noDataLabel->SetText(ids.empty() ? T::_("검색된 부족이 없습니다") : std::string_view());
    _view->SetList(std::move(ids));
    _clanList->ResetPosition();
}

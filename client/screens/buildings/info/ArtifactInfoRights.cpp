/*
 * Fills the rights block of a building's page: whom it is open to, how many things the local
 * player may still take out, and a button for admins of the estate. Set stores its input, draws at
 * once with what is known, and asks for the owner's clan or the friend type; an answer redraws the
 * block and raises Resized. RefreshHasPermissionList drives a redraw: first the names, then
 * ShowTakeOutCount, then UpdateLayout, which measures the finished texts. GetTakeOutCount picks
 * the one limit that applies to the player, for the label as well as for the tooltip.
 */
#include "buildings/info/ArtifactInfoRights.h"

#include <algorithm>
#include <cmath>

#include "clans/Clan.h"
#include "core/Session.h"
#include "core/VectorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "items/InventoryAccessExtension.h"
#include "login/OptionSystem.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"

REFLECT_COMPONENT(ArtifactInfoRights, engine::Component, FIELDS(_rightsLabel, _inventoryAccessLabel, _manageButton),
                  CALLS())

using ClanPtr = ClanSystem::ClanPtr;
using L10N::T;
using Shared::Estate::OwnerType;

namespace {
// Nothing is 0.
template <class Counts, class Key>
int CountOf(const Counts& counts, const Key& key) {
    // The whole table may be absent as well as the key. Both give 0, so a group without an entry
    // may take out nothing, rather than any number (-1).
    const int* count = counts ? counts->Find(key) : nullptr;
    return count ? *count : 0;
}
}

void ArtifactInfoRights::OnCreate() {
    _manageButton->Clicked.Add(*this, [this] { ManageButtonClicked(); });
    engine::ui::EventListener::Get(_inventoryAccessLabel->Object()).Clicked.Add(*this, [this](auto*) {
        ShowWhenItStartsAnew();
    });
}

void ArtifactInfoRights::ShowWhenItStartsAnew() const {
    constexpr float ShownFor = 10;
    constexpr double Hour = 3600;
    const double now = Connections::Frontend().GetPredictedServerTime();
    const auto& access = _access.InventoryAccess;
    // A count starts anew only under a positive limit, so none, 0 and -1 all stop here. A positive
    // one also proves that access is set, since GetTakeOutCount gives none without it; the
    // dereference behind the || relies on that.
    if (GetTakeOutCount().value_or(0) <= 0 || !access->TakenCountsValidUntil)
        return;
    double until = *access->TakenCountsValidUntil;
    const double period = OptionSystem::GetInventoryAccessRefreshPeriod() * Hour;
    // An end that has passed is moved on by whole periods below, which can't be done with a period
    // of 0.
    if (until < now && period < 1)
        return;
    // Moves the end to the first period boundary that is not before now. With until 1000, now 9000
    // and a period of 3600, ceil(8000 / 3600) is 3, so until becomes 11800 and the tooltip tells
    // of 2800 seconds.
    if (until < now)
        until += period * std::ceil((now - until) / period);
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    const std::string text =
        T::_("{0} 후에 초기화됩니다.", L10N::TimedeltaFormatter::FormatTimedelta(until - now, 2, "min"));
    popup->Set({}, text, 300);
    popup->Show(*_inventoryAccessLabel, {0, 5}, ShownFor);
}

void ArtifactInfoRights::Set(const Messages::ArtifactAccess& access, std::shared_ptr<EstateInfo> estate) {
    _access = access;
    _estate = std::move(estate);
    _ownerClan = nullptr;
    // Invalid means no friend, and GetTakeOutCount then takes the count for others. An empty
    // _friendType means that the answer is still awaited.
    _friendType = FriendType::Invalid;
    const bool isAdmin = EstateSystem::IsAdmin(_estate.get());
    _manageButton->Object().SetActive(isAdmin);
    // An answer is dropped if the widget is gone or a later Set has raised the number. Otherwise a
    // slow answer for the previous building could overwrite the clan or friend type of this one.
    const auto answer = [self = engine::Ref<ArtifactInfoRights>(this), sequence = ++_sequence](auto store) {
        if (!self || self->_sequence != sequence)
            return;
        store(*self);
        self->RefreshHasPermissionList();
        self->Resized();
    };
    const std::string& owner = _estate->License().OwnerId;
    auto& social = SocialSystem::Instance();
    if (_estate->License().Type != OwnerType::Player) {
        ClanSystem::GetClanInfo(owner, [answer](const ClanPtr& clan) {
            answer([&clan](ArtifactInfoRights& self) { self._ownerClan = clan; });
        });
    } else if (!isAdmin && social.IsFriend(owner)) {
        // Emptied before the request, so that an answer given within the call itself is not wiped.
        // Until it comes, the take-out label stays hidden.
        _friendType.reset();
        social.GetMyFriendType(owner, [answer](FriendType type) {
            answer([type](ArtifactInfoRights& self) { self._friendType = type; });
        });
    }
    RefreshHasPermissionList();
}

void ArtifactInfoRights::RefreshHasPermissionList() {
    std::vector<std::string> allowed;
    for (const auto& [type, name] :
         {std::pair(FriendType::BestFriend, T::_("친한 친구")), {FriendType::JustFriend, T::_("친구")}})
        if (const bool* isOpen = _access.Friends ? _access.Friends->Find(type) : nullptr; isOpen && *isOpen)
            allowed.emplace_back(name);
    // Roles wait for the clan, which knows their names; an id it has no role for appears as its
    // number.
    if (_access.ClanMembers && _ownerClan)
        for (const auto& [id, isOpen] : *_access.ClanMembers)
            if (isOpen) {
                const Messages::MemberRole* role = _ownerClan->GetRole(id);
                allowed.push_back(role ? MemberRoleExtension::GetName(*role) : std::to_string(id));
            }
    if (_access.Others)
        allowed.emplace_back(T::_("외부인"));
    _rightsLabel->SetText(allowed.empty() ? std::string(T::_("사유지 권한에 따름"))
                                          : T::_("<em>{0:l:{}|, }</em> 에게 공개", allowed));

    ShowTakeOutCount();
    UpdateLayout();
}

void ArtifactInfoRights::ShowTakeOutCount() {
    const auto count = GetTakeOutCount();
    _inventoryAccessLabel->Object().SetActive(count.has_value());
    if (!count)
        return;
    std::string text = *count == 0 ? "0" : std::string(T::_("<em>무제한</em>"));
    if (*count > 0) {
        const int taken = InventoryAccessExtension::GetTakenCount(*_access.InventoryAccess, Session::PlayerId,
                                                                  Connections::Frontend().GetPredictedServerTime());
        // Never below 0: a limit of 10 with 3 taken gives 7/10 with the 7 emphasised, with 12
        // taken a plain 0/10.
        const int left = std::max(0, *count - taken);
        text = T::Format(left >= 1 ? "<em>{0}</em>/{1}" : "{0}/{1}", left, *count);
    }
    // The question mark appears under a positive limit, the same condition under which a click can
    // open the tooltip.
    _inventoryAccessLabel->SetText(
        engine::Concat(T::_("꺼낼 수 있는 개수"), *count > 0 ? " [icon=icon_question_big]  " : "  ", text));
}

// Each part below the one before: the names may take several lines.
void ArtifactInfoRights::UpdateLayout() {
    constexpr int Heading = 32, Gap = 10;
    int height = Heading;
    // Places a part at the current depth and moves the depth on; a hidden part takes neither room
    // nor gap. Depth is a negative y, and pivot is the share of the part that lies above its
    // position. After the heading, a label 40 high sits at -32 and height becomes 82; a button 50
    // high with pivot 0.5 then sits at -107.
    const auto add = [&](engine::ui::Widget& part, int partHeight, float pivot) {
        if (!part.Object().OwnActive())
            return;
        part.Place().SetLocalPosition(Utils::Extensions::WithY(
            part.Place().LocalPosition(), -static_cast<float>(height) - static_cast<float>(partHeight) * pivot));
        height += partHeight + Gap;
    };
    const auto heightOf = [](engine::ui::Label& label) { return static_cast<int>(std::ceil(label.PrintedSize().y)); };
    auto& button = *_manageButton->Object().Get<engine::ui::Widget>();
    add(*_rightsLabel, heightOf(*_rightsLabel), 0);
    add(*_inventoryAccessLabel, heightOf(*_inventoryAccessLabel), 0);
    add(button, button.Height(), 0.5f);
    Object().Get<engine::ui::Widget>()->SetHeight(height);
}

std::optional<int> ArtifactInfoRights::GetTakeOutCount() const {
    const auto& access = _access.InventoryAccess;
    // Admins get no count, which hides the label for them.
    if (!access || EstateSystem::IsAdmin(_estate.get()))
        return {};
    if (_estate->License().Type == OwnerType::Player) {
        if (!_friendType)
            return {};
        return *_friendType == FriendType::Invalid ? access->Others : CountOf(access->Friends, *_friendType);
    }
    if (!ClanSystem::IsMyClan(_estate->License().OwnerId))
        return access->Others;
    return CountOf(access->ClanMembers, PlayerBehavior::LocalPlayer->Clan.RoleId);
}

/*
 * Lists the groups of people to whom a building can be open, a row each with a toggle and, where
 * the building has rations, how much they may take out. `Set` fills the rows from the given
 * rights, and on land that is not a single player's once more when the clan's roles arrive. Edits
 * stay in the rows, beside the values they began with. `GetChangedAccess` merges them into a copy
 * of the rights, and sending it is up to the caller.
 */
#include "buildings/info/ArtifactInfoManageRights.h"

#include "clans/Clan.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "estates/AccessRightsManageGroup.h"
#include "estates/EstateInfo.h"
#include "items/InventoryAccessExtension.h"
#include "login/OptionSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/BinaryToggleSlider.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(ArtifactInfoManageRightsNode, engine::Component, FIELDS(_textLabel, _toggleButton), CALLS())
REFLECT_COMPONENT(ArtifactInfoManageRights, engine::Component,
                  FIELDS(_titleLabel, _helpButton, _moveToManageUIButton, _scrollView, _nodeBase), CALLS())

using ClanPtr = ClanSystem::ClanPtr;
using L10N::T;
using Shared::Estate::OwnerType;
using Shared::Player::FriendType;

namespace {
// How many things a group may take out: nothing is 0, and without any list there is no limit.
template <class Counts, class Key>
int RationOf(const Counts& counts, const Key& key) {
    constexpr int Unlimited = -1;
    return counts ? counts->Get(key) : Unlimited;
}

// The order matters: a closed group shows neither its limit nor its ration, and a negative count
// stands for no limit, so it is sorted out before the numbers.
std::string StatusOf(bool isOpen, int count) {
    constexpr double Hour = 3600;
    if (!isOpen)
        return std::string(T::_("사유지 권한에 따름"));
    if (count < 0)
        return engine::Concat("<em>", T::_("무제한"), "</em>");
    if (count == 0)
        return std::string(T::_("꺼내기 불가"));
    // From hours to seconds: 24 become 86400.
    const double period = OptionSystem::GetInventoryAccessRefreshPeriod() * Hour;
    return T::_("{0} 마다 <em>{1}개</em> 꺼내기 가능", L10N::TimedeltaFormatter::FormatTimedelta(period, 1, "hour"),
                count);
}
}

void ArtifactInfoManageRightsNode::OnCreate() {
    _toggleButton->ValueChanged.Add(*this, [this](bool isOpen) {
        _value = isOpen;  // the knob is still on its way
        TextUpdate();
        // Opening a group leads straight on to its ration; closing it does not.
        if (isOpen && _takeOutCount)
            InventoryAccessEditClicked(*this);
    });
    // Raised for closed rows and rows without a ration too; the list that owns them sorts those
    // out.
    engine::ui::EventListener::Get(Object()).Clicked.Add(*this, [this](auto*) { InventoryAccessEditClicked(*this); });
}

void ArtifactInfoManageRightsNode::Set(std::string_view name, bool isOpen, std::optional<int> takeOutCount) {
    constexpr int Height = 60, HeightWithStatus = 84;
    _text = name;
    _value = _originValue = isOpen;
    // No count means that the building has no rations at all, unlike -1, which is a ration without
    // limit. Such a row stays lower, as it has no second line.
    _takeOutCount = _originTakeOutCount = takeOutCount;
    _toggleButton->Set(isOpen ? 1 : 0, false, false);
    Object().Get<engine::ui::Widget>()->SetHeight(takeOutCount ? HeightWithStatus : Height);
    TextUpdate();
}

void ArtifactInfoManageRightsNode::ChangeInventoryAccessCount(int count) {
    // Only the current count changes. The original one stays, to tell that the row was edited.
    _takeOutCount = count;
    TextUpdate();
}

void ArtifactInfoManageRightsNode::TextUpdate() {
    // Reads the current value and count, so whoever changes one of them has to call this
    // afterwards.
    _textLabel->SetText(_takeOutCount
                            ? engine::Concat(_text, " [FFFFFF4C][icon=img_market_arrowright][-]\n[size=18][BBBBBB]",
                                             StatusOf(Value(), *_takeOutCount), "[-][/size]")
                            : _text);
}

void ArtifactInfoManageRights::OnCreate() {
    using engine::ui::EventListener;
    _nodes.SetBaseObject(&_nodeBase->Object());
    _nodes.Init([this](ArtifactInfoManageRightsNode& node) {
        node.InventoryAccessEditClicked.Add(*this, [this](ArtifactInfoManageRightsNode& clicked) {
            // Listeners rely on this check: `ArtifactInfoGroup` reads the count without testing
            // it.
            if (clicked.InventoryAccessCount() && clicked.Value())
                InventoryAccessEdited(clicked);
        });
    });
    EventListener::Get(_titleLabel->Object()).Clicked.Add(*this, [this](auto*) { Closed(); });
    EventListener::Get(*_helpButton).Clicked.Add(*this, [this](auto*) { ShowHelp(); });
    _moveToManageUIButton->Clicked.Add(*this, [this] {
        // Needs the estate, so `Set` must have been called before.
        if (auto* rights = UIManager::FindScript<AccessRightsManageGroup>())
            rights->Open(_estate->License().Type, {}, {}, 0);
    });
}

void ArtifactInfoManageRights::ShowHelp() {
    constexpr float ShownFor = 20;
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    const std::string text(
        T::_("공개 대상에 포함되지 않은 사람은 <em>사유지 권한 설정에서 지정한 권한</em>을 적용받게 됩니다."));
    popup->Set({}, text, 300);
    popup->Show(*_titleLabel, {0, 5}, ShownFor);
}

void ArtifactInfoManageRights::Set(const Messages::ArtifactAccess& access, std::shared_ptr<EstateInfo> estate) {
    _access = access;
    _estate = std::move(estate);
    // Shows at once what is known without the clan. On a clan's land that is only the row for
    // outsiders.
    UpdateRightsNodes(nullptr);
    if (_estate->License().Type == OwnerType::Player)
        return;
    ClanSystem::GetClanInfo(_estate->License().OwnerId, [self = engine::Ref<ArtifactInfoManageRights>(this),
                                                         estate = _estate](const ClanPtr& clan) {
        // By now the widget may be gone or may show another estate, whose rows must not get the
        // roles of this clan.
        if (self && clan && self->_estate == estate)
            self->UpdateRightsNodes(clan);
    });
}

void ArtifactInfoManageRights::UpdateRightsNodes(const ClanPtr& ownerClan) {
    // Cleared and filled together with the rows: `GetChangedAccess` finds the group of row `i` at
    // `_groups[i]`, so both need the same order.
    _groups.clear();
    _scrollView->Widgets.clear();
    _nodes.BeginLoad();
    const auto add = [this](Group group, std::string_view name, bool isOpen, int takeOutCount) {
        _groups.push_back(group);
        ArtifactInfoManageRightsNode* node = _nodes.GetNext();
        node->Set(name, isOpen, _access.InventoryAccess ? std::optional(takeOutCount) : std::nullopt);
        _scrollView->Widgets.emplace_back(node->Object().Get<engine::ui::Widget>());
    };
    // Without rations these are mere defaults, which `add` drops again by giving the row no count.
    const Messages::InventoryAccess counts = _access.InventoryAccess.value_or(Messages::InventoryAccess());
    // A missing list of friends or members counts as closed for everyone in it.
    if (_estate->License().Type == OwnerType::Player)
        for (const auto& [type, name] :
             {std::pair(FriendType::BestFriend, T::_("친한 친구")), {FriendType::JustFriend, T::_("친구")}})
            add(type, name, _access.Friends && _access.Friends->Get(type), RationOf(counts.Friends, type));
    if (ownerClan)
        for (const Messages::MemberRole& role : ownerClan->RoleInfos())
            if (!MemberRoleExtension::IsSuperuser(role))
                add(role.Id, MemberRoleExtension::GetName(role),
                    _access.ClanMembers && _access.ClanMembers->Get(role.Id), RationOf(counts.ClanMembers, role.Id));
    add(Others(), T::_("외부인"), _access.Others, counts.Others);
    _nodes.EndLoad();
    _scrollView->ResetPosition();
}

std::optional<Messages::ArtifactAccess> ArtifactInfoManageRights::GetChangedAccess() const {
    namespace Counts = InventoryAccessExtension;
    // Begins as a copy, so that groups without a row or without an edit keep what they had.
    Messages::ArtifactAccess access = _access;
    bool isChanged = false;
    for (int i = 0; i < _nodes.Count(); ++i) {
        const ArtifactInfoManageRightsNode& node = *_nodes[i];
        if (!node.IsChanged())
            continue;
        isChanged = true;
        const Group& group = _groups[static_cast<std::size_t>(i)];
        auto& rations = access.InventoryAccess;
        // The 0 is never stored: when there are rations, `UpdateRightsNodes` has given each row a
        // count, and without them the count is not used.
        const int count = node.InventoryAccessCount().value_or(0);
        if (const auto* type = std::get_if<FriendType>(&group)) {
            // The list is made only when an edit needs it. If there was none and best friends are
            // let in, it then holds just that entry.
            if (!access.Friends)
                access.Friends.emplace();
            (*access.Friends)[*type] = node.Value();
            if (rations)
                rations = Counts::SetFriendAccessCount(*rations, *type, count);
        } else if (const int* role = std::get_if<int>(&group)) {
            if (!access.ClanMembers)
                access.ClanMembers.emplace();
            (*access.ClanMembers)[*role] = node.Value();
            if (rations)
                rations = Counts::SetClanRoleAccessCount(*rations, *role, count);
        } else {
            // What is neither a type of friend nor a role is the row for outsiders, which has a
            // single value instead of a list.
            access.Others = node.Value();
            if (rations)
                rations = Counts::SetOtherAccessCount(*rations, count);
        }
    }
    // Nothing is returned if no row was edited, which spares the caller a request.
    return isChanged ? std::optional(access) : std::nullopt;
}

/*
 * Lets the player choose between two degrees of friendship for one friend, with the rights that
 * each gives on his private estate. FillData selects the present degree and fills the rows twice,
 * at once without licences and again when they arrive. Clicking a row changes only _friendType;
 * the confirm button sends it. The button of a row leaves for the rights window instead, without
 * sending the choice.
 */
#include "estates/AccessRightsSettingPopup.h"

#include "engine/objects/ReflectComponent.h"
#include "estates/AccessRights.h"
#include "estates/AccessRightsManageGroup.h"
#include "estates/EstateSystem.h"
#include "social/FriendTypeWidget.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::Estate::OwnerType;

REFLECT_COMPONENT(AccessRightsSettingPopup, TooltipBase, FIELDS(_bestFriend, _justFriend, _confirmButton), CALLS())

void AccessRightsSettingPopup::OnAwake() {
    for (const FriendType type : {FriendType::BestFriend, FriendType::JustFriend})
        RowOf(type).Clicked.Add(*this, [this, type] { SelectFriendType(type); });
    _confirmButton->Clicked.Add(*this, [this] {
        // The members are read at the click, so the handler, added once, serves whichever friend
        // was set last.
        SocialSystem::Instance().ChangeFriendType(_friendEntityId, _friendType);
        Hide();
    });
}

UI::FriendTypeWidget& AccessRightsSettingPopup::RowOf(FriendType friendType) const {
    // Types other than BestFriend share the second row.
    return friendType == FriendType::BestFriend ? *_bestFriend : *_justFriend;
}

void AccessRightsSettingPopup::FillData() {
    const FriendType type = SocialSystem::Instance().GetFriendly(_friendEntityId);
    // Gives the rows their titles and buttons before the reply; until then both say that there are
    // no rights.
    ShowTypes({});
    // Somebody who is neither kind of friend starts at JustFriend, which confirming would then
    // send.
    SelectFriendType(type == FriendType::BestFriend ? type : FriendType::JustFriend);
    EstateSystem::GetEstateLicenses([self = engine::Ref(this)](const Messages::EstateLicenses& licenses) {
        if (self)
            self->ShowTypes(licenses);
    });
}

void AccessRightsSettingPopup::ShowTypes(const Messages::EstateLicenses& licenses) {
    for (const auto& [type, title] :
         {std::pair(FriendType::BestFriend, T::_("친한 친구")), std::pair(FriendType::JustFriend, T::_("친구"))})
        RowOf(type).Set(title, MakeDescription(licenses, type), [this, type = type] { OpenManager(type); });
}

std::string AccessRightsSettingPopup::MakeDescription(const Messages::EstateLicenses& licenses, FriendType friendType) {
    std::string names;
    // Only the private estate counts here. If the licence, its rights or the entry for this type
    // is missing, the list stays empty and the fallback text is returned.
    const auto& license = licenses.Private;
    if (license && license->AccessRights && license->AccessRights->ForFriends)
        if (const auto* rights = license->AccessRights->ForFriends->Find(friendType))
            for (const auto right : Logic::Estate::RightsList)
                if (Logic::Estate::Has(*rights, right))
                    names += (names.empty() ? "" : ", ") + Logic::Estate::Util::GetName(OwnerType::Player, right);
    return names.empty() ? std::string(T::_("사용 권한 없음")) : names;
}

void AccessRightsSettingPopup::SelectFriendType(FriendType friendType) {
    _friendType = friendType;
    for (const FriendType type : {FriendType::BestFriend, FriendType::JustFriend})
        RowOf(type).SetSelected(type == friendType);
}

void AccessRightsSettingPopup::OpenManager(FriendType friendType) {
    constexpr float MessageTime = 3;
    Hide();
    // The manager opens only after its own request for the licence; without a private one the
    // callback tells the player to declare an estate first.
    if (auto* manager = UIManager::FindScript<AccessRightsManageGroup>())
        manager->Open(friendType, [] {
            UIManager::SystemMsg("NoPrivateEstate", T::_("사유지를 선언한 후에 설정할 수 있습니다."), MessageTime);
        });
}

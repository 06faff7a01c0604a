/*
 * Declares the tooltip that sets the type of a friend; Set only stores the id, which FillData and
 * the confirm button read later.
 */
#pragma once

#include <array>
#include <string>

#include "messages/buildings/Estate.h"
#include "shared/Player.h"
#include "ui/TooltipBase.h"

class SelectableButton;
namespace UI {
class FriendTypeWidget;
}

// Says how close a friend is, and what that allows him on the player's land.
//
//   auto* popup = UIManager::Popup()->Tooltip<AccessRightsSettingPopup>();
//   popup->Set(friendId);
//   popup->Show();
class AccessRightsSettingPopup : public TooltipBase {
public:
    using FriendType = Shared::Player::FriendType;

    void Set(const std::string& friendEntityId) { _friendEntityId = friendEntityId; }
    bool DragLock() const override { return true; }

    // Needs nothing but its arguments, so the text can be made without a popup. It lists the
    // rights on the private estate, or says that there are none.
    static std::string MakeDescription(const Messages::EstateLicenses& licenses, FriendType friendType);

    REFLECTED_COMPONENT(AccessRightsSettingPopup)

protected:
    void OnAwake() override;
    void FillData() override;

private:
    void ShowTypes(const Messages::EstateLicenses& licenses);
    void SelectFriendType(FriendType friendType);
    void OpenManager(FriendType friendType);
    UI::FriendTypeWidget& RowOf(FriendType friendType) const;

    engine::Ref<UI::FriendTypeWidget> _bestFriend;
    engine::Ref<UI::FriendTypeWidget> _justFriend;
    engine::Ref<SelectableButton> _confirmButton;

    std::string _friendEntityId;
    // The row picked so far; it is not sent before the confirm button is clicked.
    FriendType _friendType = FriendType::JustFriend;
};

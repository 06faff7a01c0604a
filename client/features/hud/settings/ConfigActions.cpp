// What the buttons of the settings do: the part of ConfigSystem that talks to the player's account.

#include <algorithm>

#include "engine/ui/Widget.h"
#include "hud/ConfigSystem.h"
#include "login/ZimAPI.h"
#include "messages/world/Coupon.h"
#include "messages/world/Session.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "social/screens/SendReportPopup.h"
#include "start/GameManager.h"
#include "text/T.h"
#include "text/UIFontSetting.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/CreditGroup.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/popups/StringSelector.h"
#include "uikit/popups/TextInputPopup.h"

using L10N::T;

namespace {

// Runs onYes only after a yes. Without a message box the question is not shown and nothing
// happens.
void Ask(std::string_view question, std::function<void()> onYes) {
    if (auto* box = UIManager::MessageBox())
        box->Show(question, [onYes = std::move(onYes)](bool isSure) {
            if (isSure)
                onYes();
        });
}

void MoveToTitle() {
    GameManager::Instance()->MoveToTitle();
}

// The way to the title waits for the answer; a failed logout leaves the player where they are,
// with a message.
void Logout() {
    ZimAPI::Login().Logout([](bool isDone) {
        if (isDone)
            MoveToTitle();
        else
            UIManager::MessageBox()->Show(T::_("로그아웃에 실패했습니다."), [] {});
    });
}

// Serves as the callback of the popup in EnterCoupon, so empty input ends here without a request.
// An OK brings only a message that sends the player to the mailbox.
void SendCoupon(const std::string& coupon) {
    if (coupon.empty())
        return;
    Connections::Frontend()
        .Send(Messages::AcceptZORCoupon{coupon, ZimAPI::Login().Token})
        .On<Messages::OK>([](const Messages::OK&) {
            UIManager::SystemMsg(T::_("선물이 지급되었습니다. 우편함을 확인해주세요."), 4);
        });
}

void EnterCoupon() {
    if (auto* popup = UIManager::Popup()->Tooltip<TextInputPopup>())
        popup->Show(SendCoupon, std::string(T::_("쿠폰번호를 입력해주세요.")));
}

// The title comes only after an OK; any other answer goes to Rest and tells the player that the
// request failed.
void DeleteAccount() {
    Ask(T::_("탈퇴하시겠습니까?\n탈퇴하시면 <alert>모든 게임 데이터</alert>가 삭제됩니다.\n(계정 내 모든 캐릭터, "
             "캐시샵 구매 내역 등)\n\n탈퇴 후 7일 안에 재접속하시면 복구할 수 있습니다."),
        [] {
            Connections::Frontend()
                .Send(Messages::DeregisterUser{})
                .On<Messages::OK>([](const Messages::OK&) { MoveToTitle(); })
                .Rest([](const R7Network::Packet&) {
                    UIManager::MessageBox()->Show(T::_("요청을 처리하지 못했습니다."), [] {});
                });
        });
}

void ChooseFont() {
    constexpr float LongestTime = 60;
    UIFontSetting& setting = UIFontSetting::Instance();
    const std::vector<std::string> fonts = setting.AvailableFontList();
    auto* selector = UIManager::Popup()->Tooltip<StringSelector>();
    if (!selector || fonts.empty())
        return;
    // The callback keeps its own copy of the list, since the choice is made after this function
    // has returned and the index refers to exactly this list.
    selector->Set(
        fonts, [fonts](int index) { UIFontSetting::Instance().SetCustomFont(fonts[static_cast<std::size_t>(index)]); },
        true);
    selector->SetDragLock(false);
    selector->Direction = TooltipBase::TooltipDirection::Horizontal;
    selector->Sign = 1;
    selector->Show(LongestTime);
    // Turns a font name into its row. A name that is not in the list gives the size of the list,
    // one past the last row.
    const auto place = [&](std::string_view font) {
        return static_cast<int>(std::ranges::find(fonts, font) - fonts.begin());
    };
    // Yellow marks the first of FontNames and bold the main font; both may fall on the same row.
    selector->SetItemColor(place(setting.FontNames().front()), PresetColor::UIYellow);
    selector->SetItemBold(place(setting.MainFont()), true);
}
}

void ConfigSystem::ButtonClick(std::string_view key) {
    // The table holds plain function pointers, so the lambdas in it must not capture. A key
    // without an entry does nothing.
    static constexpr std::pair<std::string_view, void (*)()> Actions[] = {
        {"select_character", MoveToTitle},
        {"logout", [] { Ask(T::_("정말로 로그아웃하시겠습니까?"), Logout); }},
        {"font", ChooseFont},
        {"coupon", EnterCoupon},
        {"credit", [] { UIManager::Open<CreditGroup>(); }},
        {"server_status", &SendReportPopup::OpenForServerStatus},
        {"leave", DeleteAccount},
    };
    for (const auto& [name, action] : Actions)
        if (name == key)
            action();
}

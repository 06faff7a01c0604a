/*
 * Runs the action behind a settings button. ButtonClick looks the key up in a table and calls the
 * function stored there, then reports a placement to the advertising kit if the entry names one.
 * Actions with lasting consequences first go through Ask, and their further steps run in
 * callbacks, long after ButtonClick may have returned. Logging out and deleting the account both
 * end at the title screen, but only once the login service confirms.
 */
#include "settings/ConfigActions.h"

#include <algorithm>

#include "accountkit/ZimAPI.h"
#include "accountkit/ZimSNSConnector.h"
#include "core/AdvertisingKit.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/text/Concat.h"
#include "engine/ui/Widget.h"
#include "items/PaidCurrencyInfoPopup.h"
#include "map/MapPositionParser.h"
#include "messages/world/Coupon.h"
#include "messages/world/Session.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "progression/StatisticsSystem.h"
#include "social/SendReportPopup.h"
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
#include "world/TerrainA6.h"

using engine::Concat;
using L10N::T;

namespace {

// The callback owns onYes, because the answer can come after this function has returned. A refusal
// runs nothing, and without a message box the question is dropped along with its action.
void Ask(std::string_view question, std::function<void()> onYes) {
    if (auto* box = UIManager::MessageBox())
        box->Show(question, [onYes = std::move(onYes)](bool isSure) {
            if (isSure)
                onYes();
        });
}

// Who has no account of his own can't come back to it.
bool IsGuest() {
    return QPAccount::Instance().GetLoginType() == QPLoginType::QPLoginTypeGuest;
}

void MoveToTitle() {
    Session::MoveToTitle();
}

// The player stays in the game until the login service reports success; a failure only shows a
// message.
void Logout() {
    ZimAPI::Login().Logout([](bool isDone) {
        if (isDone)
            MoveToTitle();
        else
            UIManager::MessageBox()->Show(T::_("로그아웃에 실패했습니다."), [] {});
    });
}

// Guests get a longer warning, that without a linked account they cannot log in again.
void AskForLogout() {
    Ask(IsGuest() ? T::_("계정 연동을 하지 않은 상태로 로그아웃하면,\n다시 로그인할 수 없습니다.\n\n정말로 "
                         "로그아웃하시겠습니까?")
                  : T::_("정말로 로그아웃하시겠습니까?"),
        Logout);
}

// Only guests get to the linking menu. ConfigGroup listens to the same connector's Linked signal
// and lays out its page again once linking is done.
void ConnectSnsAccount() {
    if (IsGuest())
        ZimAPI::SnsConnector().ShowAccountMenu();
    else
        UIManager::MessageBox()->Show(T::_("이미 연동된 계정입니다."), [] {});
}

void SendCoupon(const std::string& coupon) {
    if (coupon.empty())
        return;
    // The login token travels with the code. The notice that sends the player to the mailbox
    // appears only on an OK from the server.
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

void TellRefusal() {
    UIManager::MessageBox()->Show(T::_("요청을 처리하지 못했습니다."), [] {});
}

// Deletion takes two confirmed steps after the player agrees: the server deregisters the user, and
// only its OK lets the login service leave the account. Any other reply, or a failed leave, shows
// the refusal message. The question differs because guests cannot recover their account, while
// others have 7 days to return.
void DeleteAccount() {
    Ask(IsGuest() ? T::_("탈퇴하시겠습니까?\n탈퇴하시면 <alert>모든 게임 데이터</alert>가 삭제됩니다.\n(계정 내 모든 "
                         "캐릭터, 캐시샵 구매 내역 등)\n게스트 계정은 복구가 불가능합니다.")
                  : T::_("탈퇴하시겠습니까?\n탈퇴하시면 <alert>모든 게임 데이터</alert>가 삭제됩니다.\n(계정 내 모든 "
                         "캐릭터, 캐시샵 구매 내역 등)\n\n탈퇴 후 7일 안에 재접속하시면 복구할 수 있습니다."),
        [] {
            Connections::Frontend()
                .Send(Messages::DeregisterUser{})
                .On<Messages::OK>([](const Messages::OK&) {
                    ZimAPI::Login().Leave([](bool isDone) {
                        if (isDone)
                            MoveToTitle();
                        else
                            TellRefusal();
                    });
                })
                .Rest([](const R7Network::Packet&) { TellRefusal(); });
        });
}

// The publisher's support page, with what helps to answer.
void ShowSupportPage() {
    using Kind = engine::Platform::Kind;
    const Kind device = engine::Platform::Current().Is;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    QPCSInfo info;
    // Desktop sends no market entry; of the other platforms, whatever is not iOS is reported as
    // Google Play.
    if (device != Kind::Desktop)
        info["Market"] = device == Kind::Ios ? "AppleAppStore" : "GooglePlayStore";
    // Without a local player the name is empty and the frequency 0, so the page can still be
    // opened.
    info["PlayerName"] = player ? player->PlayerName : std::string();
    info["PlayerFrequency"] = Concat(player ? player->Freq : 0);
    info["EntityId"] = Session::PlayerId;
    info["PlayerLevel"] = Concat(StatisticsSystem::Instance().Level());
    info["Version"] = CurrentBundleVersion::GetClientVersion();
    info["Cluster"] = Session::ClusterKey;
    // The island entries need a position on a tile, so they are left out otherwise. In both texts
    // the last dot separates x from y: tile 12, 34 is written as 12.34, which is not a decimal
    // number.
    if (player && player->CurrentTileObject()) {
        const auto& island = Session::Region;
        const engine::Vec2 tile = TerrainA6::WorldPositionToTilePosition(player->CurrentPosition());
        const Point2 place =
            MapPositionParser::Round(MapPositionParser::PositionToHumaneTile(player->CurrentPosition()));
        info["IslandInfoForUser"] = Concat("Island Name - ", island.Name, " / ", tile.x, '.', tile.y);
        info["IslandInfoForDev"] = Concat("Island ID - ", island.Id, " / ", place.x, '.', place.y);
    }
    info["Errors"] = Session::GetLastErrors();
    QPAccount::Instance().ShowPlate(device == Kind::Ios ? 0 : 1, &info);
}

void ShowPaidMoney() {
    if (UIManager::Popup())
        UIManager::Popup()->Tooltip<PaidCurrencyInfoPopup>()->DefaultSetting().Show(engine::Vec2(0));
}

void OpenPage(std::string_view title, std::string_view page) {
    // Nothing is put between the two parts, so the page has to bring its own leading slash, as
    // "/community" does.
    UIUtility::OpenUrl(title, Concat(Session::GatewayUrl, page));
}

void ChooseFont() {
    constexpr float LongestTime = 60;
    UIFontSetting& setting = UIFontSetting::Instance();
    const std::vector<std::string> fonts = setting.AvailableFontList();
    auto* selector = UIManager::Popup()->Tooltip<StringSelector>();
    if (!selector || fonts.empty())
        return;
    // The callback keeps its own copy of the list, since a choice is made after this function has
    // ended. The index it receives then refers to the same order that the selector was given.
    selector->Set(
        fonts, [fonts](int index) { UIFontSetting::Instance().SetCustomFont(fonts[static_cast<std::size_t>(index)]); },
        true);
    selector->SetDragLock(false);
    selector->Direction = TooltipBase::TooltipDirection::Horizontal;
    selector->Sign = 1;
    selector->Show(LongestTime);
    // Turns a font name into its position in the selector: in a list of A, B and C, font B gives
    // 1.
    const auto place = [&](std::string_view font) {
        return static_cast<int>(std::ranges::find(fonts, font) - fonts.begin());
    };
    // Two fonts are marked separately: the first of the setting's font names is scrolled to and
    // coloured, the main font is bold. They can be the same entry.
    const int current = place(setting.FontNames().front());
    selector->AlignItem(current);
    selector->SetItemColor(current, PresetColor::UIYellow);
    selector->SetItemBold(place(setting.MainFont()), true);
}
}

void ConfigActions::ButtonClick(std::string_view key) {
    struct Action {
        std::string_view Name;
        void (*Do)();
        std::string_view Placement;  // what the advertising kit hears of it
    };
    // Entries hold plain function pointers, so a lambda put here must not capture anything. An
    // empty placement means that nothing is reported, as for "logout".
    static constexpr Action Actions[] = {
        {"select_character", MoveToTitle, {}},
        {"logout", AskForLogout, {}},
        {"font", ChooseFont, {}},
        {"show_baseplate", ShowSupportPage, "ShowPlate"},
        {"coupon", EnterCoupon, "EnterCoupon"},
        {"credit", [] { UIManager::Open<CreditGroup>(); }, {}},
        {"change_account", ConnectSnsAccount, {}},
        {"leave", DeleteAccount, "RequestWithdrawal"},
        {"server_status", SendReportPopup::OpenForServerStatus, "ReportServer"},
        {"official_community", [] { OpenPage(T::_("공식 커뮤니티"), "/community"); }, {}},
        {"official_archive", [] { OpenPage(T::_("셀보라 아카이브"), "/archive"); }, {}},
        {"balance_info", ShowPaidMoney, {}},
    };
    for (const Action& action : Actions)
        if (action.Name == key) {
            // Do returns as soon as its dialog or request has started, so the placement tells that
            // the button was pressed, not that the action was completed. "coupon" reports even
            // when no code is entered.
            action.Do();
            if (!action.Placement.empty())
                AdvertisingKit::CreatePlacement(action.Placement);
        }
}

/*
 * Turns a server message into a mail and answers what the mail window asks of it: texts, time
 * left, taker and tab. Set serves both the constructor and later changes of the same mail, so it
 * overwrites what the message carries and leaves IsNew alone. Two of the answers outlive the call:
 * the expiry text is worked out again as time passes, and the taker's name may come later through
 * a callback.
 */
#include "mail/Mail.h"

#include <cmath>

#include "core/Times.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "messages/social/Mail.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/PlayerText.h"

using engine::Concat;
using L10N::T;
using L10N::TimedeltaFormatter;
using Shared::Mailing::MailType;

namespace MailData {

REFLECT_ENUM(CategoryType, User, All, Shop, System)

void Mail::Set(const Messages::Mail& message, bool isUserMail) {
    IsUserMail = isUserMail;
    Id = message.Id;
    SentAt = message.SentAt;
    Text = message.Text;
    MailType = message.MailType;
    IsRead = message.Read;
    ExpiresAt = message.ExpiresAt;
    Highlighted = message.Highlighted;
    // A change of the mail may come without the items.
    std::vector<Gift> items;
    for (const Messages::Item& item : message.AttachedItems)
        items.emplace_back(item);
    if (items.empty())
        for (const Gift& gift : Gifts)
            if (gift.Item())
                items.push_back(gift);
    // Vouchers and money are not carried over as items are: what this message lacks is gone from
    // the mail.
    Gifts = std::move(items);
    for (const Messages::VoucherInfo& voucher : message.AttachedVouchers)
        Gifts.emplace_back(voucher);
    for (const auto& [currency, amount] : message.Money)
        Gifts.emplace_back(Money(amount, currency));
    AcceptedEntityId = message.AcceptedEntityId.value_or("");
    Accepted = message.Accepted;
    IsValid = true;
}

void Mail::GetText(std::string& titleText, std::string& mainText) const {
    mainText.clear();
    const std::string text = IsUserMail || MailType == MailType::Invitation ? PlayerText(Text) : Text;
    if (MailType == MailType::Invitation) {
        titleText = T::_("부족: 새로운 부족 가입 요청이 도착했습니다");
        mainText = text;
    } else if (MailType == MailType::MarketUnregistered) {
        titleText = T::_("장터에 등록한 아이템이 돌아왔습니다");
        mainText = text;
    } else {
        // Without a line break find gives npos, so the title takes the whole text and the body
        // stays empty.
        const std::size_t end = text.find('\n');
        titleText = text.substr(0, end);
        if (end != std::string::npos)
            mainText = text.substr(end + 1);
    }
    if (Highlighted)
        titleText = Concat("[icon=icon_stt_alert] ", titleText);
}

SyncString Mail::GetExpiresText() const {
    const auto withClock = [](std::string_view text) { return Concat("[icon=sign_clock] ", text); };
    if (!ExpiresAt)
        return withClock(T::_("영구"));
    // The delegate copies the expiry time instead of holding the mail, so it can still run after
    // the mail is gone.
    return SyncString::UpdateDelegate([until = *ExpiresAt, withClock](float& period) {
        constexpr double ShowsSeconds = 600;
        const double remaining = until - Times::ServerTime();
        period = 0;
        if (remaining <= 0)
            return withClock(T::_("만료"));
        const std::string text =
            TimedeltaFormatter::FormatTimedelta(remaining, 2, remaining >= ShowsSeconds ? "min" : "sec");
        // What is left over from whole units is the time until the text changes: with 3725 seconds
        // left and a unit of 60, that is 5 seconds.
        period = static_cast<float>(std::fmod(remaining, TimedeltaFormatter::CurrentMinUnit()));
        return withClock(text);
    });
}

void Mail::GetAcceptedText(std::function<void(const std::string&)> onText) const {
    if (!AcceptedEntityId.empty())
        PlayerInfoManager::AwaitPlayerInfo(
            AcceptedEntityId, [onText = std::move(onText)](const Player::PlayerInfo& info) {
                onText(T::_("{0} 받음", Concat("[icon=icon_person] ", info.GetNameFreq(20, ""))));
            });
}

bool Mail::IsCategory(CategoryType type) const {
    // A player's mail belongs to the User tab alone, not even to All, and no other mail gets into
    // that tab.
    if (IsUserMail || type == CategoryType::User)
        return IsUserMail && type == CategoryType::User;
    switch (type) {
        case CategoryType::Shop:
            return MailType == MailType::InAppPurchased;
        case CategoryType::System:
            return MailType == MailType::Event || MailType == MailType::CouponGift || MailType == MailType::Periodic;
        default:
            return true;
    }
}
}

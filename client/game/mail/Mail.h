#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "mail/Gift.h"
#include "shared/Mailing.h"
#include "uikit/SyncString.h"

namespace Messages {
struct Mail;
}

namespace MailData {

// The tabs of the mail window.
enum class CategoryType { User, All, Shop, System };
REFLECTED_ENUM(CategoryType)

// A mail of the game or of another player, with what came along.
struct Mail {
    Mail(const Messages::Mail& message, bool isUserMail) { Set(message, isUserMail); }

    std::string Id;
    double SentAt = 0;  // server times
    std::optional<double> ExpiresAt;
    Shared::Mailing::MailType MailType{};
    std::string Text;              // the first line is mostly the title
    std::vector<Gift> Gifts;       // items, then vouchers, then money
    std::string AcceptedEntityId;  // who has taken them
    bool Accepted = false;
    bool Highlighted = false;  // to be read before anything is taken
    bool IsRead = false;
    bool IsNew = false;  // it came while the player was here, and he has not been told
    bool IsUserMail = false;
    bool IsValid = true;  // the last list still had it

    void Set(const Messages::Mail& message, bool isUserMail);
    void GetText(std::string& titleText, std::string& mainText) const;
    SyncString GetExpiresText() const;
    void GetAcceptedText(std::function<void(const std::string&)> onText) const;  // who took the gifts, if anyone did
    bool IsCategory(CategoryType type) const;
    // Who takes it joins a tribe, or lets somebody in.
    bool IsAboutTribe() const { return MailType == Shared::Mailing::MailType::Invitation && Gifts.empty(); }
};
}

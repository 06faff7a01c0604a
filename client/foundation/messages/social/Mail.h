#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "messages/items/Wallet.h"
#include "net/ServerText.h"
#include "shared/Economy.h"
#include "shared/Mailing.h"

namespace Messages {

// Mails come in two families, mails and user mails. A request names mails of one family only.

struct Mail {
    std::string Id;
    double SentAt = 0;
    std::string SenderId;
    Shared::Mailing::MailType MailType = Shared::Mailing::MailType::Invalid;
    OptionalServerText Text;
    engine::OrderedMap<Shared::Economy::Currency, std::int32_t> Money;
    std::vector<Item> AttachedItems;
    std::vector<VoucherInfo> AttachedVouchers;
    bool Accepted = false;  // the attachments have been taken out
    bool Read = false;
    std::optional<std::string> ClanId;
    std::optional<double> ExpiresAt;
    std::optional<std::string> AcceptedEntityId;  // who took the attachments out
    bool Highlighted = false;
    REFLECTED
};

// Nobody sends it: the server sends `Mails` unasked.
struct GetMails {
    REFLECTED_MESSAGE(2072)
};

// The whole mailbox.
struct Mails {
    std::vector<Mail> _Mails;
    std::vector<Mail> UserMails;
    REFLECTED_MESSAGE(2073)
};

// A new mail, or one that has changed.
struct MailPut {
    Messages::Mail Mail;
    REFLECTED_MESSAGE(2074)
};

struct UserMailPut {
    Messages::Mail Mail;
    REFLECTED_MESSAGE(9786525)
};

// Takes the attachments out.
struct AcceptMails {
    std::vector<std::string> MailIds;
    REFLECTED_MESSAGE(2075)
};

struct AcceptUserMails {
    std::vector<std::string> MailIds;
    REFLECTED_MESSAGE(9786523)
};

struct DeleteMails {
    std::vector<std::string> MailIds;
    REFLECTED_MESSAGE(2076)
};

struct DeleteUserMails {
    std::vector<std::string> MailIds;
    REFLECTED_MESSAGE(9786524)
};

struct MarkMailsAsRead {
    std::vector<std::string> MailIds;
    REFLECTED_MESSAGE(98712435)
};

struct MarkUserMailsAsRead {
    std::vector<std::string> MailIds;
    REFLECTED_MESSAGE(98712436)
};

struct SendMail {
    std::string RecipientId;
    std::string Text;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(2077)
};
}

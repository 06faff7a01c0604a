/*
 * Gives REFLECT the fields of a mail and of the messages that deliver and handle mails. Most
 * requests exist twice with equal fields, once for each family of mails.
 */
#include "messages/social/Mail.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Mail, Id, SentAt, SenderId, MailType, Text, Money, AttachedItems, AttachedVouchers, Accepted, Read, ClanId,
        ExpiresAt, AcceptedEntityId, Highlighted)
REFLECT_EMPTY(GetMails)
REFLECT(Mails, _Mails, UserMails)
REFLECT(MailPut, Mail)
REFLECT(UserMailPut, Mail)
REFLECT(AcceptMails, MailIds)
REFLECT(AcceptUserMails, MailIds)
REFLECT(DeleteMails, MailIds)
REFLECT(DeleteUserMails, MailIds)
REFLECT(MarkMailsAsRead, MailIds)
REFLECT(MarkUserMailsAsRead, MailIds)
REFLECT(SendMail, RecipientId, Text, ItemIds)
}

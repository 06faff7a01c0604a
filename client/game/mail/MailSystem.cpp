/*
 * Keeps the mail list in step with the server. A full list or a single mail arrives as a message,
 * passes through Put, which changes the known mail or adds a new one, and is then announced by
 * signals. Requests to accept or delete only go out and do not touch the list themselves. Sorting
 * waits until Mails is called, and a flag says whether it is due.
 */
#include "mail/MailSystem.h"

#include <algorithm>

#include "mail/Mail.h"
#include "messages/social/Mail.h"
#include "net/Connections.h"

namespace {
std::vector<std::string> ExtractMailIds(const std::vector<MailSystem::MailPtr>& mails) {
    std::vector<std::string> ids;
    for (const auto& mail : mails)
        ids.push_back(mail->Id);
    return ids;
}

// Only the first mail is asked for its kind, so a mixed group would go out whole under one request
// type.
template <class UserRequest, class Request>
void Ask(const std::vector<MailSystem::MailPtr>& mails, MailSystem::OnResult onResult) {
    if (mails.empty())
        return;
    auto& server = Connections::Frontend();
    const auto reply = mails.front()->IsUserMail ? server.Send(UserRequest{ExtractMailIds(mails)})
                                                 : server.Send(Request{ExtractMailIds(mails)});
    if (onResult)
        reply.All([onResult = std::move(onResult)](const R7Network::Packet& packet) {
            onResult(R7Network::Packet::IsSuccess(packet));
        });
}
}

MailSystem::MailSystem() = default;
MailSystem::~MailSystem() = default;

void MailSystem::OnCreate() {
    auto& server = Connections::Frontend();
    server.On<Messages::Mails>(*this, &MailSystem::OnMails);
    server.On<Messages::MailPut>(*this, [this](const Messages::MailPut& put) { OnMailPut(put.Mail, false); });
    server.On<Messages::UserMailPut>(*this, [this](const Messages::UserMailPut& put) { OnMailPut(put.Mail, true); });
}

const std::vector<MailSystem::MailPtr>& MailSystem::Mails() {
    if (std::exchange(_isDirtyMails, false))
        std::ranges::stable_sort(_mails, std::greater(), [](const MailPtr& mail) { return mail->SentAt; });
    return _mails;
}

// A known mail is changed in place, so pointers to it that are held elsewhere go on showing its
// current state.
MailSystem::Mail& MailSystem::Put(const Messages::Mail& message, bool isUserMail) {
    const auto known = std::ranges::find(_mails, message.Id, [](const MailPtr& mail) { return mail->Id; });
    if (known != _mails.end()) {
        (*known)->Set(message, isUserMail);
        return **known;
    }
    _isDirtyMails = true;
    return *_mails.emplace_back(std::make_shared<Mail>(message, isUserMail));
}

void MailSystem::OnMails(const Messages::Mails& message) {
    // Each mail is first called invalid, Put makes those in the message valid again through Set,
    // and the erasing takes the rest. If A and B are known and the message has B and C, A goes.
    for (const MailPtr& mail : _mails)
        mail->IsValid = false;
    for (const Messages::Mail& mail : message._Mails)
        Put(mail, false);
    for (const Messages::Mail& mail : message.UserMails)
        Put(mail, true);
    std::erase_if(_mails, [](const MailPtr& mail) { return !mail->IsValid; });
    MailListUpdated();
}

void MailSystem::OnMailPut(const Messages::Mail& message, bool isUserMail) {
    Mail& mail = Put(message, isUserMail);
    // Mails that come in a full list do not get this mark.
    mail.IsNew = true;
    MailListUpdated();
    MailReceived(mail);
}

void MailSystem::AcceptMails(const std::vector<MailPtr>& mails, OnResult onResult) {
    Ask<Messages::AcceptUserMails, Messages::AcceptMails>(mails, std::move(onResult));
}

void MailSystem::DeleteMails(const std::vector<MailPtr>& mails, OnResult onResult) {
    Ask<Messages::DeleteUserMails, Messages::DeleteMails>(mails, std::move(onResult));
}

void MailSystem::AcceptOrDelete(const MailPtr& mail, OnResult onResult) {
    if (mail->Accepted)
        DeleteMails({mail}, std::move(onResult));
    else
        AcceptMails({mail}, std::move(onResult));
}

void MailSystem::MarkMailsAsRead(Mail& mail) {
    // The flag is set without waiting for the server, so a second call sends nothing.
    if (std::exchange(mail.IsRead, true))
        return;
    if (mail.IsUserMail)
        Connections::Frontend().Send(Messages::MarkUserMailsAsRead{{mail.Id}});
    else
        Connections::Frontend().Send(Messages::MarkMailsAsRead{{mail.Id}});
}

void MailSystem::SendMail(std::string entityId, std::string text) {
    Connections::Frontend().Send(Messages::SendMail{std::move(entityId), std::move(text)});
}

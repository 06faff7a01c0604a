#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace MailData {
struct Mail;
}
namespace Messages {
struct Mail;
struct Mails;
}

// The player's mailbox, as the server keeps it.
class MailSystem : public GameSystem<MailSystem> {
public:
    using Mail = MailData::Mail;
    using MailPtr = std::shared_ptr<Mail>;
    using OnResult = std::function<void(bool isDone)>;  // not called when there was nothing to do

    engine::Signal<> MailListUpdated;
    engine::Signal<Mail&> MailReceived;  // one that came by itself

    const std::vector<MailPtr>& Mails();  // the newest first

    // The mails of one request are all of players, or all of the game. The list changes when the server says so.
    void AcceptMails(const std::vector<MailPtr>& mails, OnResult onResult);
    void DeleteMails(const std::vector<MailPtr>& mails, OnResult onResult);
    void AcceptOrDelete(const MailPtr& mail, OnResult onResult);  // whichever is next
    void MarkMailsAsRead(Mail& mail);
    void SendMail(std::string entityId, std::string text);

    MailSystem();
    ~MailSystem() override;
    void OnCreate() override;

private:
    void OnMails(const Messages::Mails& message);
    void OnMailPut(const Messages::Mail& message, bool isUserMail);
    Mail& Put(const Messages::Mail& message, bool isUserMail);

    std::vector<MailPtr> _mails;
    bool _isDirtyMails = false;  // not in order
};

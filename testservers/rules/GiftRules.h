#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "shared/Attendance.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct AttendanceReward;
struct Mail;
}

namespace TestServers {

class GameServer;

// What players are given: mails with gifts in them, of which a new one comes now and then, and calendars that reward
// each day on which they come.
class GiftRules : public Rules {
public:
    explicit GiftRules(GameServer& server);
    ~GiftRules() override;

    void OnEnter(Session& session) override;
    void OnPoll() override;

    // Its id and date are given here. Some mails are questions: `accept` answers who takes them.
    void Send(const std::string& playerId, Messages::Mail mail, std::function<void(Session&)> accept = {});

private:
    struct Player;

    Player& Of(const std::string& playerId);
    Player& Of(const Session& session);
    template <class Notice>
    void Put(const std::string& playerId, std::vector<Messages::Mail>& box, Messages::Mail mail);
    template <class Accept, class Delete, class MarkAsRead>
    void AnswerMails();
    void AnswerWriters();
    void SendMails(Session& session);
    void AnswerCalendars();
    void SendCalendars(Session& session);
    void BeginDays();
    void HandOver(Session& session, Messages::AttendanceReward& day);

    GameServer& _server;
    std::map<std::string, std::unique_ptr<Player>> _players;  // by id
    double _nextMailAt = 0;
    int _mailCount = 0;
};
}

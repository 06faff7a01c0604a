#include "testservers/rules/GiftRules.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Prototypes.h"
#include "messages/progression/Attendance.h"
#include "messages/progression/Rewarded.h"
#include "messages/social/Mail.h"
#include "messages/social/News.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"

using engine::Concat;
using R7Network::PacketHeader;
using Category = Shared::Attendance::CategoryType;
using Shared::Economy::Currency;
using Shared::Mailing::MailType;

namespace TestServers {
namespace {
constexpr double SecondsBetweenMails = 120;

Messages::Item MakeItem(const std::string& prototype, int level) {
    static const auto prototypes = World::Read<Yaml::PrototypeYaml>("/assets/item/prototype_data");
    const auto* rows = prototypes.Find(prototype);
    const Yaml::Prototype row = rows && !rows->empty() ? rows->front() : Yaml::Prototype();
    return {.Id = Concat("gift-", prototype),
            .Name = ServerText::MessageId(std::string(row.Name)),
            .Description = {std::string(row.Description)},
            .Icon = row.Icon,
            .Prototype = prototype,
            .Level = level,
            .OriginalLevel = level,
            .ColorR = row.ColorR};
}

struct CalendarState {
    Messages::TodayAttendanceReward Today;
    Messages::AttendanceRewards Rewards;
};

CalendarState MakeCalendar(Category category, std::string name, std::string shortName, int days, int taken, int missed,
                           int choices, double now) {
    static const char* const things[] = {"rope", "log", "leather", "feather", "stone", "torch"};
    CalendarState calendar;
    calendar.Today = {.RewardNumber = taken,
                      .RestorableDays = taken + missed,
                      .Name = ServerText::MessageId(std::move(name)),
                      .ShortName = ServerText::MessageId(std::move(shortName)),
                      .Since = now - taken * Day,
                      .Until = now + (days - taken) * Day,
                      .NextAttendTime = now + Day / 2};
    calendar.Rewards.Category = category;
    for (int i = 0; i < days; ++i) {
        Messages::AttendanceReward reward{.Rewarded = i < taken, .RewardType = Shared::Attendance::RewardType::None};
        if (i % 7 == 6) {
            reward.RewardType = Shared::Attendance::RewardType::Rare;
            reward.Money = Money(30, Currency::Gem);
        } else if (i % 2 == 0) {
            reward.Item = MakeItem(things[static_cast<std::size_t>(i) % std::size(things)], 5 + i);
            reward.ItemCount = 1 + i % 5;
        } else {
            reward.Money = Money(100 * (i + 1), Currency::TStone);
        }
        calendar.Rewards.Rewards.push_back(std::move(reward));
    }
    for (int i = 0; i < choices; ++i)
        calendar.Rewards.Appendices.push_back({.RewardType = Shared::Attendance::RewardType::Rare,
                                               .Item = MakeItem(things[static_cast<std::size_t>(i)], 30),
                                               .ItemCount = 10});
    return calendar;
}
}

struct GiftRules::Player {
    std::vector<Messages::Mail> Mails;
    std::map<Category, CalendarState> Calendars;

    Messages::Mail* Find(const std::string& id) {
        const auto found = std::ranges::find(Mails, id, &Messages::Mail::Id);
        return found == Mails.end() ? nullptr : &*found;
    }
};

GiftRules::GiftRules(GameServer& server) : _server(server) {
    AnswerMails();
    AnswerCalendars();
}

GiftRules::~GiftRules() = default;

GiftRules::Player& GiftRules::Of(const Session& session) {
    return Of(session.PlayerId);
}

GiftRules::Player& GiftRules::Of(const std::string& playerId) {
    auto& player = _players[playerId];
    if (player)
        return *player;
    player = std::make_unique<Player>();
    const double now = _server.Now();
    player->Mails = {
        {.Id = "welcome",
         .SentAt = now - 3 * Day,
         .MailType = MailType::Event,
         .Text = ServerText::MessageId(
             "섬에 온 것을 환영합니다\n바닷가에서 살아남는 데 보탬이 될 물건을 보냅니다.\n밤에는 불 곁을 떠나지 "
             "마세요."),
         .Money = {{Currency::TStone, 500}},
         .AttachedItems = {MakeItem("torch", 3), MakeItem("rope", 5), MakeItem("log", 5)},
         .ExpiresAt = now + 4 * Day},
        {.Id = "market",
         .SentAt = now - 7'200,
         .MailType = MailType::MarketUnregistered,
         .Text = ServerText::MessageId("팔리지 않은 물건입니다."),
         .AttachedItems = {MakeItem("leather", 12)}},
        {.Id = "notice",
         .SentAt = now - 3'600,
         .MailType = MailType::Normal,
         .Text = ServerText::MessageId(
             "화산섬에 다녀온 분들께\n뜨거운 돌을 맨손으로 집지 않도록 주의해 주세요.\n치료에 쓸 약을 함께 보냅니다."),
         .AttachedItems = {MakeItem("stone", 2)},
         .Highlighted = true}};
    player->Calendars[Category::Monthly] = MakeCalendar(Category::Monthly, "이달의 출석", "이달", 28, 9, 0, 0, now);
    player->Calendars[Category::Event1] = MakeCalendar(Category::Event1, "바람의 축제", "축제", 10, 4, 3, 3, now);
    player->Calendars[Category::Event1].Today.Image = "festival";
    player->Calendars[Category::Event1].Today.BgImage = "evening";
    player->Calendars[Category::Returner] =
        MakeCalendar(Category::Returner, "돌아온 걸 환영해요", "복귀", 7, 2, 0, 0, now);
    player->Calendars[Category::Returner].Today.Image = "camp";
    return *player;
}

void GiftRules::OnEnter(Session& session) {
    session.Send(Messages::Mails{Of(session).Mails});
    SendCalendars(session);
    session.Send(Messages::NotificationAdded{
        .Id = "harbor",
        .Period = 90,
        .Text = ServerText::MessageId("항구 소식: 오늘 밤 남쪽 바다에 바람이 셉니다. 배를 단단히 매어 두세요.")});
}

void GiftRules::OnPoll() {
    const double now = _server.Now();
    if (now < _nextMailAt)
        return;
    const bool isFirst = _nextMailAt == 0;
    _nextMailAt = now + SecondsBetweenMails;
    if (isFirst)
        return;
    for (const auto& session : _server.Sessions)
        if (_players.contains(session->PlayerId))
            Send(session->PlayerId,
                 {.MailType = MailType::Normal,
                  .Text = ServerText::MessageId("바람 잔 바닷가에서\n지나가다 깃털을 주웠어요. 화살 만들 때 쓰세요!"),
                  .AttachedItems = {MakeItem("feather", 4)},
                  .ExpiresAt = now + Day});
}

void GiftRules::Send(const std::string& playerId, Messages::Mail mail) {
    mail.Id = Concat("letter-", ++_mailCount);
    mail.SentAt = _server.Now();
    Of(playerId).Mails.push_back(mail);
    for (const auto& session : _server.Sessions)
        if (session->PlayerId == playerId)
            session->Send(Messages::MailPut{mail});
}

void GiftRules::AnswerMails() {
    _server.On<Messages::AcceptMails>(
        [this](Session& session, const Messages::AcceptMails& request, const PacketHeader& header) {
            Messages::RewardInfo reward;
            reward.Items.emplace();
            for (const std::string& id : request.MailIds) {
                Messages::Mail* mail = Of(session).Find(id);
                if (!mail || std::exchange(mail->Accepted, true))
                    continue;
                mail->AcceptedEntityId = session.PlayerId;
                _server.Things().Give(session, mail->AttachedItems);
                for (const Messages::Item& item : mail->AttachedItems)
                    reward.Items->push_back(
                        {.PrototypeId = item.Prototype, .Level = item.Level, .Count = 1, .NameGettext = item.Name});
            }
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::Mails{Of(session).Mails});
            session.Send(Messages::Rewarded{.Effect = Messages::AttachmentReceivedEffect{}, .Reward = reward});
        });
    _server.On<Messages::DeleteMails>(
        [this](Session& session, const Messages::DeleteMails& request, const PacketHeader& header) {
            std::erase_if(Of(session).Mails, [&](const Messages::Mail& mail) {
                return mail.Accepted && std::ranges::count(request.MailIds, mail.Id) > 0;
            });
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::Mails{Of(session).Mails});
        });
    _server.On<Messages::MarkMailsAsRead>(
        [this](Session& session, const Messages::MarkMailsAsRead& request, const PacketHeader&) {
            for (const std::string& id : request.MailIds)
                if (Messages::Mail* mail = Of(session).Find(id))
                    mail->Read = true;
        });
}

void GiftRules::SendCalendars(Session& session) {
    Messages::TodayAttendanceRewards today;
    for (const auto& [category, calendar] : Of(session).Calendars)
        today.Rewards[category] = calendar.Today;
    session.Send(today);
}

void GiftRules::AnswerCalendars() {
    _server.On<Messages::GetAttendanceRewards>(
        [this](Session& session, const Messages::GetAttendanceRewards& request, const PacketHeader& header) {
            session.Send(Of(session).Calendars[request.Category].Rewards, header.Seq);
        });
    _server.On<Messages::GiveAttendanceReward>(
        [this](Session& session, const Messages::GiveAttendanceReward& request, const PacketHeader& header) {
            CalendarState& calendar = Of(session).Calendars[request.Category];
            const int last = request.UseMoney ? calendar.Today.RestorableDays : calendar.Today.RewardNumber;
            auto& days = calendar.Rewards.Rewards;
            if (request.RewardNumber < 0 || request.RewardNumber > last || request.RewardNumber >= std::ssize(days) ||
                std::exchange(days[static_cast<std::size_t>(request.RewardNumber)].Rewarded, true))
                return session.Send(Messages::Failed{}, header.Seq);
            session.Send(Messages::OK{}, header.Seq);
        });
    _server.On<Messages::GiveAttendanceAppendix>(
        [this](Session& session, const Messages::GiveAttendanceAppendix& request, const PacketHeader& header) {
            auto& choices = Of(session).Calendars[request.Category].Rewards.Appendices;
            const bool isTaken = std::ranges::count(choices, true, &Messages::AttendanceReward::Rewarded) > 0;
            if (isTaken || request.SelectedReward < 0 || request.SelectedReward >= std::ssize(choices))
                return session.Send(Messages::Failed{}, header.Seq);
            choices[static_cast<std::size_t>(request.SelectedReward)].Rewarded = true;
            session.Send(Messages::OK{}, header.Seq);
        });
}
}

/*
 * Keeps two boxes of mail and a set of attendance calendars for each player, and hands out what
 * they hold. The constructor registers the message handlers; a player's record is filled with its
 * opening mails and calendars when Of() is first asked for it. Later mail goes through Put(),
 * which numbers, dates and stores it and notifies the open sessions of its addressee. OnPoll()
 * moves the calendars on to the next day and now and then sends a mail. Gifts leave through the
 * accept handlers or HandOver(), and both mark them as taken before they give anything.
 */
#include "testservers/rules/GiftRules.h"

#include <algorithm>
#include <functional>
#include <set>

#include "engine/text/Concat.h"
#include "gamedata/Constants.h"
#include "messages/progression/Attendance.h"
#include "messages/progression/Rewarded.h"
#include "messages/social/Mail.h"
#include "messages/social/News.h"
#include "messages/world/Coupon.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"
#include "testservers/World.h"

using engine::Concat;
using R7Network::PacketHeader;
using Category = Shared::Attendance::CategoryType;
using Shared::Economy::Currency;
using Shared::Mailing::MailType;

namespace TestServers {
namespace {
constexpr double SecondsBetweenMails = 120;
constexpr const char* News = "항구 소식: 오늘 밤 남쪽 바다에 바람이 셉니다. 배를 단단히 매어 두세요.";
constexpr const char* Coupon = "WINDYSHORE";

// Read on first use and kept in a static, so the returned reference stays valid.
const Yaml::RestoreCost& RestoreCost() {
    static const auto constants = World::Read<Yaml::Constants>("/assets/constants");
    return constants.Attendance.RestoreCost;
}

// Today and Rewards have to agree: Today.RewardNumber is an index into Rewards.Rewards, or the
// number of days once all of them are taken.
struct CalendarState {
    Messages::TodayAttendanceReward Today;
    Messages::AttendanceRewards Rewards;
};

// The first `taken` days start out as rewarded, and `missed` more can still be had for money.
// `choices` indexes the six gifts directly, without the modulo used for the days, so it must not
// exceed six. With 10 days, 4 taken and 3 missed, RewardNumber is 4, RestorableDays is 7, and the
// calendar began four days ago and ends in six.
CalendarState MakeCalendar(Belongings& things, Category category, std::string name, std::string shortName, int days,
                           int taken, int missed, int choices, double now) {
    static const char* const gifts[] = {"rope", "log", "leather", "feather", "stone", "torch"};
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
        // The seventh day is tested first and overrides the even and odd pattern: index 6 gives 30
        // gems although it is even. Index 2 gives leather with a count of 3, since 2 % 6 picks the
        // third gift and 1 + 2 % 5 is 3. Index 3 gives 400 TStone.
        if (i % 7 == 6) {
            reward.RewardType = Shared::Attendance::RewardType::Rare;
            reward.Money = Money(30, Currency::Gem);
        } else if (i % 2 == 0) {
            reward.Item = things.Make(gifts[static_cast<std::size_t>(i) % std::size(gifts)], 5 + i);
            reward.ItemCount = 1 + i % 5;
        } else {
            reward.Money = Money(100 * (i + 1), Currency::TStone);
        }
        calendar.Rewards.Rewards.push_back(std::move(reward));
    }
    for (int i = 0; i < choices; ++i)
        calendar.Rewards.Appendices.push_back({.RewardType = Shared::Attendance::RewardType::Rare,
                                               .Item = things.Make(gifts[static_cast<std::size_t>(i)], 30),
                                               .ItemCount = 10});
    return calendar;
}
}

struct GiftRules::Player {
    std::vector<Messages::Mail> Mails;
    std::vector<Messages::Mail> UserMails;  // from other players
    std::map<Category, CalendarState> Calendars;
    std::set<std::string> Coupons;                                     // that he has used
    std::map<std::string, std::function<void(Session&)>> Invitations;  // what happens when he accepts them, by mail
    bool HasFeather = false;                                           // that somebody has sent him

    // Searches both boxes, so an id is found whichever family of messages asks for it; null when
    // neither has it. The result points into a vector and is good only until that box grows or
    // shrinks.
    Messages::Mail* Find(const std::string& id) {
        for (auto* mails : {&Mails, &UserMails})
            if (const auto found = std::ranges::find(*mails, id, &Messages::Mail::Id); found != mails->end())
                return &*found;
        return nullptr;
    }
};

GiftRules::GiftRules(GameServer& server) : _server(server) {
    AnswerMails<Messages::AcceptMails, Messages::DeleteMails, Messages::MarkMailsAsRead>();
    AnswerMails<Messages::AcceptUserMails, Messages::DeleteUserMails, Messages::MarkUserMailsAsRead>();
    AnswerWriters();
    AnswerCalendars();
}

// Defined here because Player is complete only in this file, and the unique_ptr in _players needs
// the full type to delete it.
GiftRules::~GiftRules() = default;

GiftRules::Player& GiftRules::Of(const Session& session) {
    return Of(session.PlayerId);
}

// The reference stays good while more players are added, since each record has its own allocation.
// A newcomer starts with one mail and two untouched calendars; for others the mail is three days
// old, the calendars are partly used, and two more mails and a third calendar follow.
GiftRules::Player& GiftRules::Of(const std::string& playerId) {
    // An unknown id gets a null pointer here, and that null tells a first call from a later one.
    auto& player = _players[playerId];
    if (player)
        return *player;
    player = std::make_unique<Player>();
    const double now = _server.Now();
    Belongings& things = _server.Things();
    const bool isNewcomer = Character::IsNewcomer(playerId);
    player->Mails = {
        {.Id = "welcome",
         .SentAt = isNewcomer ? now : now - 3 * Day,
         .MailType = MailType::Event,
         .Text = ServerText::MessageId(
             "섬에 온 것을 환영합니다\n바닷가에서 살아남는 데 보탬이 될 물건을 보냅니다.\n밤에는 불 곁을 떠나지 "
             "마세요."),
         .Money = {{Currency::TStone, 500}},
         .AttachedItems = {things.Make("torch", 3), things.Make("rope", 5), things.Make("log", 5)},
         .ExpiresAt = now + 4 * Day}};
    auto& calendars = player->Calendars;
    calendars[Category::Monthly] =
        MakeCalendar(things, Category::Monthly, "이달의 출석", "이달", 28, isNewcomer ? 0 : 9, 0, 0, now);
    // For an older player the free reward is index 4, and indexes up to 7 can be had for money. A
    // newcomer has missed nothing, but gets the same three choices.
    calendars[Category::Event1] = MakeCalendar(things, Category::Event1, "바람의 축제", "축제", 10, isNewcomer ? 0 : 4,
                                               isNewcomer ? 0 : 3, 3, now);
    calendars[Category::Event1].Today.Image = "festival";
    calendars[Category::Event1].Today.BgImage = "evening";
    if (isNewcomer)
        return *player;
    player->Mails.push_back({.Id = "market",
                             .SentAt = now - 7'200,
                             .MailType = MailType::MarketUnregistered,
                             .Text = ServerText::MessageId("팔리지 않은 물건입니다."),
                             .AttachedItems = {things.Make("leather", 12)}});
    player->Mails.push_back({.Id = "notice",
                             .SentAt = now - 3'600,
                             .MailType = MailType::Normal,
                             .Text = ServerText::MessageId("화산섬에 다녀온 분들께\n뜨거운 돌을 맨손으로 집지 않도록 "
                                                           "주의해 주세요.\n치료에 쓸 약을 함께 보냅니다."),
                             .AttachedItems = {things.Make("ointment", 2)},
                             .Highlighted = true});
    calendars[Category::Returner] =
        MakeCalendar(things, Category::Returner, "돌아온 걸 환영해요", "복귀", 7, 2, 0, 0, now);
    calendars[Category::Returner].Today.Image = "camp";
    return *player;
}

// SendMails() calls Of(), so entering also creates the record that OnPoll() later looks for.
void GiftRules::OnEnter(Session& session) {
    SendMails(session);
    SendCalendars(session);
    session.Send(
        Messages::NotificationAdded{.Id = "harbor", .Period = 90, .Text = World::Translate(News, session.Locale)});
}

// Whoever stays overnight gets the gift of the next day, too.
void GiftRules::BeginDays() {
    const double now = _server.Now();
    for (const auto& session : _server.Everybody()) {
        bool isNew = false;
        for (auto& [category, calendar] : Of(*session).Calendars)
            if (calendar.Today.NextAttendTime <= now) {
                // Steps on from the old time rather than from now, so the hour of the change does
                // not drift with the polls. A calendar that is several days behind catches up one
                // day per poll.
                calendar.Today.NextAttendTime += Day;
                const auto& days = calendar.Rewards.Rewards;
                // The next reward is the first one not taken, so a day left uncollected is not
                // skipped. When all are taken, the index equals the number of days, which
                // SendCalendars() reports as taken.
                const auto next = std::ranges::find(days, false, &Messages::AttendanceReward::Rewarded);
                calendar.Today.RewardNumber = static_cast<int>(next - days.begin());
                // Keeps what could be restored from shrinking: with 7 restorable days, a
                // RewardNumber of 5 leaves it at 7, and 8 raises it to 8.
                calendar.Today.RestorableDays = std::max(calendar.Today.RestorableDays, calendar.Today.RewardNumber);
                isNew = true;
            }
        if (isNew)
            SendCalendars(*session);
    }
}

void GiftRules::OnPoll() {
    // Comes before the early returns below, so the calendars are looked at on every poll and not
    // just when a mail is due.
    BeginDays();
    const double now = _server.Now();
    if (now < _nextMailAt)
        return;
    // Zero means that no poll has come this far yet. The first one merely starts the clock, so no
    // mail goes out until 120 seconds later.
    const bool isFirst = _nextMailAt == 0;
    _nextMailAt = now + SecondsBetweenMails;
    if (isFirst)
        return;
    // contains() is asked first because Of() would create a missing record. The exchange sets the
    // mark while reading it, so a player gets this mail once, even with several sessions.
    for (const auto& session : _server.Sessions)
        if (_players.contains(session->PlayerId) && !std::exchange(Of(*session).HasFeather, true))
            Send(session->PlayerId,
                 {.MailType = MailType::Normal,
                  .Text = ServerText::MessageId("바람 잔 바닷가에서\n지나가다 깃털을 주웠어요. 화살 만들 때 쓰세요!"),
                  .AttachedItems = {_server.Things().Make("feather", 4)},
                  .ExpiresAt = now + Day});
}

void GiftRules::Send(const std::string& playerId, Messages::Mail mail, std::function<void(Session&)> accept) {
    Player& player = Of(playerId);
    // Put() must run before the callback is stored: it assigns the id that serves as the key, and
    // appends the mail, so back() is the new one.
    Put<Messages::MailPut>(playerId, player.Mails, std::move(mail));
    if (accept)
        player.Invitations[player.Mails.back().Id] = std::move(accept);
}

// `box` has to be one of the boxes of `playerId`, since the notice goes to that player's sessions.
// Notice picks the message that fits the box.
template <class Notice>
void GiftRules::Put(const std::string& playerId, std::vector<Messages::Mail>& box, Messages::Mail mail) {
    // One count serves all players and both boxes, so ids such as "letter-1" do not repeat and
    // cannot clash with fixed ones such as "welcome". An id set by the caller is overwritten.
    mail.Id = Concat("letter-", ++_mailCount);
    mail.SentAt = _server.Now();
    // Copied, not moved, because the notices below still need the mail. A player without a session
    // finds it in his box when he enters.
    box.push_back(mail);
    for (const auto& session : _server.Sessions)
        if (session->PlayerId == playerId)
            session->Send(Notice{mail});
}

void GiftRules::SendMails(Session& session) {
    // Expired mails are dropped just before the boxes are sent, whether they were accepted or not.
    // One without an ExpiresAt, such as "market", stays.
    for (auto* mails : {&Of(session).Mails, &Of(session).UserMails})
        std::erase_if(*mails,
                      [now = _server.Now()](const auto& mail) { return mail.ExpiresAt && mail.ExpiresAt < now; });
    session.Send(Messages::Mails{Of(session).Mails, Of(session).UserMails});
}

// Both families of mails are dealt with alike.
template <class Accept, class Delete, class MarkAsRead>
void GiftRules::AnswerMails() {
    _server.On<Accept>([this](Session& session, const Accept& request, const PacketHeader& header) {
        // Asked once for the whole request and before any mail is marked, so a refusal leaves them
        // all as they were.
        if (!_server.Things().HasRoom(session, header.Seq))
            return;
        // `money` is what remains to be credited, `all` is what the player is shown. Items already
        // go out through Give() in the loop, so they must stay out of `money`, or Receive() would
        // be handed them a second time.
        Messages::RewardInfo money, all;
        all.Items.emplace();
        std::vector<std::function<void(Session&)>> invitations;
        for (const std::string& id : request.MailIds) {
            Messages::Mail* mail = Of(session).Find(id);
            // Marks the mail while testing it, so an id that comes twice, in one request or in
            // two, yields its gifts once. Unknown ids are passed over.
            if (!mail || std::exchange(mail->Accepted, true))
                continue;
            mail->AcceptedEntityId = session.PlayerId;
            mail->Read = true;
            // extract() removes the callback from the map, so it cannot run again. It has to wait
            // until the loop is over: a callback that sends this player a mail would grow the box
            // and leave `mail` dangling.
            if (auto invitation = Of(session).Invitations.extract(id))
                invitations.push_back(std::move(invitation.mapped()));
            // The currency map is created with the first amount and stays unset without one.
            // Amounts add up: two mails with 10 gems each make one entry of 20.
            for (const auto& [currency, amount] : mail->Money)
                (money.Currency ? *money.Currency : money.Currency.emplace())[currency] += amount;
            if (!mail->AttachedVouchers.empty())
                money.Vouchers = mail->AttachedVouchers;
            if (!mail->AttachedItems.empty())
                _server.Things().Give(session, mail->AttachedItems);
            for (const Messages::Item& item : mail->AttachedItems)
                all.Items->push_back(
                    {.PrototypeId = item.Prototype, .Level = item.Level, .Count = 1, .NameGettext = item.Name});
        }
        _server.Things().Receive(session, money);
        all.Currency = money.Currency;
        all.Vouchers = money.Vouchers;
        for (const auto& accept : invitations)
            accept(session);
        session.Send(Messages::OK{}, header.Seq);
        SendMails(session);
        // A request that yields no money, items or vouchers still gets its OK and the list, but no
        // message about rewards.
        if (!all.Items->empty() || all.Currency || all.Vouchers)
            session.Send(Messages::Rewarded{.Effect = Messages::AttachmentReceivedEffect{}, .Reward = all});
    });
    _server.On<Delete>([this](Session& session, const Delete& request, const PacketHeader& header) {
        // A mail with attachments that nobody has accepted is kept. The request is answered with
        // OK all the same, and the list sent afterwards shows what is left.
        const auto isMeant = [&](const Messages::Mail& mail) {
            const bool isEmpty = mail.AttachedItems.empty() && mail.Money.empty() && mail.AttachedVouchers.empty();
            return (mail.Accepted || isEmpty) && std::ranges::count(request.MailIds, mail.Id) > 0;
        };
        std::erase_if(Of(session).Mails, isMeant);
        std::erase_if(Of(session).UserMails, isMeant);
        session.Send(Messages::OK{}, header.Seq);
        SendMails(session);
    });
    _server.On<MarkAsRead>([this](Session& session, const MarkAsRead& request, const PacketHeader&) {
        for (const std::string& id : request.MailIds)
            if (Messages::Mail* mail = Of(session).Find(id))
                mail->Read = true;
    });
}

// Players write to each other, and whoever has heard of a coupon gets a mail for it.
void GiftRules::AnswerWriters() {
    _server.On<Messages::SendMail>(
        [this](Session& session, const Messages::SendMail& letter, const PacketHeader& header) {
            const auto& blocked = _server.Society->Of(letter.RecipientId).BlockedEntityIds;
            // An unknown recipient and one who has blocked the sender give the same refusal, so
            // the sender cannot tell them apart. Nothing has been taken from his bag at this
            // point.
            if (!_server.Society->Find(letter.RecipientId) || std::ranges::count(blocked, session.PlayerId) > 0)
                return session.Refuse("받을 사람을 찾을 수 없습니다.", header.Seq);
            // What Take() removes from the sender becomes the attachment. Of() makes a record for
            // a recipient who has none yet, so the letter waits for him.
            Put<Messages::UserMailPut>(letter.RecipientId, Of(letter.RecipientId).UserMails,
                                       {.SenderId = session.PlayerId,
                                        .MailType = MailType::Normal,
                                        .Text = {letter.Text},
                                        .AttachedItems = _server.Things().Take(session, letter.ItemIds)});
            session.Send(Messages::OK{}, header.Seq);
        });
    _server.On<Messages::AcceptZORCoupon>(
        [this](Session& session, const Messages::AcceptZORCoupon& request, const PacketHeader& header) {
            // The code is recorded only if it matches, and insert() reports false when this player
            // has used it before.
            if (request.CouponNum != Coupon || !Of(session).Coupons.insert(request.CouponNum).second)
                return session.Refuse("쓸 수 없는 쿠폰입니다.", header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            Send(session.PlayerId, {.MailType = MailType::CouponGift,
                                    .Text = ServerText::MessageId("쿠폰 선물\n입력한 쿠폰의 선물입니다."),
                                    .Money = {{Currency::Gem, 10}}});
        });
}

void GiftRules::SendCalendars(Session& session) {
    constexpr int Taken = -1;
    Messages::TodayAttendanceRewards today;
    for (const auto& [category, calendar] : Of(session).Calendars) {
        // Works on a copy, because the stored RewardNumber is still needed as an index. After
        // index 9 is collected it stays 9 until the next day begins, while the player is sent -1.
        today.Rewards[category] = calendar.Today;
        const auto& days = calendar.Rewards.Rewards;
        // The size is compared first: a finished calendar of ten days has RewardNumber 10, one
        // past its last entry.
        if (const auto day = static_cast<std::size_t>(calendar.Today.RewardNumber);
            day >= days.size() || days[day].Rewarded)
            today.Rewards[category].RewardNumber = Taken;
    }
    session.Send(today);
}

void GiftRules::AnswerCalendars() {
    _server.On<Messages::GetAttendanceRewards>(
        [this](Session& session, const Messages::GetAttendanceRewards& request, const PacketHeader& header) {
            session.Send(Of(session).Calendars[request.Category].Rewards, header.Seq);
        });
    _server.On<Messages::GiveAttendanceReward>([this](Session& session, const Messages::GiveAttendanceReward& request,
                                                      const PacketHeader& header) {
        // A category the player lacks gets an empty calendar here. Having no days, it fails the
        // range check below and the request is refused.
        CalendarState& calendar = Of(session).Calendars[request.Category];
        // With RewardNumber 4 and RestorableDays 7, index 4 is free, index 5 needs UseMoney, and
        // index 8 is refused either way.
        const int last = request.UseMoney ? calendar.Today.RestorableDays : calendar.Today.RewardNumber;
        auto& days = calendar.Rewards.Rewards;
        const bool isThere = request.RewardNumber >= 0 && request.RewardNumber < std::ssize(days);
        if (!isThere || request.RewardNumber > last || days[static_cast<std::size_t>(request.RewardNumber)].Rewarded)
            return session.Refuse("받을 수 없는 보상입니다.", header.Seq);
        // Paying is the last check, so a request refused for its number costs nothing.
        if (request.UseMoney && !_server.Things().Pay(session, RestoreCost().Currency, RestoreCost().Amount))
            return session.Refuse("젬이 부족합니다.", header.Seq);
        HandOver(session, days[static_cast<std::size_t>(request.RewardNumber)]);
        session.Send(Messages::OK{}, header.Seq);
    });
    _server.On<Messages::GiveAttendanceAppendix>(
        [this](Session& session, const Messages::GiveAttendanceAppendix& request, const PacketHeader& header) {
            auto& choices = Of(session).Calendars[request.Category].Rewards.Appendices;
            // One choice per calendar: as soon as any of them is marked, the others can no longer
            // be had.
            const bool isTaken = std::ranges::count(choices, true, &Messages::AttendanceReward::Rewarded) > 0;
            if (isTaken || request.SelectedReward < 0 || request.SelectedReward >= std::ssize(choices))
                return session.Refuse("받을 수 없는 보상입니다.", header.Seq);
            HandOver(session, choices[static_cast<std::size_t>(request.SelectedReward)]);
            session.Send(Messages::OK{}, header.Seq);
        });
}

// `day` has to be the stored entry and not a copy, or the mark would be lost and the reward could
// be collected again. Money, item and voucher are each optional, and those not set are left out.
void GiftRules::HandOver(Session& session, Messages::AttendanceReward& day) {
    day.Rewarded = true;
    Messages::RewardInfo reward;
    if (day.Money)
        reward.Currency.emplace()[day.Money->Currency] = day.Money->Amount;
    if (day.Item)
        reward.Items = {{.PrototypeId = day.Item->Prototype, .Level = day.Item->Level, .Count = day.ItemCount}};
    if (day.Voucher)
        reward.Vouchers = {*day.Voucher};
    _server.Things().Receive(session, reward);
}
}

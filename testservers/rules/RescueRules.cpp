/*
 * Brings fallen players and islanders back to life. A fallen player is only offered help and gets
 * up when he confirms, while an islander gets up at once. The poll watches each fallen player and,
 * if no other player tends him in time, sends an islander through three steps: walk there, press,
 * ask. All of this meets in one Help record per player, which holds the next time to act, the
 * step, the last helper and the promised things.
 */
#include "testservers/rules/RescueRules.h"

#include "gamedata/InteractionVerbs.h"
#include "messages/entities/Death.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/rules/PeopleRules.h"
#include "testservers/rules/SurvivalRules.h"

using R7Network::PacketHeader;

namespace TestServers {
namespace {
constexpr double Patience = 15, LongestRescue = 60;  // seconds
}

RescueRules::RescueRules(GameServer& server, PeopleRules& people, SurvivalRules& bodies)
    : _server(server), _people(people), _bodies(bodies) {
    // The message is taken by value because it is passed on with the server's own time and the
    // sender's id, whatever the client wrote there.
    server.On<Messages::PlayerCPR>([this](Session& session, Messages::PlayerCPR cpr, const auto&) {
        cpr.SentAt = _server.Now();
        cpr.RescuerId = session.PlayerId;
        if (FindFallen(session, cpr.TargetId)) {  // nobody else comes meanwhile
            // Starts the islander's steps over and puts him off: for 60 seconds while a player is
            // at work, for 15 after he breaks off.
            Help& help = _helps[cpr.TargetId];
            help.Step = 0;
            help.NextAt = _server.Now() + (cpr.State == "Interrupt" ? Patience : LongestRescue);
        }
        _server.TellIsland(session, cpr);
    });
    server.On<Messages::Resurrect>(
        [this](Session& session, const Messages::Resurrect& request, const PacketHeader& header) {
            if (Session* player = FindFallen(session, request.EntityId)) {
                session.Send(Messages::OK{}, header.Seq);
                return Offer(*player, session.PlayerId);
            }
            // Not a fallen player nearby, so it may be one of the islanders.
            PeopleRules::Person* person = _people.Find(request.EntityId);
            if (!person || person->Life > 0)
                return session.Refuse("이미 일어났습니다.", header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            constexpr float Least = 20;
            // The better the rescue, the more life: a score of 60 gives 20 + 30 = 50.
            _people.GetUp(*person, Least + request.Score / 2);
        });
    server.On<Messages::ConfirmResurrection>(
        [this](Session& session, const Messages::ConfirmResurrection&, const PacketHeader& header) {
            // Needs both a fallen player and an offer, since HelperId is set only by Offer.
            if (_bodies.Life(session) > 0 || _helps[session.PlayerId].HelperId.empty())
                return session.Refuse("이미 일어났습니다.", header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            _bodies.Revive(session);
            // Takes the record and leaves an empty one, so the same offer can't be confirmed
            // twice. The copy still knows the helper and the promised things.
            const Help help = std::exchange(_helps[session.PlayerId], {});
            const Belongings::Items thanks = _server.Things().Take(session, help.Rewards);
            for (Session* helper : _server.Around(session.PlayerId))
                if (helper->PlayerId == help.HelperId && !thanks.empty())
                    _server.Things().Give(*helper, thanks);
        });
    server.On<Messages::SetResurrectionRewards>(
        [this](Session& session, const Messages::SetResurrectionRewards& request, const auto&) {
            _helps[session.PlayerId].Rewards = request.ItemIds;
        });
}

// Searches only the players around the helper, so null can also mean that the fallen one is too
// far away.
Session* RescueRules::FindFallen(const Session& helper, const std::string& playerId) const {
    for (Session* player : _server.Around(helper.PlayerId))
        if (player->PlayerId == playerId && _bodies.Life(*player) <= 0)
            return player;
    return nullptr;
}

void RescueRules::Offer(Session& player, const std::string& helperId) {
    constexpr double TimeToAnswer = 30;
    Help& help = _helps[player.PlayerId];
    // A later offer replaces an earlier one, so only the last helper is thanked.
    help.HelperId = helperId;
    player.Send(Messages::ResurrectionReady{
        .HelperEntityId = helperId, .ValidUntil = _server.Now() + TimeToAnswer, .RewardItemIds = help.Rewards});
}

void RescueRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    // Resurrect is added to what a player already offers, but replaces everything else for a
    // fallen islander below.
    if (FindFallen(session, touch.EntityId))
        touched.Interactions.push_back(static_cast<int>(InteractionData::Interaction::Resurrect));
    const PeopleRules::Person* person = _people.Find(touch.EntityId);
    if (person && person->Life <= 0)
        touched.Interactions = {static_cast<int>(InteractionData::Interaction::Resurrect)};
}

// "fall": somebody does.
bool RescueRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() != 1 || words[0] != "fall")
        return false;
    if (PeopleRules::Person* person = _people.Find("mina"))
        _people.Fall(*person);
    session.Send(Messages::Info{.Text = {"somebody fell"}}, request);
    return true;
}

void RescueRules::OnPoll() {
    for (const auto& player : _server.Everybody()) {
        Help& help = _helps[player->PlayerId];
        if (_bodies.Life(*player) > 0)
            help = {};
        else if (_server.Abroad.contains(player->PlayerId))
            continue;  // only friends are there to help
        else if (help.NextAt <= 0)
            help.NextAt = _server.Now() + Patience;
        else if (_server.Now() >= help.NextAt)
            Rescue(*player, help);
    }
}

// He comes, presses the chest, and asks.
void RescueRules::Rescue(Session& session, Help& help) {
    constexpr double PressTime = 5, Never = 1e12;
    const double now = _server.Now();
    PeopleRules::Person* helper = _people.Find("nari");
    // With no helper on his feet, it tries again in a second. The step stays as it is, so the
    // rescue goes on where it stopped.
    if (!helper || helper->Life <= 0) {
        help.NextAt = now + 1;
        return;
    }
    Messages::PlayerCPR cpr{.SentAt = now, .RescuerId = helper->Look.EntityId, .TargetId = session.PlayerId};
    // Each call does one step and sets the time of the next. If he sets off at 15 and arrives at
    // 19, he presses until 24 and then asks.
    switch (help.Step++) {
        case 0: {
            constexpr float Beside = 60;
            const WorldPosition place = _server.Places[session.PlayerId].Position;
            // The arrival time becomes the time of the next step, so he doesn't press before he is
            // there.
            help.NextAt = _people.GoTo(*helper, {place.x + Beside, place.y});
            helper->BusyUntil = help.NextAt + PressTime;  // he thinks of nothing else
            return;
        }
        case 1:
            cpr.State = "Run";
            _people.Show(*helper, "Barehand_CPR", PressTime);
            help.NextAt = now + PressTime;
            break;
        default:
            cpr.State = "End";
            Offer(session, helper->Look.EntityId);
            // Far enough off that he asks only once. Getting up or another player's CPR sets the
            // time anew.
            help.NextAt = Never;
    }
    for (const auto& player : _server.Players())
        player->Send(cpr);
}
}

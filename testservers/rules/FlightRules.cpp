/*
 * Runs balloon flights entirely on the player's display: BoardingOn says that he flies and
 * BoardingTime until when. A mount request is paid by ticket or in T-Stone and leads to Fly. When
 * the time is up, OnPoll sends the player an unmount message, and it is his own unmount request
 * that leads to Land.
 */
#include "testservers/rules/FlightRules.h"

#include <algorithm>

#include "gamedata/InteractionVerbs.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/entities/Riding.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"

using Shared::Display::BoardingOn;

namespace TestServers {
namespace {
constexpr double FlightTime = 15 * 60, LandingTime = 30;
constexpr std::int64_t TripPrice = 300;

// Takes one ticket off the wallet it is given. The entry stays when its count reaches 0, which is
// why the count is tested as well as the find.
bool PayWithTicket(Messages::Wallet& wallet) {
    const auto ticket = std::ranges::find(wallet.Vouchers, "port_ticket", &Messages::VoucherInfo::VoucherId);
    if (ticket == wallet.Vouchers.end() || ticket->Count < 1)
        return false;
    --ticket->Count;
    return true;
}
}

FlightRules::FlightRules(GameServer& server) : _server(server) {
    server.On<Messages::MountAirBalloon>([this](Session& session, const auto& request, const auto& header) {
        // Answered before any payment, and without Fly, so this flight costs nothing and sets no
        // display.
        if (_server.RegionOf(session.PlayerId).Id == GameServer::SecondIslandId)
            return session.Send(Messages::OK{}, header.Seq);  // a newcomer's first flight, which leads home
        Belongings& things = _server.Things();
        // A request that doesn't mention a voucher is paid in currency.
        const bool isPaid = request.WithVoucher.value_or(false)
                                ? PayWithTicket(things.Of(session).Wallet)
                                : things.Pay(session, Shared::Economy::Currency::TStone, TripPrice);
        if (!isPaid)
            return session.Refuse("열기구 표를 살 수 없습니다.", header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        // Sent after either way of paying, because PayWithTicket changes the wallet without
        // telling the player.
        things.SendWallet(session);
        Fly(session);
    });
    server.On<Messages::UnmountAirBalloon>([this](Session& session, const auto&, const auto&) { Land(session); });
}

bool FlightRules::IsInTheAir(const GameServer& server, const std::string& playerId) {
    // A player without a look counts as being on the ground, where at() would throw.
    const auto look = server.Looks.find(playerId);
    return look != server.Looks.end() && look->second->Display.BoardingOn == BoardingOn::AirBalloon;
}

void FlightRules::Fly(Session& session) {
    Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    look.BoardingOn = BoardingOn::AirBalloon;
    // Mounting again while in the air starts the time afresh.
    look.BoardingTime = {.Since = _server.Now(), .Until = _server.Now() + FlightTime};
    look.VehicleEntityId.clear();
    session.Send(look);
}

void FlightRules::Land(Session& session) {
    Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    look.BoardingOn = BoardingOn::None;
    look.BoardingTime = {};
    session.Send(look);
}

void FlightRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    if (touch.EntityId == "port")
        touched.Interactions.push_back(static_cast<int>(InteractionData::Interaction::RideBalloon));
}

void FlightRules::OnPoll() {
    for (const auto& player : _server.Everybody()) {
        Messages::PlayerDisplay& look = _server.Looks.at(player->PlayerId)->Display;
        // A flight begun at 1000 lasts until 1900. The first poll from then on sends the message
        // and moves the end 30 further, so that it isn't repeated at every poll.
        if (look.BoardingOn == BoardingOn::AirBalloon && _server.Now() >= look.BoardingTime.Until) {
            player->Send(Messages::UnmountAirBalloon{});
            look.BoardingTime.Until = _server.Now() + LandingTime;  // he is told again if he doesn't stand by then
        }
    }
}

// "fly" needs no ticket.
bool FlightRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    // False leaves the words to others; nothing has been changed by then.
    if (words.size() != 1 || words[0] != "fly")
        return false;
    Fly(session);
    session.Send(Messages::Info{.Text = {"up and away"}}, request);
    return true;
}
}

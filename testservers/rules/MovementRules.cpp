#include "testservers/rules/MovementRules.h"

#include "messages/entities/AppearPlayer.h"
#include "messages/entities/DisappearEntity.h"
#include "testservers/GameServer.h"

namespace TestServers {

MovementRules::MovementRules(GameServer& server) : _server(server) {
    server.On<Messages::Move>([this](Session& session, const Messages::Move& move, const auto&) {
        for (const Messages::Movement& movement : move.Movements)
            if (!movement.Path.empty())
                _server.Places[session.PlayerId] = movement.Path.back();
        TellOthers(session, Messages::Move{session.PlayerId, move.Movements});
    });
}

template <class T>
void MovementRules::TellOthers(const Session& session, const T& message) {
    for (const auto& player : _server.Players())
        if (player->PlayerId != session.PlayerId)
            player->Send(message);
}

void MovementRules::Show(const Session& player, Session& to) {
    Messages::AppearPlayer look = *_server.Looks.at(player.PlayerId);
    look.Move.Movements.front().Path = {_server.Places[player.PlayerId]};
    to.Send(look);
}

void MovementRules::OnEnter(Session& session) {
    for (const auto& player : _server.Players())
        if (player->PlayerId != session.PlayerId) {
            Show(*player, session);
            Show(session, *player);
        }
}

void MovementRules::OnLeave(Session& session) {
    if (const auto look = _server.Looks.find(session.PlayerId); look != _server.Looks.end())
        TellOthers(session, Messages::DisappearEntity{session.PlayerId, look->second->EntityType});
}
}

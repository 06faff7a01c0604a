/*
 * Keeps the last position of each player and passes on what he does to those around him. Move
 * messages update the shared Places and Looks of the server, and Show later builds from them the
 * picture that a player gets of another. Entering introduces both sides to each other, and leaving
 * makes the player disappear for everybody else.
 */
#include "testservers/rules/MovementRules.h"

#include "messages/entities/AppearPlayer.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/entities/Drawing.h"
#include "messages/entities/Effects.h"
#include "messages/entities/PlayerNotices.h"
#include "testservers/GameServer.h"
#include "testservers/Tribes.h"
#include "testservers/rules/SurvivalRules.h"

namespace TestServers {

MovementRules::MovementRules(GameServer& server, SurvivalRules& bodies) : _server(server), _bodies(bodies) {
    server.On<Messages::Move>([this](Session& session, const Messages::Move& move, const auto&) {
        const auto look = _server.Looks.find(session.PlayerId);
        for (const Messages::Movement& movement : move.Movements) {
            // An empty path has no last point to remember. Without a look there is nothing to
            // update either.
            if (movement.Path.empty() || look == _server.Looks.end())
                continue;
            _server.Places[session.PlayerId] = movement.Path.back();
            // Replaces the earlier movements, so just the latest is kept and Show finds one to
            // rewrite.
            look->second->Move.Movements = {movement};
        }
        for (Session* other : _server.Around(session.PlayerId))
            other->Send(Messages::Move{session.PlayerId, move.Movements});
    });
    server.On<Messages::PlayerDrawLine>([this](Session& session, const Messages::PlayerDrawLine& drawn, const auto&) {
        for (Session* other : _server.Around(session.PlayerId))
            other->Send(Messages::PlayerDrawLine{session.PlayerId, drawn.DrawCommands});
    });
    // What the others see of him as it happens.
    const auto relay = [&]<class T>(T*) {
        _server.On<T>([this](Session& session, const T& message, const auto&) {
            for (Session* other : _server.Around(session.PlayerId))
                other->Send(message);
        });
    };
    // The null pointers only carry the type; they are never read.
    relay(static_cast<Messages::PlayerBattle*>(nullptr));
    relay(static_cast<Messages::PlayerAimTarget*>(nullptr));
    relay(static_cast<Messages::ParticleEffect*>(nullptr));
}

void MovementRules::Show(const Session& player, Session& to) {
    // A copy, so that the changes below do not touch the stored look.
    Messages::AppearPlayer look = *_server.Looks.at(player.PlayerId);
    // The path shrinks to the present place, so a newcomer sees the player standing there and not
    // walking his last way again.
    look.Move.Movements.front().Path = {_server.Places[player.PlayerId]};
    look.Survival = _bodies.StateOf(player.PlayerId);
    look.Member = _server.Tribes->MemberOf(player.PlayerId);
    to.Send(look);
}

void MovementRules::OnEnter(Session& session) {
    for (Session* other : _server.Around(session.PlayerId)) {
        Show(*other, session);
        Show(session, *other);
    }
}

// He may be on another island already.
void MovementRules::OnLeave(Session& session) {
    const auto look = _server.Looks.find(session.PlayerId);
    if (look == _server.Looks.end())
        return;
    // Goes to everybody and not only to those around him, since his surroundings may no longer be
    // the ones he left.
    for (const auto& player : _server.Everybody())
        if (player->PlayerId != session.PlayerId)
            player->Send(Messages::DisappearEntity{session.PlayerId, look->second->EntityType});
}
}

/*
 * Holds back tiring requests of a worn-out player until he confirms. AskBefore puts a check ahead
 * of each listed request type: it lets the request go on at once, or sends a warning and stores
 * the continuation under session and request number. The Confirm handler takes that out again, and
 * on a yes hurts the player and runs it.
 */
#include "testservers/rules/EnergyRules.h"

#include "messages/buildings/Construction.h"
#include "messages/items/Craft.h"
#include "messages/items/Dye.h"
#include "messages/items/Gathering.h"
#include "messages/items/Repair.h"
#include "messages/world/EnergyWarning.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"
#include "testservers/rules/SurvivalRules.h"

using R7Network::PacketHeader;

namespace TestServers {

template <class... Requests>
void EnergyRules::AskBefore() {
    const auto ask = [this](Session& session, const PacketHeader& header, std::function<void()> goOn) {
        if (!_bodies.IsWornOut(session))
            return goOn();
        session.SendBracket(header.Seq);
        session.Send(Messages::EnergyWarning{}, header.Seq);
        _asked[{&session, header.Seq}] = std::move(goOn);
    };
    (_server.AskBefore<Requests>(ask), ...);
}

EnergyRules::EnergyRules(GameServer& server, SurvivalRules& bodies) : _server(server), _bodies(bodies) {
    AskBefore<Messages::Craft, Messages::Dye, Messages::Bleach, Messages::Collect, Messages::BuildArtifact,
              Messages::RepairItem, Messages::RepairArtifact>();
    server.On<Messages::Confirm>(
        [this](Session& session, const Messages::Confirm& confirm, const PacketHeader& header) {
            const std::uint32_t request = header.ReplyOf;
            // Extracting removes the entry, so a repeated Confirm finds nothing and can't run the
            // request twice. A no drops it unrun.
            const auto asked = _asked.extract({&session, request});
            if (!asked)
                return;
            if (confirm.Confirmation) {
                constexpr float Pain = 8;
                _bodies.Hurt(session, Pain);
                // Set before the continuation runs, which may change it to show that its answer
                // isn't finished. Otherwise the bracket is closed below.
                session.BegunAnswer = request;
                asked.mapped()();
                if (session.BegunAnswer != request)
                    return;  // the answer goes on
            }
            session.BegunAnswer = 0;
            session.SendBracket(request);
        });
}

void EnergyRules::OnLeave(Session& session) {
    // The stored functions and keys refer to the session, so none may stay once it is gone.
    std::erase_if(_asked, [&session](const auto& asked) { return asked.first.first == &session; });
}
}

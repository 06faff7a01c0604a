#include "testservers/rules/CastawayRules.h"

#include <algorithm>

#include "gamedata/InteractionVerbs.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/world/Chunk.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"

using InteractionData::Interaction;

namespace TestServers {
namespace {
struct Need {
    std::uint16_t EntityType;
    Interaction Verb;
    const char* Tag;  // null for empty hands
    float Seconds;
};
constexpr Need Needs[] = {{10201, Interaction::RescueWithWater, "drinkable", 3},
                          {10202, Interaction::RescueWithFood, "eatable", 3},
                          {10203, Interaction::RescueWithCpr, nullptr, 14},
                          {10204, Interaction::ConfirmIdentity, nullptr, 3}};
}

CastawayRules::CastawayRules(GameServer& server) : _server(server) {
    server.On<Messages::ContactReactingProp>(
        [this](Session& session, const Messages::ContactReactingProp& request, const auto& header) {
            const float seconds = _times[&session];
            _server.Things().Take(session, request.ItemIds);
            session.Send(Messages::Timer{seconds}, header.Seq);
            _helps.push_back({&session, request.Tile, header.Seq, _server.Now() + seconds});
        });
}

void CastawayRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    const auto need = std::ranges::find(Needs, touch.EntityType, &Need::EntityType);
    if (need == std::end(Needs))
        return;
    _times[&session] = need->Seconds;
    touched.Interactions = {static_cast<int>(need->Verb)};
    touched.ReactingProp = {.EntityId = touched.EntityId, .Count = need->Tag ? 1 : 0, .Interaction = need->Verb};
    if (need->Tag)
        touched.ReactingProp->RequiredTags = {need->Tag};
}

void CastawayRules::OnLeave(Session& session) {
    _times.erase(&session);
    OnDepart(session);
}

void CastawayRules::OnDepart(Session& session) {
    std::erase_if(_helps, [&](const Help& help) { return help.Player == &session; });
}

void CastawayRules::OnPoll() {
    std::erase_if(_helps, [this](const Help& help) {
        if (help.DoneAt > _server.Now())
            return false;
        help.Player->Send(Messages::OK{}, help.Request);
        _server.TellIsland(*help.Player, Messages::DisappearEntityOnTile{.Tile = help.Tile});
        return true;
    });
}
}

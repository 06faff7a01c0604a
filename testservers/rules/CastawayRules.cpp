/*
 * Lets players help castaways. Touching one looks up its entity type in a fixed table and
 * remembers the need for that session; the request that follows relies on this entry to know what
 * must be given and how long it takes. The help then waits in a list until OnPoll finds it due,
 * takes the items, and makes the castaway disappear.
 */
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
struct CastawayRules::Need {
    std::uint16_t EntityType;
    Interaction Verb;
    const char* Tag;  // null for empty hands
    float Seconds;
    const char* Deed;
};

namespace {
using Need = CastawayRules::Need;
constexpr Need Needs[] = {{10201, Interaction::RescueWithWater, "drinkable", 3, "water"},
                          {10202, Interaction::RescueWithFood, "eatable", 3, "feed"},
                          {10203, Interaction::RescueWithCpr, nullptr, 14, "revive"},
                          {10204, Interaction::ConfirmIdentity, nullptr, 3, "identify"}};
}

CastawayRules::CastawayRules(GameServer& server) : _server(server) {
    server.On<Messages::ContactReactingProp>(
        [this](Session& session, const Messages::ContactReactingProp& request, const auto& header) {
            const auto need = _needs.find(&session);
            // Refuses when no castaway was touched before, or when the need has a tag and no item
            // was offered.
            if (need == _needs.end() || (need->second->Tag && request.ItemIds.empty()))
                return session.Refuse("도울 수 없습니다.", header.Seq);
            session.Send(Messages::Timer{need->second->Seconds}, header.Seq);
            // The request number is kept because it is answered twice: now with the timer, and at
            // the end with OK or a refusal.
            _helps.push_back({&session, request.Tile, header.Seq, _server.Now() + need->second->Seconds,
                              need->second->Deed, request.ItemIds});
        });
}

void CastawayRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    const auto need = std::ranges::find(Needs, touch.EntityType, &Need::EntityType);
    if (need == std::end(Needs))
        return;
    // The pointer stays valid because the table is static. A later touch of another castaway
    // replaces it.
    _needs[&session] = &*need;
    touched.Interactions = {static_cast<int>(need->Verb)};
    touched.ReactingProp = {.EntityId = touched.EntityId, .Count = need->Tag ? 1 : 0, .Interaction = need->Verb};
    if (need->Tag)
        touched.ReactingProp->RequiredTags = {need->Tag};
}

void CastawayRules::OnLeave(Session& session) {
    _needs.erase(&session);
    // Leaving forgets the touched need as well, while OnDepart alone just cancels help in
    // progress.
    OnDepart(session);
}

void CastawayRules::OnDepart(Session& session) {
    std::erase_if(_helps, [&](const Help& help) { return help.Player == &session; });
}

void CastawayRules::OnPoll() {
    // Finished helps are moved out first, so the calls below run when _helps is no longer being
    // changed.
    std::vector<Help> done;
    std::erase_if(_helps, [&](const Help& help) {
        if (help.DoneAt > _server.Now())
            return false;
        done.push_back(help);
        return true;
    });
    for (const Help& help : done) {
        // Items are taken only now, so they may have gone during the wait. Then the castaway stays
        // and no deed is counted.
        if (!help.ItemIds.empty() && _server.Things().Take(*help.Player, help.ItemIds).empty()) {
            help.Player->Refuse("줄 물건이 없습니다.", help.Request);
            continue;
        }
        help.Player->Send(Messages::OK{}, help.Request);
        _server.TellIsland(*help.Player, Messages::DisappearEntityOnTile{.Tile = help.Tile});
        _server.Did(*help.Player, help.Deed);
    }
}
}

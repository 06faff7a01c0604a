/*
 * Takes T-stones for a crack in two steps: they are paid at once, then timed work runs, and its
 * end adds the amount to the building. Once the sum reaches what is required, the crack opens for
 * a minute. The end looks the building up again by id, because it may have gone in the meantime.
 */
#include "testservers/rules/CrackRules.h"

#include "messages/buildings/ArtifactUse.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/rules/WorkRules.h"

namespace TestServers {

CrackRules::CrackRules(GameServer& server, WorkRules& works) {
    server.Buildings->On<Messages::InvestToCrack>([&](Session& session, Buildings::Building& building,
                                                      const Messages::InvestToCrack& message, std::uint32_t request) {
        constexpr float Seconds = 2;
        if (!building.Look.States.Crack ||
            !server.Things().Pay(session, Shared::Economy::Currency::TStone, message.Amount))
            return session.Send(Messages::Failed{}, request);
        works.Begin(session, request, Seconds,
                    [&server, &session, request, id = building.Look.EntityId, amount = message.Amount] {
                        constexpr double OpenSeconds = 60;
                        Buildings::Building* there = server.Buildings->Find(id);
                        if (!there)
                            return;
                        session.Send(Messages::OK{}, request);
                        Messages::Crack& crack = *there->Look.States.Crack;
                        crack.CurrentInvestment += amount;
                        // With 90 of 100 in and 20 more paid, the sum is 110. The crack opens and
                        // counting starts again at 0, so the extra 10 is not carried over.
                        if (crack.CurrentInvestment >= crack.RequiredInvestment) {
                            crack.CurrentInvestment = 0;
                            crack.ActivatedSince = server.Now();
                            crack.ActivatedUntil = server.Now() + OpenSeconds;
                        }
                        server.Buildings->Tell(*there);
                    });
    });
}
}

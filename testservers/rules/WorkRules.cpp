/*
 * Keeps begun works in a list until a poll finds them due and runs what finishes them. Beginning
 * another or leaving drops the player's work unfinished, but still closes its request.
 */
#include "testservers/rules/WorkRules.h"

#include "messages/world/Timer.h"

namespace TestServers {

void WorkRules::Begin(Session& session, std::uint32_t request, float seconds, std::function<void()> finish) {
    OnLeave(session);
    session.SendBracket(request);
    session.Send(Messages::Timer{seconds}, request);
    _works.push_back({&session, request, _server.Now() + seconds, std::move(finish)});
}

void WorkRules::BeginAt(const Buildings::Building& building, Session& session, std::uint32_t request, float seconds,
                        std::function<void(Buildings::Building&)> finish) {
    // The building is remembered by its id, since a reference could dangle by the time the work is
    // done.
    Begin(session, request, seconds, [this, finish = std::move(finish), id = building.Look.EntityId] {
        if (Buildings::Building* there = _server.Buildings->Find(id))
            finish(*there);
    });
}

void WorkRules::Begin(Session& session, float seconds, std::function<void()> finish) {
    OnLeave(session);
    _works.push_back({&session, 0, _server.Now() + seconds, std::move(finish)});
}

void WorkRules::OnLeave(Session& session) {
    std::erase_if(_works, [&session](const Work& work) {
        if (work.Player != &session)
            return false;
        if (work.Request)
            session.SendBracket(work.Request);
        return true;
    });
}

void WorkRules::OnPoll() {
    // Due works leave the list before any of them finishes, because Finish may call Begin, which
    // changes _works. The closing bracket comes after Finish, so whatever that sends under the
    // request still falls inside.
    std::vector<Work> done;
    std::erase_if(_works, [&, now = _server.Now()](const Work& work) {
        if (work.DoneAt > now)
            return false;
        done.push_back(work);
        return true;
    });
    for (const Work& work : done) {
        MessageServer::Survive("Somebody's work fails", work.Finish);
        if (work.Request)
            work.Player->SendBracket(work.Request);
    }
}
}

#pragma once

#include <functional>

#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class WorkRules;

// What players grow on their fields.
class FarmRules : public Rules {
public:
    FarmRules(GameServer& server, WorkRules& works);

    bool IsOfHome() const override { return true; }
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;

private:
    using Building = Buildings::Building;

    // He works at the field for a moment. What comes of it happens only if the field, or the plant, is still there.
    void Work(Session& session, const Building& field, std::uint32_t request, std::function<void(Building&)> finish);
    void Tend(Session& session, const Building& field, std::uint32_t request,
              std::function<void(Messages::Farming&)> help);
    void TellCrop(const Building& field) const;

    GameServer& _server;
    Buildings& _buildings;
    WorkRules& _works;
};
}

#pragma once

#include <functional>
#include <map>
#include <string>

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
    void OnPoll() override;  // plants grow

private:
    using Building = Buildings::Building;
    struct Crop {
        const char* Seed;
        const char* Harvest;                      // what is gathered there when it is ripe
        const char *Sprout, *Green, *RipeSprite;  // as it stands on the field
    };
    static const Crop Crops[];

    // He works at the field for a moment. What comes of it happens only if the field, or the plant, is still there.
    void Work(Session& session, const Building& field, std::uint32_t request, std::function<void(Building&)> finish);
    void Tend(Session& session, const Building& field, std::uint32_t request,
              std::function<void(Messages::Farming&)> help);
    void TellCrop(const Building& field) const;
    const Crop* CropOf(const Building& field) const;  // null when nothing is known of what grows there

    GameServer& _server;
    Buildings& _buildings;
    WorkRules& _works;
    std::map<std::string, const Crop*> _sown;  // by field
};
}

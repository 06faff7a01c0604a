#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "testservers/rules/Rules.h"

namespace Messages {
struct Collectible;
struct Generator;
struct ToolNeeded;
}
struct Point2;

namespace TestServers {

class GameServer;

// What plants and rocks yield, and how long it takes. What has nothing left to give is gone.
class GatheringRules : public Rules {
public:
    explicit GatheringRules(GameServer& server);
    ~GatheringRules() override;

    void OnLeave(Session& session) override;
    void OnDepart(Session& session) override { OnLeave(session); }
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    void OnPoll() override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

    // How far a player has learned a skill.
    std::function<int(const Session&, const std::string& skill)> LevelOf = [](const auto&, const auto&) { return 0; };

    bool IsGone(const std::string& regionId, const Point2& tile) const;  // somebody has taken all of it

private:
    void Clear(Session& session, const std::string& entityId, const Point2& tile);
    void Grow();
    struct Data;
    struct Work;

    void ServeTools();  // for developers: gathering without an object
    std::string EntityIdOf(const Session& session, const std::string& entityId, const Point2& tile) const;
    std::vector<Messages::Generator> GeneratorsOf(const std::string& collectible) const;
    Messages::Collectible& YieldOf(const std::string& entityId, const std::string& collectible);
    // The land there is his or nobody's, or its owner lets him take what grows on it.
    bool MayGather(const Session& session, const std::string& entityId, const Point2& tile) const;
    Messages::Collectible SeenBy(const Session& session, Messages::Collectible yield, const Point2& tile) const;
    bool HasTool(Session& session, const std::string& toolId, const Messages::Generator& generator) const;
    Messages::ToolNeeded ToolsFor(const Session& session, const Messages::Generator& generator) const;
    void Finish(const Work& work);

    GameServer& _server;
    const std::unique_ptr<const Data> _data;
    std::map<std::string, Messages::Collectible> _yields;                // by entity id
    std::map<const Session*, Work> _works;                               // what each player does now
    std::map<std::string, std::map<std::pair<int, int>, double>> _gone;  // when it grows again, by island and tile
    std::string _lackingSkill;
};
}

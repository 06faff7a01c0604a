/*
 * Declares the rules for crafting, dyeing, repairing and workbenches, which plug into the server
 * through the overrides of Rules. Work in hand is kept per session, as a time, a request number
 * and a function to finish with. Likes and levels are keyed by strings instead, so they don't
 * depend on a session object staying alive.
 */
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/WorldPosition.h"
#include "testservers/Belongings.h"
#include "testservers/rules/Rules.h"

namespace Messages {
// A forward declaration is enough, since the header names it only inside a reference parameter.
// Code that calls MayUse needs the full type.
struct PropKey;
}

namespace Yaml {
struct Recipe;
}

namespace TestServers {

class GameServer;

// What players make out of their things, by hand and at workbenches. They also dye and repair them here.
class CraftRules : public Rules {
public:
    explicit CraftRules(GameServer& server);
    // Must be defined where Data is complete, because destroying _data deletes it.
    ~CraftRules() override;

    void OnLeave(Session& session) override;
    void OnPoll() override;

private:
    using Materials = engine::OrderedMap<std::string, Belongings::Ids>;  // by slot
    struct Data;
    struct Likes {
        std::set<std::string> Recipes, Blueprints;
    };
    struct Work {  // that a player does now
        // Belongs with Request and Finish: they describe one piece of work and have to be replaced
        // together.
        double DoneAt = 0;
        std::uint32_t Request = 0;
        std::function<void()> Finish;
        WorldPosition Place;
    };

    void ServeLists();
    void ServeCrafts();
    void ServeDyes();
    void ServeRepairs();
    void ServeWorkbenches();

    void SendRecipes(Session& session, std::uint32_t request);
    void SendBlueprints(Session& session, std::uint32_t request);
    int LevelOf(Session& session, const Materials& materials);
    bool MayUse(Session& session, const std::optional<Messages::PropKey>& workbench, std::uint32_t request);
    bool UseUp(Session& session, const Materials& materials, std::uint32_t request);
    void Modify(Session& session, const Materials& materials, std::uint32_t request);
    static Messages::Item Sharpen(Messages::Item item);
    void Begin(Session& session, std::uint32_t request, float seconds, std::function<void()> finish);
    void Craft(Session& session, const std::string& recipeId, const Materials& materials, std::uint32_t request);
    void Entrust(Session& session, const std::string& recipeId, const Materials& materials,
                 const std::string& workbench, std::uint32_t request);
    Belongings::Items Make(const Yaml::Recipe& recipe, int level);
    void Stain(Session& session, int channel, const Materials& materials, std::uint32_t request, bool bleaches);
    Messages::Item* Find(Session& session, const std::string& id);

    GameServer& _server;
    const std::unique_ptr<const Data> _data;
    std::map<std::string, Likes> _likes;  // by player
    // A map, so at most one work per session. The key is a raw pointer: an entry must not outlive
    // its session.
    std::map<Session*, Work> _works;
    std::map<std::string, int> _levels;  // of what workbenches make, by its id
    int _crafts = 0;
};
}

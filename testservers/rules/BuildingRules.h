#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "messages/buildings/Artifact.h"
#include "messages/items/Item.h"
#include "testservers/rules/Rules.h"

namespace R7Network {
struct PacketHeader;
}

namespace TestServers {

class GameServer;
class PetRules;

// The buildings of the island: those that have always been there, and what players build, use and take down.
class BuildingRules : public Rules {
public:
    BuildingRules(GameServer& server, PetRules& pets);
    ~BuildingRules() override;

    bool IsOfHome() const override { return true; }
    void OnEnter(Session& session) override;
    void OnLeave(Session& session) override;
    void OnDepart(Session& session) override { OnLeave(session); }
    void OnChunk(Session& session, const Point2& chunk) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    bool OnPutIn(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) override;
    void OnPoll() override;
    // "ram": the nearest building takes a blow, or the nearest of a kind: "ram campfire". The fourth brings it down.
    // "prop": a new one stands there at once.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    struct Data;
    struct Building {
        Messages::AppearArtifact Look;  // as players are told of it
        std::string Blueprint;
        engine::OrderedMap<std::string, std::vector<Messages::Item>> Materials;  // by slot
        engine::OrderedMap<std::int32_t, Messages::Item> AddOns;                 // by wall
        double ReadyAt = 0;                                                      // of a trap or a tower
        int Uses = 0;
    };
    struct Work {
        Session* Player;
        std::uint32_t Request;  // whose answer goes on until it is done; 0 for none
        double DoneAt;
        std::function<void()> Finish;
    };

    bool PutUp(Session& session, const std::vector<std::string>& words);  // false for an unknown kind
    void Ram(const Session& session, const std::string& blueprint);

    Building& Place(const std::string& blueprint, const Point2& tile, const Point2& size,
                    Shared::Artifact::Rotation rotation, const std::string& founder);
    Building* Find(const std::string& id);
    Building* At(const Point2& tile);
    bool IsFree(const Point2& tile, const Point2& size, bool isInside);
    void Remove(Building& building);
    void Tell(const Building& building);      // its state
    void TellLook(const Building& building);  // how it looks
    bool HasMaterials(const Building& building) const;
    void Raise(Building& building) const;
    void Finish(Building& building);
    void Complete(Building& building);  // and tells everybody
    void Renew(Building& building);     // as good as new, too
    void Appear(Session& session, const Building& building) const;

    void Watch();
    void WatchTrap(Building& building);
    void WatchTower(Building& building);
    static bool IsOf(const Session& player, const Building& building);        // he founded it
    float DistanceOf(const Session& player, const Building& building) const;  // in tiles

    // The player works for some seconds, unless he walks away.
    void Take(Session& session, std::uint32_t request, float seconds, std::function<void()> finish);

    // Answers a request about a building that is there.
    template <class T, class Answer>
    void On(Answer answer);

    void AnswerConstruction();
    void AnswerUse();
    void AnswerRepairs();
    void AnswerFarms();
    void AnswerCapsules();
    void AnswerCatapults();
    void AnswerCages();

    GameServer& _server;
    PetRules& _pets;
    const std::unique_ptr<const Data> _data;
    std::map<std::string, Building> _buildings;  // by entity id
    std::map<std::string, Point2> _views;        // the chunk where each player is
    std::vector<Work> _works;
    int _made = 0;
    double _watchAt = 0;
};
}

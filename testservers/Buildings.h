#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "gamedata/InteractionVerbs.h"
#include "messages/buildings/Artifact.h"
#include "messages/items/Item.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "shared/Estate.h"
#include "testservers/GameServer.h"

namespace Yaml {
struct ArtifactPrototype;
struct Blueprint;
}

namespace Messages {
struct Touched;
}

namespace TestServers {

class EstateRules;

// What stands on the home island: what has always been there, and what players have built since. Rules change it and
// tell the players.
class Buildings {
public:
    struct Building {
        Messages::AppearArtifact Look;  // as players are told of it
        std::string Blueprint;
        engine::OrderedMap<std::string, std::vector<Messages::Item>> Materials;  // by slot
        engine::OrderedMap<std::int32_t, Messages::Item> AddOns;                 // by wall
        std::vector<Messages::Item> Contents;                                    // of a chest
        double ReadyAt = 0;                                                      // of a trap or a tower
        int Uses = 0;

        bool Covers(const Point2& tile) const;
    };

    static constexpr const char* Visitor = "visitor";  // a founder that means whoever looks
    static const char* const IsGone;                   // what whoever asks for such a building reads

    explicit Buildings(GameServer& server);
    ~Buildings();

    std::map<std::string, Building> All;  // by entity id
    Building* Find(const std::string& id);
    Building* At(const Point2& tile);
    bool IsFree(const Point2& tile, const Point2& size, bool isInside);
    std::vector<Point2> FreeTilesAround(const Building& house);  // where somebody can stand
    float RoomAround(const WorldPosition& place) const;          // to the nearest one that stands in the way of animals
    std::map<std::string, std::string> Seats;                    // who rests, or did when he left, by furniture
    bool IsSeatTaken(const Point2& tile);                        // somebody rests there
    const Building* SeatOf(const std::string& playerId);         // null for who rests nowhere

    const Yaml::Blueprint& BlueprintOf(const std::string& name) const;
    const Yaml::ArtifactPrototype* PrototypeOf(std::string_view blueprint) const;  // null when nobody can build it
    const Yaml::ArtifactPrototype* PrototypeOf(int entityType) const;
    bool Has(const Building& building, std::string_view component) const;
    static bool IsOf(const Session& player, const Building& building);     // he founded it
    bool IsMaster(const Session& player, const Building& building) const;  // or owns the land

    EstateRules* Land = nullptr;  // on which they stand
    using Rights = Shared::Estate::AccessRights;
    using Verb = InteractionData::Interaction;
    // What the owner of the land has to let others do for it: one of these. Menus and answers go by the same.
    static Rights NeededFor(Verb verb);
    static constexpr Rights GiveOrTake =
        static_cast<Rights>(static_cast<int>(Rights::Give) | static_cast<int>(Rights::Take));
    // Of what a touched building offers, he sees in grey what its owner doesn't allow him.
    void GreyOut(const Session& player, Messages::Touched& touched) const;
    bool MayTakeDown(const Session& player, const Building& building) const;
    // False, and he is told, when its owner doesn't allow that.
    bool Allows(Session& player, const Building& building, Rights right, std::uint32_t request) const;
    // The same for whatever has that id; nobody owns what is no building.
    bool Allows(Session& player, const std::string& id, Rights right, std::uint32_t request);
    // The same when he has taken as many things out of it as he may for now; else these are counted.
    bool Ration(Session& player, Building& building, int count, std::uint32_t request) const;

    // A building begins as a site. It is raised, and stands as soon as it is finished.
    Building& Place(const std::string& blueprint, const Point2& tile, const Point2& size,
                    Shared::Artifact::Rotation rotation, const std::string& founder);
    void Raise(Building& building) const;
    void Finish(Building& building) const;
    void Renew(Building& building) const;
    void Plant(Building& field, const std::string& crop, const ServerText& name) const;
    static void SetAddOns(Building& building, engine::OrderedMap<std::int32_t, Messages::Item> things);  // by wall
    void Remove(Building& building);
    void Replace(const Building& building) const;  // players see a new one in its place

    void Tell(const Building& building) const;      // its state
    void TellLook(const Building& building) const;  // how it looks

    // Says what answers a request about a building that is there, from those who may do that with it.
    template <class T, class Answer>
    void On(Verb verb, Answer answer) {
        _server.On<T>([this, answer, right = NeededFor(verb)](Session& session, const T& message,
                                                              const R7Network::PacketHeader& header) {
            Building* building = Find(message.EntityId);
            if (!building)
                session.Refuse(IsGone, header.Seq);
            else if (Allows(session, *building, right, header.Seq))
                answer(session, *building, message, header.Seq);
        });
    }

    // The same from everybody.
    template <class T, class Answer>
    void On(Answer answer) {
        On<T>(Verb::None, std::move(answer));
    }

    static void RefuseStranger(Session& session, std::uint32_t request);
    // The same for what only its master may do.
    template <class T, class Answer>
    void OnOwn(Answer answer) {
        On<T>([this, answer](Session& session, Building& building, const T& message, std::uint32_t request) {
            if (IsMaster(session, building))
                answer(session, building, message, request);
            else
                RefuseStranger(session, request);
        });
    }

private:
    struct Data;

    GameServer& _server;
    const std::unique_ptr<const Data> _data;
    int _made = 0;
};
}

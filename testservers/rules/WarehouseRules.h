#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct Warehouse;
}

namespace TestServers {

// The camp's store: shelves with names, for everybody.
class WarehouseRules : public Rules {
public:
    explicit WarehouseRules(GameServer& server);

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;

    // Throws things away that lie on a shelf.
    void Dump(Session& session, const std::string& owner, const std::string& section, const Belongings::Ids& ids,
              std::uint32_t request);

private:
    using Items = Belongings::Items;
    using Sections = std::vector<std::pair<std::string, Items>>;

    Sections& Of(const std::string& owner);
    Items* Find(const std::string& owner, const std::string& section);  // null for one that is gone
    void Tell(const std::string& owner, const std::string& section, const Items& added, const Belongings::Ids& removed);
    Messages::Warehouse SectionsOf(const std::string& owner);

    // Says what answers a request, from those who have that right where the store stands.
    template <class T, class Answer>
    void On(Buildings::Rights right, Answer answer) {
        _server.On<T>([this, right, answer](Session& session, const T& message, const R7Network::PacketHeader& header) {
            if (_server.Buildings->Allows(session, message.EntityId, right, header.Seq))
                answer(session, message, header);
        });
    }
    void AnswerItems();
    void AnswerSections();

    GameServer& _server;
    std::map<std::string, Sections> _warehouses;  // by building
};
}

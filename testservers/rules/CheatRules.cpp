/*
 * Splits a cheat line at whitespace and offers the words to the server first, then tries the
 * commands known here. Answer returns the text to show, and an empty string stands for failure,
 * which goes back to the player as an unknown cheat. The switches it turns are kept by player id,
 * and the client can ask for them separately.
 */
#include "testservers/rules/CheatRules.h"

#include <cstdlib>
#include <sstream>

#include "core/Enums.h"
#include "engine/text/Concat.h"
#include "gamedata/Prototypes.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/world/Cheat.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/SurvivalRules.h"

using engine::Concat;
using R7Network::PacketHeader;

namespace TestServers {

CheatRules::CheatRules(GameServer& server, SurvivalRules& bodies) : _server(server), _bodies(bodies) {
    server.On<Messages::Cheat>([this](Session& session, const Messages::Cheat& cheat, const PacketHeader& header) {
        std::istringstream line(cheat._Cheat);
        Words words;
        for (std::string word; line >> word;)
            words.push_back(word);
        // A true result ends the matter here, so the request doesn't get a second reply.
        if (_server.OfferCheat(session, words, header.Seq))
            return;
        // The test for no words must come first, because Answer reads the first word unchecked.
        if (const std::string answer = words.empty() ? "" : Answer(session, words); !answer.empty())
            session.Send(Messages::Info{.Text = {answer}}, header.Seq);
        else
            session.Send(Messages::Error{.TypeName = "UnknownCheat", .Text = {cheat._Cheat}}, header.Seq);
    });
    server.On<Messages::GetCheatFlags>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::CheatFlags flags;
        for (const auto& [name, isOn] : _flags[session.PlayerId])
            flags.Flags[name] = isOn;
        session.Send(flags, header.Seq);
    });
}

std::string CheatRules::Answer(Session& session, const Words& words) {
    const std::string& word = words.front();
    // For example, "it axe 5 3 40" makes three axes of level 5 with durability 40, if "axe" is a
    // known prototype. The count is 1 when left out, and a count that isn't a number reads as 0.
    if (word == "it" && words.size() >= 3) {  // what, its level, how many, and how worn: 10 of 100
        static const auto prototypes = World::Read<Yaml::PrototypeYaml>("/assets/item/prototype_data");
        if (!prototypes.Contains(words[1]))
            return {};
        std::vector<Messages::Item> things;
        for (int left = words.size() > 3 ? std::atoi(words[3].c_str()) : 1; left > 0; --left)
            things.push_back(_server.Things().Make(words[1], std::atoi(words[2].c_str())));
        if (words.size() > 4)
            for (Messages::Item& thing : things)
                thing.Durability = std::make_shared<const Gauge>(
                    100.0f, 0.0f, Gauge::Nodes{{0, static_cast<float>(std::atoi(words[4].c_str()))}});
        _server.Things().Give(session, things);
        return Concat("made ", words[1]);
    }
    if (word == "m" && words.size() == 3) {
        Move(session, words);
        return "moved";
    }
    if (word == "do" && words.size() >= 2) {  // as if he had: "do hunt 2003"
        _server.Did(session, words[1], words.size() > 2 ? words[2] : std::string());
        return "done";
    }
    if (word == "earn" && words.size() >= 2) {  // "earn 500", "earn 500 Gem"
        using Shared::Economy::Currency;
        // Without a name the currency is TStone. A name that isn't in the enum gives the empty
        // answer.
        const auto currency = words.size() > 2 ? Utils::Extensions::TryEnum<Currency>(words[2]) : Currency::TStone;
        if (!currency)
            return {};
        _server.Things().Earn(session, *currency, std::atoi(words[1].c_str()));
        return "earned";
    }
    // The second word must be present but isn't read, since the cheat is a switch. A missing flag
    // starts as false, so the first use turns it on.
    if (word == "god" && words.size() == 2) {
        bool& isOn = _flags[session.PlayerId]["god_mode"];
        isOn = !isOn;
        _bodies.Protect(session, isOn);
        return isOn ? "god mode on" : "god mode off";
    }
    return {};
}

void CheatRules::Move(Session& session, const Words& words) {
    const Point2 tile(std::atoi(words[1].c_str()), std::atoi(words[2].c_str()));
    // This just tells the client to warp; no position is stored here.
    session.Send(Messages::Teleported{tile, Shared::Teleport::TeleportType::Warp});
}
}

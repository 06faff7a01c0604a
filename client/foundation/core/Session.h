#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Ref.h"
#include "engine/types/OrderedMap.h"
#include "gamedata/ExploreData.h"

namespace engine {
class Component;
}
namespace Messages {
struct Options;
}

// Who plays, where, and on which servers; and what happens to that. `GameManager` leads it, everybody may listen.
class Session {
public:
    enum class EmigratedType { None, Explore, Warp, FromSafeHouse };  // how the player leaves the island
    using Storage = engine::OrderedMap<std::string, std::vector<std::uint8_t>>;

    static inline std::string PlayerId;
    static inline std::string AccountId;  // the publisher's, which players read
    static inline std::string SessionToken;
    static inline std::string GatewayUrl;
    static inline std::string ClusterKey;
    static inline std::string LastEvictedMsg;  // why the player was sent back to the title
    static inline EmigratedType Emigrated = EmigratedType::None;
    static inline bool IsPlayerIdSelected = false;   // before the title came: it goes on without asking
    static inline bool PrologueToBeSkipped = false;  // by who has seen it: he goes straight to his new character
    static ExploreData::Region Region;
    static bool IsReady() { return _isReady; }  // the server answered that the player is in the game
    static bool IsPrologueMode() { return _isPrologueMode; }

    static bool IsSceneName(std::string_view name);
    static bool IsMainScene() { return IsSceneName("Main"); }
    static bool IsTitleScene() { return IsSceneName("Title"); }
    static bool IsSceneClosing();  // on the way back to the title, or at the program's end

    static std::string GetLastErrors();  // the codes of the last server errors, for problem reports
    static void MoveToTitle() { GivenUp(); }

    // Calls an operation of `owner` as soon as the player is in the game, which may be now; else whenever he gets
    // there. However often it is asked for, it is called once.
    template <class Owner>
    static void AddOnReady(Owner& owner, void (Owner::*action)()) {
        AddOnReady(owner, static_cast<Action>(action));
    }

    // What happens to the session. A listener that fails does not keep the others from hearing.
    static engine::Signal<> MainSceneLoaded;
    static engine::Signal<> MainSceneClosed;
    static engine::Signal<const Storage&> StorageLoaded;
    static engine::Signal<const Messages::Options&> OptionsLoaded;
    static engine::Signal<> YamlLoaded;
    static engine::Signal<> PreReconnect;
    static engine::Signal<> PostReconnect;
    static engine::Signal<> Ready;
    static engine::Signal<> Arrived;  // the island is there, and the server waits to hear that the player is ready
    static engine::Signal<const std::string&, const std::string&>
        Happened;                     // what no other signal tells: "pet", "dead"
    static engine::Signal<> GivenUp;  // whoever waits for the game in vain asks to go back to the title

    // A component that outlives scenes, for routines and delayed calls that do so too; null while there is none.
    static engine::Component* Keeper();

protected:
    static inline bool _isReady = false;
    static inline bool _isPrologueMode = false;
    static engine::Ref<engine::Component> _keeper;
    static inline std::deque<std::string> _lastErrors;

private:
    using Action = void (engine::Component::*)();

    static void AddOnReady(engine::Component& owner, Action action);
};

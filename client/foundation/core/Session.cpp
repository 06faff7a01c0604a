/*
 * Defines the signals and shared state of the one session, and the few queries about it that need
 * the engine. All of it is static, so there is a single session per program, and listeners attach
 * to the signals without holding an object. Work that must wait until the player is in the game
 * goes through `AddOnReady`, which either runs it at once or leaves it with `Ready`.
 */
#include "core/Session.h"

#include <vector>

#include "core/KSingleton.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/World.h"
#include "engine/text/Utf8.h"

ExploreData::Region Session::Region;
engine::Signal<> Session::MainSceneLoaded;
engine::Signal<> Session::MainSceneClosed;
engine::Signal<const Session::Storage&> Session::StorageLoaded;
engine::Signal<const Messages::Options&> Session::OptionsLoaded;
engine::Signal<> Session::YamlLoaded;
engine::Signal<> Session::PreReconnect;
engine::Signal<> Session::PostReconnect;
engine::Signal<> Session::Ready;
engine::Signal<> Session::Arrived;
engine::Signal<const std::string&, const std::string&> Session::Happened;
engine::Signal<> Session::GivenUp;
engine::Ref<engine::Component> Session::_keeper;

bool Session::IsSceneName(std::string_view name) {
    return engine::Scenes::Current().Name() == name;
}

engine::Component* Session::Keeper() {
    return _keeper ? &*_keeper : nullptr;
}

bool Session::IsSceneClosing() {
    return KSingletonHelper::IsSceneClosing;
}

// Picks up to six characters behind the marker in each stored error and skips errors without it.
// Two errors with the codes 100234 and 100250 give "(100234, 100250)" and a line break; without
// any code the text is empty, with no brackets. Characters are taken as UTF-8, so none is cut in
// half.
std::string Session::GetLastErrors() {
    static constexpr std::string_view marker = "오류코드: ";
    constexpr int codeLength = 6;
    std::string codes;
    for (const std::string& error : _lastErrors) {
        const std::size_t place = error.find(marker);
        if (place == std::string::npos)
            continue;
        codes += codes.empty() ? "(" : ", ";
        std::string_view rest = std::string_view(error).substr(place + marker.size());
        for (int i = 0; i < codeLength && !rest.empty(); ++i)
            engine::AppendUtf8(codes, engine::TakeCharacter(rest));
    }
    return codes.empty() ? codes : codes + ")\n";
}

void Session::AddOnReady(engine::Component& owner, Action action) {
    // When the player is already in the game, the action runs now and is not registered, so a
    // later `Ready` does not repeat it.
    if (_isReady)
        return (owner.*action)();
    struct Waiting {
        engine::Ref<engine::Component> Owner;
        Action Call;
        engine::Signal<>::Id Id;
    };
    // One list for all owners. It remembers the signal ids, which are needed to take a listener
    // off `Ready` again.
    static std::vector<Waiting> waiting;
    // Entries of owners that are gone leave, and so does an earlier request for the same action of
    // the same owner. This has to come before the new entry is added, or the action would be
    // called twice.
    std::erase_if(waiting, [&](const Waiting& other) {
        const bool isReplaced = !other.Owner || (other.Owner == &owner && other.Call == action);
        if (isReplaced)
            Ready.Remove(other.Id);
        return isReplaced;
    });
    waiting.push_back({&owner, action, Ready.Add(owner, action)});
}

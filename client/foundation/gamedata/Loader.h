#pragma once

#include <string>
#include <vector>

#include "core/CoroutineBinder.h"
#include "gamedata/Document.h"

namespace Yaml::Util {

// Fetches the design data from the gateway, all documents at once, and hands each to the table or the game system that
// keeps it.
class Loader {
public:
    enum class State { None, Loading, Succees, Failure };

    static void Load(engine::Component& owner);  // runs as long as its owner lives; a load before it ends
    static void Stop();

    static inline std::vector<Document> Documents;  // all that are fetched, in this order

    static inline State LoadState = State::None;
    static inline std::string Error;    // the address of a document that can't be had, or what went wrong with it
    static inline bool Cached = false;  // documents that have not changed may stay; false reads all of them anew

private:
    static engine::Routine Run();

    static inline CoroutineBinder _loading;
};
}

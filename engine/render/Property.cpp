#include "engine/render/Property.h"

#include <deque>
#include <map>
#include <mutex>

namespace engine {

namespace {
struct Names {
    std::mutex Mutex;              // materials are also read on other threads
    std::deque<std::string> ById;  // texts stay where they are
    std::map<std::string_view, int> Ids;
};

Names& TheNames() {
    static Names* names = new Names;  // properties are also used by what ends with the process
    return *names;
}
}

Property::Property(std::string_view name) {
    Names& names = TheNames();
    const std::lock_guard lock(names.Mutex);
    const auto found = names.Ids.find(name);
    if (found != names.Ids.end()) {
        _id = found->second;
        return;
    }
    _id = static_cast<int>(names.ById.size());
    names.Ids.emplace(names.ById.emplace_back(name), _id);
}

const std::string& Property::Name() const {
    const std::lock_guard lock(TheNames().Mutex);
    return TheNames().ById[static_cast<std::size_t>(_id)];
}
}

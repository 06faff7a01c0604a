#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/AsyncCachedDictionary.h"
#include "core/GameSystem.h"
#include "messages/world/Region.h"

// Islands by id, asked of the server once. Those that it does not know have an empty id.
class Regions : public GameSystem<Regions> {
public:
    using OnRegions = std::function<void(const std::vector<Messages::Region>&)>;

    static void GetRegion(const std::string& id, std::function<void(const Messages::Region&)> onRegion);
    static void GetRegions(const std::vector<std::string>& ids, OnRegions onRegions);  // in the same order

private:
    using Known = Utils::AsyncCachedDictionary<std::string, Messages::Region>;

    void Ask(const std::string& id, const Known::Answer& answer);

    Known _known{
        [this](const std::string& id, const Messages::Region&, const Known::Answer& answer) { Ask(id, answer); }};
};

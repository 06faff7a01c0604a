/*
 * Turns the message about an island into a value of the client's own, whose role is fixed when it
 * is made.
 */
#pragma once

#include <string>

#include "messages/world/Region.h"

namespace ExploreData {

// An island as the client knows it.
class Region {
public:
    // Both arguments may be left out, so this is the default constructor too: role Invalid and
    // empty ids.
    explicit Region(Shared::Region::Role role = Shared::Region::Role::Invalid, std::string templateId = {})
        : TemplateId(std::move(templateId)), _role(role) {}
    explicit Region(const Messages::Region& region)
        : Id(region.Id),
          TerrainId(region.TerrainId),
          TemplateId(region.TemplateId),
          Name(region.Name),
          CreatedAt(region.CreatedAt),
          _role(region.Role) {}

    std::string Id;
    std::string TerrainId;
    std::string TemplateId;
    std::string Name;
    double CreatedAt = 0;

    Shared::Region::Role Role() const { return _role; }

private:
    Shared::Region::Role _role;
};
}

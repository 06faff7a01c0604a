#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "core/Gettext.h"
#include "core/Point2.h"
#include "messages/world/Region.h"
#include "shared/Economy.h"

namespace engine {
class SceneObject;
}
namespace Yaml {
class RegionTemplate;
}
struct Money;

// Islands and the ways between them, as the client knows them.
namespace ExploreData {

// An island as the gateway's documents about players have it.
struct RegionJson {
    std::string Id;
    Gettext Name;
    std::string TemplateId;
    std::string TerrainId;
    double CreatedAt = 0;
    Shared::Region::Role Role = Shared::Region::Role::Invalid;
    REFLECTED
};

// One island. Those that are still to be found have no id yet.
class Region {
public:
    using RoleType = Shared::Region::Role;

    explicit Region(RoleType role = RoleType::Invalid, std::string templateId = {});
    explicit Region(const Messages::Region& region);
    explicit Region(const RegionJson& region);

    std::string Id;
    std::string Name;
    std::string TemplateId;
    std::string TerrainId;
    double CreatedAt = 0;                                  // server time
    std::shared_ptr<const Yaml::RegionTemplate> Template;  // null when the design data has none

    const std::string& GetEmblem() const { return _emblem; }
    RoleType Role() const;  // its own, else that of its template
    int Level() const;
    Shared::Region::Biome MajorBiome() const;
    bool IsUnstable() const { return _role == RoleType::Risky || _role == RoleType::Outpost; }

    // How far the player has come when he is here. True for islands of an unknown role.
    bool IsAfterTutorial() const;
    bool IsAfterSafeHouse() const;
    bool IsAfterRural() const;

    double DestroyAt() const;  // server time; 0 for islands without a template
    double RemaingTime() const;
    bool IsNew() const;  // not an hour old

    // Puts the sign of such islands below `parent`, in place of what is there. Null when there is no sign at all.
    static engine::SceneObject* InstantiateIcon(engine::SceneObject& parent, std::string_view emblem);

private:
    void Init(std::string templateId);

    RoleType _role;
    std::string _emblem;
};

// A way to an island from the port where the player is.
struct Route {
    ExploreData::Region Region;
    int Price = 0;
    Shared::Economy::Currency CurrencyType = Shared::Economy::Currency::TStone;

    explicit Route(ExploreData::Region region) : Region(std::move(region)) {}
    Route(const Messages::Region& region, const Money* price);

    // Any biome will do when that is Invalid.
    bool IsTargetRegion(Shared::Region::Role role, Shared::Region::Biome biome, int level) const;
};

// The port that the player sails from.
struct Port {
    std::string Id;
    std::string Name;
    Point2 Tile;
    ExploreData::Region Region;
};
}

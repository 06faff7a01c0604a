/*
 * Answers questions about the islands from two documents, each read once on first use and kept
 * from then on. Find and OfTemplate search the islands by id and by template, and Like tries both
 * to find one that resembles a given region.
 */
#include "testservers/Archipelago.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/types/Reflect.h"
#include "gamedata/Regions.h"
#include "testservers/World.h"

// A specialization has to come before its first use, and the reflections below have Spots in them.
template <>
struct engine::TypeMaker<TestServers::Spot> : engine::TupleMaker<TestServers::Spot, int, 2> {};

namespace TestServers {

REFLECT(Place, Type, Tile, IsKnown)
REFLECT(Isle, Id, Terrain, Template, Name, Price, Landing, Cargo, Places, Biocoms, Animals)

Messages::Region Isle::Region() const {
    // The first call sets the time, and the islands share it.
    static const double born = engine::UtcNow();
    return {
        .Id = Id, .TerrainId = Terrain, .TemplateId = Template, .Name = ServerText::MessageId(Name), .CreatedAt = born};
}

namespace Archipelago {
const std::vector<Isle>& All() {
    static const auto all = World::Read<std::vector<Isle>>("/voyages");
    return all;
}

const Isle* Find(std::string_view id) {
    const auto found = std::ranges::find(All(), id, &Isle::Id);
    return found == All().end() ? nullptr : &*found;
}

const Isle* OfTemplate(std::string_view id) {
    const auto found = std::ranges::find(All(), id, &Isle::Template);
    return found == All().end() ? nullptr : &*found;
}

const Isle& Like(const Messages::Region& region) {
    const Isle* known = Find(region.Id);
    const Isle* alike = known ? known : OfTemplate(region.TemplateId);
    // The last resort is the first island, so the document needs at least one.
    return alike ? *alike : All().front();
}

Shared::Region::Role RoleOf(const std::string& templateId) {
    static const auto templates = World::Read<Yaml::RegionTemplateDict>("/assets/region_templates");
    const auto* known = templates.Find(templateId);
    return known ? known->Role : Shared::Region::Role::Invalid;
}
}
}

/*
 * Builds the client's view of islands and routes from server messages, JSON records or a bare
 * template id. Each Region constructor ends in Init, which looks up the template; level, biome,
 * lifetime and emblem come from there and fall back to neutral values without one. Times are
 * compared with the server time that the frontend connection predicts. Route wraps a Region with a
 * price and can be matched against a wanted destination.
 */
#include "gamedata/ExploreData.h"

#include "core/GettextType.h"
#include "engine/documents/Document.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/Regions.h"
#include "net/Connections.h"
#include "net/Money.h"

using engine::Concat;

namespace ExploreData {

REFLECT(RegionJson, Id, Name, TemplateId, TerrainId, CreatedAt, Role)

Region::Region(RoleType role, std::string templateId) : _role(role) {
    // Here the template's role replaces the one passed in. The other two constructors keep the
    // role they are given, and Role() turns to the template only when that is Invalid.
    Init(std::move(templateId));
    if (Template)
        _role = Template->Role;
}

Region::Region(const Messages::Region& region)
    : Id(region.Id), Name(region.Name), TerrainId(region.TerrainId), CreatedAt(region.CreatedAt), _role(region.Role) {
    Init(region.TemplateId);
}

Region::Region(const RegionJson& region)
    : Id(region.Id), Name(region.Name), TerrainId(region.TerrainId), CreatedAt(region.CreatedAt), _role(region.Role) {
    Init(region.TemplateId);
}

void Region::Init(std::string templateId) {
    TemplateId = std::move(templateId);
    if (TemplateId.empty())
        return;
    // The lookup can come back null; the emblem then stays empty, and the methods below test
    // Template before they use it.
    Template = Yaml::RegionTemplateDict::Get(TemplateId);
    if (Template)
        _emblem = Template->Emblem;
}

Region::RoleType Region::Role() const {
    return _role == RoleType::Invalid && Template ? Template->Role : _role;
}

int Region::Level() const {
    return Template ? Template->Level : 0;
}

Shared::Region::Biome Region::MajorBiome() const {
    return Template ? Template->MajorBiome() : Shared::Region::Biome::Invalid;
}

bool Region::IsAfterTutorial() const {
    return Role() != RoleType::Tutorial;
}

bool Region::IsAfterSafeHouse() const {
    return IsAfterTutorial() && Role() != RoleType::Safehouse;
}

// Each step includes the one before. A Rural island is past the tutorial and the safe house, but
// not past this.
bool Region::IsAfterRural() const {
    return IsAfterSafeHouse() && Role() != RoleType::Rural;
}

double Region::DestroyAt() const {
    return Template ? CreatedAt + Template->ExpiresIn : 0;
}

// Created at 1000 with an ExpiresIn of 3600, an island has 600 seconds left at 4000. The value
// turns negative once the time is over, and 0 can also mean that there is no template.
double Region::RemaingTime() const {
    return Template ? DestroyAt() - Connections::Frontend().GetPredictedServerTime() : 0;
}

bool Region::IsNew() const {
    constexpr double Hour = 3600;
    return Connections::Frontend().GetPredictedServerTime() - CreatedAt < Hour;
}

engine::SceneObject* Region::InstantiateIcon(engine::SceneObject& parent, std::string_view emblem) {
    // Done before the search, so the old children are destroyed even when no new icon is found.
    for (engine::SceneObject* child : parent.Children())
        engine::Destroy(*child);
    // Tries the emblem's own layout, then the common "unknown" one; the first that exists is
    // built.
    for (const std::string_view name : {emblem, std::string_view("unknown")})
        if (const std::string path = Concat("layouts/TerrainIcons/", name); engine::Document::Exists(path))
            return &engine::Document::Load(path)->Build(&parent);
    return nullptr;
}

Route::Route(const Messages::Region& region, const Money* price) : Region(region) {
    // Without a price the defaults stay: 0 in TStone.
    if (price) {
        Price = price->Amount;
        CurrencyType = price->Currency;
    }
}

// The level has to match exactly. An island without a template has level 0 and no known biome, so
// it never fits a named one.
bool Route::IsTargetRegion(Shared::Region::Role role, Shared::Region::Biome biome, int level) const {
    return Region.Role() == role && Region.Level() == level &&
           (biome == Shared::Region::Biome::Invalid || biome == Region.MajorBiome());
}
}

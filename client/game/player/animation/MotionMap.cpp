/*
 * Picks the motion for a piece of work by comparing what the player does with entries of five
 * documents. They are read once, when Instance is first called, and don't change afterwards, so
 * references and pointers into them stay good. Craft, build, rest and ride look up a list or set
 * by name first; gathering goes through all its entries. Where several entries compete, points
 * decide, and whatever finds nothing ends at the default of its document.
 */
#include "player/animation/MotionMap.h"

#include <algorithm>

#include "core/ListExtensions.h"
#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "world/BiomeSpriteInfo.h"

namespace engine {
// Lets the keys of the case-insensitive dictionaries be read as ordinary strings. A specialization
// has to be declared before anything instantiates the template for that type, hence its place
// ahead of the REFLECT lines.
template <>
struct TypeMaker<TextIgnoreCase> {
    static constexpr Type Make() { return MakePlain(Kind::String, sizeof(TextIgnoreCase), "string"); }
};
}

namespace MotionInfo {

REFLECT(RideMotionSet, Mount, DisMount, StandMount, RunMount)
REFLECT(GatheringMotion, tool, resource, animal, size, sprite, type, motion)
REFLECT(Gathering, motions, defaultMotion)
REFLECT(TaggedMotion, Tags, Motion)
REFLECT(Craft, motions, defaultMotion)
REFLECT(Build, motions, defaultMotion)
REFLECT(Rest, motions, default_motions)
REFLECT(Ride, motions, motion_sets, default_motion_set_name)

namespace {

// A document that can't be loaded is logged and gives an empty table, so later lookups fall
// through to defaults that are empty as well.
template <class T>
T Read(const char* name) {
    if (const auto table = engine::Assets::Load<T>(name))
        return *table;
    engine::Log::Error(engine::Concat("Cannot load json file - ", name));
    return {};
}

// An empty list fits whatever it is.
template <class List, class Has>
int Score(const std::optional<List>& wanted, Has has) {
    // A list that the entry leaves out neither helps nor harms. One that is there gives 1 or -1,
    // so a miss doesn't rule the entry out but can be outweighed by other hits.
    if (!wanted)
        return 0;
    return wanted->empty() || std::ranges::any_of(*wanted, has) ? 1 : -1;
}

// The result holds only a view, so it must not outlive the text behind `value`.
auto Equals(std::string_view value) {
    return [value](const std::string& text) { return Utils::Extensions::EqualsIgnoreCase(text, value); };
}

// Entries that want {a, b, c} get 1 + 1 - 1 = 1 from the tags {a, b}. Tags that nobody wanted cost
// nothing, and case matters here.
int CalcTagMatchesScore(const MotionMap::Tags& tags, const std::vector<std::string>& wanted) {
    int score = 0;
    for (const std::string& tag : wanted)
        score += std::ranges::find(tags, tag) != tags.end() ? 1 : -1;
    return score;
}

const TaggedMotion* FindBest(const std::vector<TaggedMotion>& motions, const MotionMap::Tags& tags) {
    const TaggedMotion* best = nullptr;
    // Starting at -1 lets an entry without tags, which scores 0, win when nothing fits better,
    // while one whose only tag is missing stays out. Of equal scores the first in the document
    // wins.
    int bestScore = -1;
    for (const TaggedMotion& motion : motions)
        if (const int score = CalcTagMatchesScore(tags, motion.Tags); score > bestScore) {
            best = &motion;
            bestScore = score;
        }
    return best;
}

WorkMotion ToWorkMotion(const TaggedMotion* motion, const std::string& otherwise) {
    if (!motion || motion->Motion.empty())
        return {otherwise, {}};
    return {motion->Motion[0], motion->Motion.size() > 1 ? motion->Motion[1] : std::string()};
}
}

int GatheringMotion::Valid(std::string_view toolTag, std::string_view resourceId, int animalType,
                           const BiomeSpriteInfo* info, std::string_view gatherSize) const {
    int score = Score(tool, Equals(toolTag)) + Score(resource, Equals(resourceId)) + Score(size, Equals(gatherSize));
    const bool isAnimal = animalType >= 2000 && animalType <= 3000;
    if (isAnimal && animal)
        score += animal->empty() ? 5 : -1;
    // Without `info` the sprite and type lists count for nothing, even if the entry has them.
    if (info)
        score += Score(sprite, [&](const std::string& name) { return info->HasSprite(name); }) +
                 Score(type, [&](int entityType) { return entityType == info->EntityType; });
    return score;
}

const MotionMap& MotionMap::Instance() {
    static const MotionMap map;
    return map;
}

MotionMap::MotionMap()
    : _gatheringMotions(Read<Gathering>("MotionInfos/gathering_motion_map")),
      _craftMotions(Read<Craft>("MotionInfos/craft_motion_map")),
      _buildMotions(Read<Build>("MotionInfos/build_motion_map")),
      _restMotions(Read<Rest>("MotionInfos/rest_motion_map")),
      _rideMotions(Read<Ride>("MotionInfos/ride_motion_map")) {
    // Copied, so that GetRideMotion always has a set to point at, though one with empty names if
    // the default isn't found.
    if (const auto* set = TryGetValueWithSubStringKey(_rideMotions.motion_sets, _rideMotions.default_motion_set_name))
        _defaultMotionSet = *set;
}

const std::string& MotionMap::GetGatheringMotion(std::string_view toolTag, std::string_view resource, int animalType,
                                                 const BiomeSpriteInfo* info, std::string_view gatherSize) const {
    const std::string* best = &_gatheringMotions.defaultMotion;
    // An entry needs more than 0 points to replace the default. A fitting tool with a wrong
    // resource makes 1 - 1 = 0 and is not enough.
    int bestScore = 0;
    for (const GatheringMotion& motion : _gatheringMotions.motions)
        if (const int score = motion.Valid(toolTag, resource, animalType, info, gatherSize); score > bestScore) {
            best = &motion.motion;
            bestScore = score;
        }
    return *best;
}

WorkMotion MotionMap::GetCraftMotion(std::string_view recipeId, std::string_view workbench,
                                     const Tags& materialTags) const {
    const TaggedMotion* found = nullptr;
    if (const auto* recipes = TryGetValueWithSubStringKey(_craftMotions.motions, workbench)) {
        const auto* usual = recipes->Find("default");
        const auto* own = recipeId.empty() ? nullptr : TryGetValueWithSubStringKey(*recipes, recipeId);
        // A recipe with a list of its own never falls back to the "default" list, even if none of
        // its entries fits the materials; the document's default motion follows then. Without a
        // recipe there is nothing to weigh, and the first usual entry is taken whatever the tags.
        if (own || (usual && !recipeId.empty()))
            found = FindBest(own ? *own : *usual, materialTags);
        else if (usual && !usual->empty())
            found = &usual->front();
    }
    return ToWorkMotion(found, _craftMotions.defaultMotion);
}

WorkMotion MotionMap::GetBuildMotion(std::string_view blueprintId, const Tags& materialTags) const {
    const auto* motions =
        blueprintId.empty() ? nullptr : TryGetValueWithSubStringKey(_buildMotions.motions, blueprintId);
    return ToWorkMotion(motions ? FindBest(*motions, materialTags) : nullptr, _buildMotions.defaultMotion);
}

std::string MotionMap::GetRestMotion(std::string_view blueprintId, std::string_view attachType) const {
    if (const auto* places =
            blueprintId.empty() ? nullptr : TryGetValueWithSubStringKey(_restMotions.motions, blueprintId)) {
        const auto* motions = places->Find(attachType);
        // "default" stands in only for a place that isn't listed. One that is listed with an empty
        // list goes straight on to default_motions.
        motions = motions ? motions : places->Find("default");
        if (motions && !motions->empty())
            return Utils::Extensions::Random(*motions);
    }
    return _restMotions.default_motions.empty() ? std::string()
                                                : Utils::Extensions::Random(_restMotions.default_motions);
}

const RideMotionSet* MotionMap::GetRideMotion(std::string_view vehicleName) const {
    const auto* name = vehicleName.empty() ? nullptr : TryGetValueWithSubStringKey(_rideMotions.motions, vehicleName);
    const auto* set = name ? TryGetValueWithSubStringKey(_rideMotions.motion_sets, *name) : nullptr;
    // A set that lacks one of its four motions is dropped as a whole, so motions of two sets are
    // never mixed. The result is never null.
    const bool isComplete =
        set && !set->Mount.empty() && !set->DisMount.empty() && !set->StandMount.empty() && !set->RunMount.empty();
    return isComplete ? set : &_defaultMotionSet;
}
}

/*
 * Answers questions about a building's name and tags from the fields it holds, changing nothing.
 */
#include "buildings/Artifact.h"

#include <algorithm>

#include "buildings/Blueprint.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(Artifact, ImmovableBase, FIELDS(), CALLS())

std::string Artifact::LocalizedName() const {
    // A name given to this one building wins over its blueprint's; with neither, the result is
    // empty.
    if (!ArtifactState.ChangedName.empty())
        return ArtifactState.ChangedName;
    return Blueprint ? Blueprint->Name : std::string();
}

const Logic::Item::TagData* Artifact::GetTag(std::string_view id) const {
    const auto found = std::ranges::find(Tags, id, &Logic::Item::TagData::Id);
    // The pointer leads into Tags, so it must not be kept across changes to that vector.
    return found == Tags.end() ? nullptr : &*found;
}

/*
 * Registers the fields of the blueprint records with the reflection system, so that they can be
 * handled by name without code of their own.
 */
#include "gamedata/Blueprints.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(ArtifactLook, name, model_key)
REFLECT(BlueprintSlot, slot_id, slot_name, size_factor, count, required_tags, required_materials, looks, source_info)
REFLECT(Blueprint, category, subcategory, name, description, min_level, max_level, icon, default_look, postprocess_time,
        preview, tool_tags, slots, season)
REFLECT_MAP(BlueprintDict)
}

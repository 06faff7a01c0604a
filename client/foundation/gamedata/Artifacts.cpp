/*
 * Lists for reflection the fields of building kinds, their models and effects, with a table for
 * each of the three. The map marker and the scribble settings are records of their own, nested in
 * the prototype. Members go by their own names, except that a prototype's `name` is paired with
 * "__name__".
 */
#include "gamedata/Artifacts.h"

#include "engine/types/Reflect.h"

namespace Yaml {

REFLECT(IndicatorData, active, icon, color, size, visible_zoom)
REFLECT(ScribbleCanvasStruct, width, height, frame)
REFLECT(ScribbleType, text, canvas)
REFLECT(ArtifactPrototype, (name, "__name__"), icon, permanent, rotatable_directions, size, is_size_variable, biomes,
        depth_min, depth_max, floor, components, client_only_components, indicator, exterior, interior,
        transparent_site, scribble, repair_requirement, unoccupiable_tiles, bound_radius)
REFLECT_MAP(ArtifactPrototypeDict)
REFLECT(ArtifactModel, path, file_names)
REFLECT_MAP(ArtifactModelDict)
REFLECT(ArtifactEffect, path, file_name)
REFLECT_MAP(ArtifactEffectDict)
}

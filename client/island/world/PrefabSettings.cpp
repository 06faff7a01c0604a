#include "world/PrefabSettings.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(PrefabSettings, engine::Component,
                  FIELDS(RandomYaw, MinHeight, MaxHeight, MinSizeRatio, MaxSizeRatio), CALLS())

#pragma once

// The type-table entries that fields of the interface's components need, for source files.

#include "engine/events/SignalType.h"
#include "engine/math/Rect.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"

#pragma once

#include "engine/types/Reflected.h"

namespace Shared::MessageBoard {

// The kind of a scribble.
enum class Drawing { Invalid = -1, Text = 0, Canvas = 1 };
REFLECTED_ENUM(Drawing)
}

/*
 * Lists the kinds of scribble for the engine's reflection.
 */
#include "shared/MessageBoard.h"

#include "engine/types/Reflect.h"

namespace Shared::MessageBoard {

REFLECT_ENUM(Drawing, Invalid, Text, Canvas)
}

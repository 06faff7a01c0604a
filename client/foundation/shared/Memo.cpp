/*
 * Lists the types of memo for the engine's reflection.
 */
#include "shared/Memo.h"

#include "engine/types/Reflect.h"

namespace Shared::Memo {

REFLECT_ENUM(MemoType, Invalid, Collect, Faction)
}

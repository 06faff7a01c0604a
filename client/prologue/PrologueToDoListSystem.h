#pragma once

#include "core/GameSystem.h"

// What there is to do in the prologue.
class PrologueToDoListSystem : public GameSystem<PrologueToDoListSystem> {};

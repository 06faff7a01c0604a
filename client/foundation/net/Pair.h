#pragma once

#include "engine/types/Pair.h"

// Two values that travel together.
using engine::Pair;

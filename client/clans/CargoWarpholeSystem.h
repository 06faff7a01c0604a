#pragma once

#include "core/GameSystem.h"

// Cargo that the tribe sends through its warpholes.
class CargoWarpholeSystem : public GameSystem<CargoWarpholeSystem> {};

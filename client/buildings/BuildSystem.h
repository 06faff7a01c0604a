#pragma once

#include "core/GameSystem.h"

// Places and builds what blueprints describe.
class BuildSystem : public GameSystem<BuildSystem> {};

#pragma once

#include <string>
#include <string_view>

#include "gamedata/ItemColor.h"
#include "player/animation/MotionMap.h"

// Work that the local player does at a building: a gauge over him shows how long it takes, and he moves accordingly.
namespace ArtifactWork {

void Show(std::string subject, float seconds, std::string_view icon, const MotionInfo::WorkMotion& motion,
          const ItemColor& colors = {});
}

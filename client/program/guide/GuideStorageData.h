#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Logic::PlayGuide {

// How far the guide's dog has come on the first island.
enum class DogGuideState { Intro = 0, AfterCpr = 1, Normal = 2, Finished = 3 };
REFLECTED_ENUM(DogGuideState)

// What the player's account keeps of the guide.
struct GuideStorageData {
    engine::OrderedMap<std::string, std::vector<std::string>> CompletedEvents;  // by flow
    engine::Vec2 LastDogPOITile{0};                                             // where the dog leads to
    DogGuideState LastDogGuideState = DogGuideState::Intro;
    REFLECTED
};
}

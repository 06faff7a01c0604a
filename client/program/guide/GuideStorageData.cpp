/*
 * Registers the guide's stored state for reflection, with a string name for each field.
 */
#include "guide/GuideStorageData.h"

#include "engine/math/VectorTypes.h"

namespace Logic::PlayGuide {

REFLECT_ENUM(DogGuideState, Intro, AfterCpr, Normal, Finished)
REFLECT(GuideStorageData, (CompletedEvents, "CompletedEvents"), (LastDogPOITile, "LastDogPOITile"),
        (LastDogGuideState, "LastDogGuideState"))
}

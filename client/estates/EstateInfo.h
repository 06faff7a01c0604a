#pragma once

#include "engine/objects/SceneObject.h"

// One estate on the island.
class EstateInfo {
public:
    // The lines on the ground that show how far it reaches.
    void SetActiveEstateLines(bool on) {
        if (_estateLines)
            _estateLines->SetActive(on);
    }

private:
    engine::Ref<engine::SceneObject> _estateLines;
};

/*
 * Lays a completed deck at one height on all four corners, as a negative depth: a model height of
 * 50 gives 50 / -200 = -0.25.
 */
#include "buildings/kinds/Deck.h"

#include "buildings/kinds/Bridge.h"
#include "engine/objects/SceneObject.h"

void Deck::ResourcesLoadCompleted() {
    const auto* info = Artifact().Object().GetInChildren<BridgeModelInfo>();
    _height = info ? info->Height() : 0;
}

void Deck::OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const {
    constexpr float DeepWater = -200;  // where depth is 1
    floor = 0;
    if (_height > 0 && Artifact().BuildCompleted())
        d00 = d10 = d01 = d11 = _height / DeepWater;
}

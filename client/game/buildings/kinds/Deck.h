#pragma once

#include "buildings/ArtifactComponent.h"

// A floor of planks above the ground or the water: whoever comes onto it walks on top. Its model says how high that is.
class Deck : public ArtifactComponent {
public:
    void ResourcesLoadCompleted() override;
    void OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const override;

private:
    float _height = 0;
};

#pragma once

#include "world/WaterBase.h"

// The sea.
class Ocean : public WaterBase {
public:
    static Ocean* FindOcean();  // that of the scene, if it has one

    void SetMaterialType(const std::string& type);
    void ClearOcean();  // no waves and nobody's eye on it, until the next frame
    void OnFrame() override;

    REFLECTED_COMPONENT(Ocean)

protected:
    void InitMaterial() override;

private:
    // How a sea looks. Its foam comes and goes between the two values.
    struct OceanSet {
        std::string OceanType;
        std::shared_ptr<engine::Material> Material;
        float FoamSpeed = 0;  // degrees per second
        float FoamLength = 0;
        float FoamMaxIntensity = 0;
        float FoamMinIntensity = 0;
        float FoamMaxDepth = 0;
        float FoamMinDepth = 0;
        float MinBoundaryPow = 0;
        float MaxBoundaryPow = 0;
        float MinWetDarkness = 0;
        float MaxWetDarkness = 0;
        REFLECTED
    };

    void UpdateFoamFactor();

    std::vector<OceanSet> _oceanSets;
    engine::Vec3 _eyeOffset{0};
    float _foamTime = 0;  // degrees
    const OceanSet* _curOceanSet = nullptr;
};

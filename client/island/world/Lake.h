#pragma once

#include "world/WaterBase.h"

// The lakes.
class Lake : public WaterBase {
public:
    static Lake* FindLake();  // those of the scene, if it has any

    void SetMaterialType(const std::string& type);
    void OnFrame() override;

    REFLECTED_COMPONENT(Lake)

protected:
    void InitMaterial() override;

private:
    struct LakeSet {
        std::string LakeType;
        std::shared_ptr<engine::Material> Material;
        REFLECTED
    };
    std::vector<LakeSet> _lakeSets;
};

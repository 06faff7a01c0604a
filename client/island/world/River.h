#pragma once

#include "world/WaterBase.h"

// The rivers. Their pattern flows in two phases that fade into each other, so that it never jumps.
class River : public WaterBase {
public:
    static River* FindRiver();  // those of the scene, if it has any

    void SetMaterialType(const std::string& type);
    void OnFrame() override;

    REFLECTED_COMPONENT(River)

protected:
    void InitMaterial() override;
    int SquaresInTile() const override { return 4; }  // as many as terrain tiles

private:
    struct RiverSet {
        std::string RiverType;
        std::shared_ptr<engine::Material> Material;
        float Speed = 0;  // below 0 the phases run backwards
        float PhaseLength = 1;
        REFLECTED
    };

    void AdvancePhases();

    std::vector<RiverSet> _riverSets;
    engine::Vec3 _eyeOffset{0};
    float _speed = 0;
    float _phaseLength = 1;
    float _delta1 = 0;
    float _delta2 = 0;
};

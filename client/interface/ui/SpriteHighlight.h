#pragma once

#include "engine/objects/Component.h"

#include "engine/math/Vectors.h"

// Lets a part of the interface pulse, so that the player finds it. When it goes, the part looks as before.
class SpriteHighlight : public engine::Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void Show(const engine::Vec3& scale, float alpha);

    float _since = 0;
    engine::Vec3 _scale{1};
    float _alpha = 1;
};

#pragma once

#include <vector>

#include "engine/ui/Sprite.h"

// Small copies of its picture that fly out, appear and fade: sparkles inside screens, clipped and tinted with them.
class UIParticleSprite : public engine::ui::Sprite {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnFill(engine::ui::Verts&, engine::ui::Uvs&, engine::ui::Colors&) override {}

    REFLECTED_COMPONENT(UIParticleSprite)

private:
    struct Particle {
        engine::Vec2 Pos;  // its lower left
        engine::Vec2 Size;
        engine::Vec2 Velocity;
        float StartAt, HideAt;
    };

    Particle Make(const engine::ui::AtlasSprite& sprite) const;
    void Draw(const engine::ui::AtlasSprite& sprite);
    float AlphaOf(const Particle& particle) const;

    engine::Vec2 _pivot{0.5f, 0.5f};  // where they come from, as a share of the widget
    engine::Vec3 _angle{0};           // degrees; they fly up and start in a circle around that
    float _radius = 100;
    float _spreadRatio = 2;                         // how much farther apart they are at the end
    float _frequency = 5;                           // a second, at most one a frame
    float _minMakeRatio = 0.5f, _maxMakeRatio = 1;  // of the radius
    float _power = 100;                             // how far they fly
    float _minPower = 0.8f, _maxPower = 1;
    float _minDuration = 0.8f, _maxDuration = 1.2f;
    float _minSize = 10, _maxSize = 16;
    float _fadeIn = 0.3f, _fadeOut = 0.3f;
    std::vector<Particle> _particles;  // those that have gone make room for new ones
    float _nextMakeAt = 0;
};

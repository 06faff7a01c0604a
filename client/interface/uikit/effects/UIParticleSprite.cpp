/*
 * Emits small copies of a sprite from a tilted ring and draws them into the widget's own geometry.
 * A frame first moves the particles, then makes at most one new one, and last rebuilds the
 * vertices from the list. Expired particles stay in the list undrawn until a new one takes their
 * place, which keeps the list from growing while there are free slots.
 */
#include "uikit/effects/UIParticleSprite.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"

using engine::Time;
using engine::Vec2;
using engine::Vec3;
using engine::Random::Range;
using engine::ui::AtlasSprite;

REFLECT_COMPONENT(UIParticleSprite, engine::ui::Sprite,
                  FIELDS(_pivot, _angle, _radius, _spreadRatio, _frequency, _minMakeRatio, _maxMakeRatio, _power,
                         _minPower, _maxPower, _minDuration, _maxDuration, _minSize, _maxSize, _fadeIn, _fadeOut),
                  CALLS())

void UIParticleSprite::OnCreate() {
    // Draw fills Geo itself. The flag is set before the base class's OnCreate, so that it is
    // already in place there.
    FillGeometry = false;
    Sprite::OnCreate();
}

void UIParticleSprite::OnEnable() {
    _particles.clear();
    // 0 lets the first frame make a particle without waiting.
    _nextMakeAt = 0;
    Sprite::OnEnable();
}

void UIParticleSprite::OnFrame() {
    const AtlasSprite* sprite = SpriteData();
    // Make divides by the height and by the ratio of both sizes.
    if (!sprite || sprite->Width <= 0 || sprite->Height <= 0)
        return;
    for (Particle& particle : _particles)
        particle.Pos += particle.Velocity * Time::Delta;
    if (_nextMakeAt < Time::Now && _frequency > 0) {
        // A frequency of 5 waits 0.2 seconds; one above the frame rate still makes one particle a
        // frame.
        _nextMakeAt = Time::Now + 1 / _frequency;
        const auto gone = std::ranges::find_if(_particles, [](const Particle& old) { return old.HideAt < Time::Now; });
        if (gone != _particles.end())
            *gone = Make(*sprite);
        else
            _particles.push_back(Make(*sprite));
    }
    Draw(*sprite);
}

UIParticleSprite::Particle UIParticleSprite::Make(const AtlasSprite& sprite) const {
    const engine::Quat turn = engine::FromEulerAngles(_angle);
    const float angle = Range(0.0f, 2 * std::numbers::pi_v<float>);
    const Vec3 offset = (turn * Vec3(0, 0, 1) * std::cos(angle) + turn * Vec3(1, 0, 0) * std::sin(angle)) *
                        (Range(_minMakeRatio, _maxMakeRatio) * _radius);
    // A spread of 1 sends them off side by side, more drives them apart, less draws them together.
    const Vec3 way = turn * Vec3(0, _power, 0) + offset * (_spreadRatio - 1);

    const float ratio = static_cast<float>(sprite.Width) / static_cast<float>(sprite.Height);
    // The longer side gets the full size: 64 by 32 has a ratio of 2 and gives (1, 0.5) times the
    // size.
    const Vec2 size = Vec2(std::min(ratio, 1.0f), std::min(1 / ratio, 1.0f)) * Range(_minSize, _maxSize);
    const Vec2 start = LocalRect().Min() + LocalSize() * _pivot + Vec2(offset);
    return {.Pos = start - size * 0.5f,
            .Size = size,
            .Velocity = Vec2(way) * Range(_minPower, _maxPower),
            .StartAt = Time::Now,
            .HideAt = Time::Now + Range(_minDuration, _maxDuration)};
}

float UIParticleSprite::AlphaOf(const Particle& particle) const {
    const float age = Time::Now - particle.StartAt, rest = particle.HideAt - Time::Now;
    // Fading in goes first when a short life makes both overlap. A _fadeIn of 0 skips the
    // division, as no age is below 0.
    if (age < _fadeIn)
        return age / _fadeIn;
    return rest < _fadeOut ? rest / _fadeOut : 1;
}

void UIParticleSprite::Draw(const AtlasSprite& sprite) {
    const engine::Rect picture = Atlas()->PictureArea(sprite);
    Geo.Clear();
    for (const Particle& particle : _particles) {
        if (particle.HideAt < Time::Now)
            continue;
        const Vec2 low = particle.Pos, high = low + particle.Size;
        Geo.Verts.insert(Geo.Verts.end(),
                         {{low.x, low.y, 0}, {high.x, low.y, 0}, {high.x, high.y, 0}, {low.x, high.y, 0}});
        // Mirrored along a diagonal.
        Geo.Uvs.insert(Geo.Uvs.end(), {{picture.X, picture.Y},
                                       {picture.X, picture.Top()},
                                       {picture.Right(), picture.Top()},
                                       {picture.Right(), picture.Y}});
        engine::Color color = Color();
        color.A = FinalAlpha() * AlphaOf(particle);
        Geo.Colors.insert(Geo.Colors.end(), 4, color);
    }
    MarkChanged();
}

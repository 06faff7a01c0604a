/*
 * Draws the catapult's range as a flat ring with a border on each edge, and waves that run
 * outwards over it. Show sets the radii and builds the ring once, while OnFrame rebuilds the wave
 * mesh from the time since _waveStartAt. Both meshes are filled by FillBands, and OnAwake must
 * have made them before the other methods are called.
 */
#include "vehicles/CatapultRangeView.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <span>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

using engine::Time;
using engine::Vec3;

REFLECT_COMPONENT(CatapultRangeView, engine::Component,
                  FIELDS(_borderSize, _color, _borderAlpha, _backgroundAlpha, _waveSpeed, _waveDelay, _waveSize),
                  CALLS())

namespace {
constexpr int Segments = 90;

std::shared_ptr<engine::Mesh> AddMesh(engine::SceneObject& object) {
    auto& renderer = object.AddComponent<engine::MeshRenderer>();
    auto material = std::make_shared<engine::Material>("Unlit/Transparent Colored");
    material->Set("_MainTex", engine::Texture::White());
    renderer.SetSharedMaterial(std::move(material));
    renderer.Shape = std::make_shared<engine::Mesh>();
    return renderer.Shape;
}

struct Circle {
    float Radius;
    engine::Color Color;
};

// Bands between circles that follow each other in pairs.
void FillBands(engine::Mesh& mesh, std::span<const Circle> circles) {
    mesh.Clear();
    mesh.Parts.resize(1);
    // Circles are taken two by two, so their number must be even. Each of the 90 steps adds one
    // corner per circle, 4 degrees apart: six circles give 540 corners and three bands.
    const auto count = static_cast<std::uint32_t>(circles.size());
    for (std::uint32_t i = 0; i < Segments; ++i) {
        const float angle = static_cast<float>(i) / Segments * 2 * std::numbers::pi_v<float>;
        for (const Circle& circle : circles) {
            mesh.Positions.push_back(Vec3(std::cos(angle), 0, std::sin(angle)) * circle.Radius);
            mesh.Colors.push_back(circle.Color);
        }
        // The last step wraps round to the first corners, which closes the ring.
        const std::uint32_t here = i * count, next = (i + 1) % Segments * count;
        for (std::uint32_t band = 0; band < count; band += 2)
            mesh.Parts[0].insert(mesh.Parts[0].end(), {here + band, next + band, here + band + 1, next + band,
                                                       next + band + 1, here + band + 1});
    }
    mesh.Uvs.resize(mesh.Positions.size());
    mesh.UpdateBounds();
    mesh.Changed();
}
}

void CatapultRangeView::OnAwake() {
    _mesh = AddMesh(Object());
    _waveMesh = AddMesh(Object().Owner().Create("Wave", &Object()));
    Hide();
}

void CatapultRangeView::Show(const Vec3& position, float inner, float outer) {
    constexpr float OverTheGround = 3;
    _innerRadius = inner;
    _outterRadius = outer;
    Place().SetPosition({position.x, OverTheGround, position.z});
    Object().SetActive(true);
    Refresh();
}

void CatapultRangeView::Hide() {
    _waveEnabled = false;
    _waveMesh->Clear();
    Object().SetActive(false);
}

void CatapultRangeView::ShowWave(bool show) {
    // Only a change from off to on starts a wave at once; repeated calls leave the running one
    // alone. Switched off, it still runs to the outer edge.
    if (std::exchange(_waveEnabled, show) != show && show)
        _waveStartAt = Time::Now;
}

void CatapultRangeView::OnFrame() {
    // Lasts until the tail has left the ring: with radii 300 and 1600 that is (1600 - 300 + 500) /
    // 900 = 2 seconds. The next start then lies _waveDelay ahead, and until it comes RefreshWave
    // finds the front inside the inner radius and draws nothing.
    const float duration = (_outterRadius - _innerRadius + _waveSize) / _waveSpeed;
    if (Time::Now > _waveStartAt + duration) {
        if (_waveEnabled)
            _waveStartAt = Time::Now + _waveDelay;
        else
            _waveMesh->Clear();
    }
    RefreshWave();
}

void CatapultRangeView::Refresh() {
    const auto with = [this](float alpha) { return engine::Color(_color.R, _color.G, _color.B, alpha); };
    const engine::Color border = with(_borderAlpha), ground = with(_backgroundAlpha);
    const float inner = _innerRadius + _borderSize, outer = _outterRadius - _borderSize;
    // The circles between border and ground come twice, once in each colour, so that the colour
    // changes sharply instead of blending across the band.
    FillBands(*_mesh, std::array<Circle, 6>{{{_innerRadius, border},
                                             {inner, border},
                                             {inner, ground},
                                             {outer, ground},
                                             {outer, border},
                                             {_outterRadius, border}}});
}

// Bright at its front, and cut off at the edges of the ring.
void CatapultRangeView::RefreshWave() {
    const float front = _innerRadius + (Time::Now - _waveStartAt) * _waveSpeed;
    const float from = std::max(front - _waveSize, _innerRadius), to = std::min(front, _outterRadius);
    if (from >= to) {
        _waveMesh->Clear();
        return;
    }
    const auto at = [&](float radius) {
        // This is 1 at the front and 0 at the tail. With the inner radius 300 and the front at
        // 500, the cut at 300 gets 1 - 200 / 500 = 0.6 and so an alpha of 0.35 * 0.36 = 0.126.
        const float share = 1 - (front - radius) / _waveSize;
        return Circle{radius, {_color.R, _color.G, _color.B, 0.35f * share * share}};
    };
    FillBands(*_waveMesh, std::array<Circle, 2>{at(from), at(to)});
}

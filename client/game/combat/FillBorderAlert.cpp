/*
 * Shows a warning area on the ground: a plain surface with a border that lights up as the danger
 * comes nearer. A shape is first turned into a closed outline of point pairs, from which two
 * meshes are built, one for the surface and one for the border. After that only the vertex colours
 * change from frame to frame. Init has to come first because it creates the meshes, then SetArc or
 * SetRect, then Show, which starts the clock. The object switches itself off after fading out.
 */
#include "combat/FillBorderAlert.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

using engine::Time;
using engine::Vec2;
using engine::Vec3;
using Step = FillBorderAlert::Step;
using Steps = std::vector<Step>;

namespace {
constexpr float BorderSize = 40;
constexpr float FadeTime = 0.3f;
constexpr Vec3 OverTheGround(0, 3, 0);

// Angles start at the second axis, which becomes z in the scene, and turn towards x: 0 gives (0,
// 1) and 90 gives (1, 0).
Vec2 Direction(float degrees) {
    return {std::sin(glm::radians(degrees)), std::cos(glm::radians(degrees))};
}

// The same as turning by 90 degrees more, so RightOf(Direction(a)) equals Direction(a + 90).
// Outlines run so that their inside lies to the right.
Vec2 RightOf(Vec2 direction) {
    return {direction.y, -direction.x};
}

// Builds an outline out of arcs, straight edges and round corners, whose border is as wide as the shape allows.
struct RingOutline {
    float Border;
    Steps All;

    // Around the origin.
    void FillArc(float radius, float from, float to) {
        constexpr float StepLength = 10;
        // Steps are about 10 units apart so that the light moves evenly. A full circle with radius
        // 100 gets 63 steps; both ends are included, so the last one lies on the first.
        const int count = static_cast<int>(std::nearbyint(radius * glm::radians(std::abs(from - to)) / StepLength));
        for (int i = 0; i < count; ++i) {
            const Vec2 way = Direction(count > 1 ? std::lerp(from, to, i / static_cast<float>(count - 1)) : from);
            All.push_back({way * radius, way * (radius - Border)});
        }
    }
    // `pivot` is the share of the border that lies to the right of the way.
    void FillLine(Vec2 from, Vec2 to, float pivot) {
        constexpr float StepLength = 10;
        // Ways of up to 5 units round to no step at all. Leaving then also keeps normalize away
        // from a way without length.
        const int count = static_cast<int>(std::nearbyint(glm::distance(from, to) / StepLength));
        if (count < 1)
            return;
        // With a pivot of 1 the way itself is the outer edge, and with 0 it is the inner one.
        const Vec2 side = RightOf(glm::normalize(to - from)) * Border;
        for (int i = 0; i < count; ++i) {
            const Vec2 point =
                count > 1 ? glm::mix(from, to, static_cast<float>(i) / static_cast<float>(count - 1)) : from;
            All.push_back({point - side * (1 - pivot), point + side * pivot});
        }
    }
    void FillCorner(Vec2 centre, float from, float to, bool isInner) {
        constexpr float StepAngle = 20;
        // Both ends are left out, since the neighbouring pieces supply them. A quarter turn gives
        // 4.5, which rounds to 4, and so adds three steps at 22.5, 45 and 67.5 degrees.
        const int count = static_cast<int>(std::nearbyint(std::abs(to - from) / StepAngle));
        for (int i = 1; i < count; ++i) {
            const Vec2 point =
                centre + Direction(std::lerp(from, to, static_cast<float>(i) / static_cast<float>(count))) * Border;
            // At an inner corner the inner point rests while the outer one swings around it; at
            // the notch of a wide sector it is the other way round.
            All.push_back(isInner ? Step{point, centre} : Step{centre, point});
        }
    }
};
}

// Angles are in degrees, and end must be greater than start, because the insets move inwards from
// both. From 360 degrees on it is a whole ring, and the start no longer matters.
Steps FillBorderAlert::ArcOutline(float radius, float start, float end) {
    const float angle = std::abs(end - start);
    if (angle >= 360) {
        RingOutline ring{std::min(BorderSize, radius), {}};
        ring.FillArc(radius, 0, 360);
        return ring.All;
    }
    // Its round corners fit into the sector up to the size of the largest circle in it.
    const float half = std::sin(glm::radians(std::min(angle / 2, 90.0f)));
    // A circle that touches the arc and both sides has the radius r * half / (1 + half). The
    // factor 0.99 keeps the two outer corners from meeting: with a radius of 100 and 60 degrees
    // the border is 33 and the inset about 29.5 degrees, just under half the angle.
    RingOutline sector{std::min(BorderSize, 0.99f * radius * half / (1 + half)), {}};
    const float border = sector.Border, inner = radius - border;
    // The angle by which a corner's centre must be moved off the side so that its circle just
    // touches that side.
    const float inset = glm::degrees(std::asin(border / inner));
    const Vec2 first = Direction(start + inset) * inner, last = Direction(end - inset) * inner;
    sector.FillCorner(first, start - 90, start + inset, true);
    sector.FillArc(radius, start + inset, end - inset);
    sector.FillCorner(last, end - inset, end + 90, true);
    // Beyond 180 degrees the tip points into the area, so the sides run to the origin itself and
    // the border bends around it.
    if (angle > 180) {
        sector.FillLine(Direction(end) * inner, Vec2(0), 1);
        sector.FillCorner(Vec2(0), end - 90, start + 90, false);
        sector.FillLine(Vec2(0), Direction(start) * inner, 1);
    } else {
        // The centre of a circle that touches both sides near the tip. With a radius of 200 and 60
        // degrees the border is 40, so this lies 80 from the origin and the rounded tip begins at
        // 40.
        const Vec2 apex = Direction((start + end) / 2) * (border / half);
        sector.FillLine(last, apex, 0);
        sector.FillCorner(apex, end + 90, start + 270, true);
        sector.FillLine(apex, first, 0);
    }
    return sector.All;
}

// The width runs along the angle and the height across it; both must be above 0. Half the shorter
// one limits the border: 200 by 60 gets 30, so its short sides have no straight part left and
// become half circles.
Steps FillBorderAlert::RectOutline(float width, float height, float angle) {
    RingOutline rect{std::min({BorderSize, width / 2, height / 2}), {}};
    const Vec2 front = Direction(angle) * (width / 2), right = RightOf(Direction(angle)) * (height / 2);
    const Vec2 corners[] = {-front - right, front - right, front + right, -front + right};
    for (int i = 0; i < 4; ++i) {
        const Vec2 from = corners[i], to = corners[(i + 1) % 4], along = glm::normalize(to - from) * rect.Border;
        const float turn = static_cast<float>(i) * 90 + angle;
        // Each side stops one border short of its corners, where the quarter circle takes over.
        rect.FillLine(from + along, to - along, 1);
        rect.FillCorner(to - along + RightOf(along), turn - 90, turn, true);
    }
    return rect.All;
}

// To be called once, since each call would add further renderers. The border gets a child object
// because it needs a material with its own texture.
void FillBorderAlert::Init(const engine::Color& backgroundColor, const engine::Color& borderColor,
                           std::shared_ptr<engine::Texture> borderTexture) {
    _bgColor = backgroundColor;
    _fillColor = borderColor;
    _bgMesh = AddMesh(Object(), engine::Texture::White());
    _fillMesh = AddMesh(Object().Owner().Create("Border", &Object()), std::move(borderTexture));
}

std::shared_ptr<engine::Mesh> FillBorderAlert::AddMesh(engine::SceneObject& object,
                                                       std::shared_ptr<engine::Texture> texture) {
    auto& renderer = object.AddComponent<engine::MeshRenderer>();
    auto material = std::make_shared<engine::Material>("Unlit/Transparent Colored");
    material->Set("_MainTex", std::move(texture));
    renderer.SetSharedMaterial(std::move(material));
    renderer.Shape = std::make_shared<engine::Mesh>();
    // The renderer and the caller share this mesh, so later changes to it are what gets drawn.
    return renderer.Shape;
}

void FillBorderAlert::SetArc(const Vec3& position, float radius, float startAngle, float endAngle) {
    Place().SetPosition(position + OverTheGround);
    MakeMeshes(ArcOutline(radius, startAngle, endAngle));
}

// The position is the centre of the rectangle, whereas for an arc it is the centre of the circle.
void FillBorderAlert::SetRect(const Vec3& position, float width, float height, float angle) {
    Place().SetPosition(position + OverTheGround);
    MakeMeshes(RectOutline(width, height, angle));
}

// A fan over the whole area, and a strip along its edge.
void FillBorderAlert::MakeMeshes(const Steps& outline) {
    const auto count = static_cast<std::uint32_t>(outline.size());
    const auto onGround = [](Vec2 point) { return Vec3(point.x, 0, point.y); };
    _bgMesh->Clear();
    _fillMesh->Clear();
    _bgMesh->Parts.resize(1);
    _fillMesh->Parts.resize(1);
    _bgMesh->Positions.push_back(Vec3(0));
    for (std::uint32_t i = 0; i < count; ++i) {
        const std::uint32_t next = (i + 1) % count;
        const Vec3 outer = onGround(outline[i].Outer);
        // Point 0 becomes the mean of all outer points and is the hub of the fan, which is why
        // outline point i has the index i + 1.
        _bgMesh->Positions[0] += outer / static_cast<float>(count);
        _bgMesh->Positions.push_back(outer);
        _bgMesh->Parts[0].insert(_bgMesh->Parts[0].end(), {0, next + 1, i + 1});
        // Each step adds two vertices, the inner at 2 * i and the outer at 2 * i + 1.
        // UpdateProgress depends on this order when it colours them in pairs.
        _fillMesh->Positions.insert(_fillMesh->Positions.end(), {onGround(outline[i].Inner), outer});
        _fillMesh->Uvs.insert(_fillMesh->Uvs.end(), {{0, 0}, {1, 0}});
        _fillMesh->Parts[0].insert(_fillMesh->Parts[0].end(),
                                   {2 * i, 2 * next, 2 * i + 1, 2 * next, 2 * next + 1, 2 * i + 1});
    }
    _bgMesh->Uvs.resize(_bgMesh->Positions.size());
    for (engine::Mesh* mesh : {_bgMesh.get(), _fillMesh.get()})
        mesh->UpdateBounds();
}

void FillBorderAlert::Show(const AlertTimes& times) {
    _times = times;
    Object().SetActive(true);
    // Colours the meshes at once, so that a reused object does not show those of its last warning.
    OnFrame();
}

void FillBorderAlert::Stop(float delay) {
    // A delay can only bring the end forward, and the usual fade still follows it. With 0 or less
    // the area vanishes without one.
    if (delay > 0)
        _times.HideAt = std::min(_times.HideAt, Time::Now + delay);
    else
        Object().SetActive(false);
}

void FillBorderAlert::OnFrame() {
    if (Time::Now > _times.HideAt + FadeTime)
        return Object().SetActive(false);
    UpdateProgress();
    _bgMesh->Colors.assign(_bgMesh->Positions.size(), {_bgColor.R, _bgColor.G, _bgColor.B, _bgColor.A * Alpha()});
    _bgMesh->Changed();
    _fillMesh->Changed();
}

// Rises from 0 to 1 in the 0.3 seconds after ShowAt and falls again after HideAt; 0.15 seconds
// past it, the result is 0.5. The falling part needs no clamp because OnFrame has switched the
// object off before it could go below 0.
float FillBorderAlert::Alpha() const {
    if (Time::Now > _times.HideAt)
        return 1 - (Time::Now - _times.HideAt) / FadeTime;
    return std::clamp((Time::Now - _times.ShowAt) / FadeTime, 0.0f, 1.0f);
}

// Two lights run around the border and grow until they meet.
void FillBorderAlert::UpdateProgress() {
    constexpr float RoundTime = 5;
    constexpr int PointCount = 2;
    const int steps = static_cast<int>(_fillMesh->Positions.size()) / 2;
    engine::Color lit = _fillColor, dark = _fillColor;
    lit.A *= Alpha();
    // Only the opacity differs from the lit colour, so the blend between a lit and a dark step
    // does not change its hue.
    dark.A = 0;
    _fillMesh->Colors.assign(_fillMesh->Positions.size(), dark);
    const float phase = std::fmod(Time::Now / RoundTime, 1.0f);
    const float duration = _times.FinishAt - _times.StartAt;
    // A span of no length counts as finished, which avoids dividing by zero.
    const float progress = duration > 0 ? std::clamp((Time::Now - _times.StartAt) / duration, 0.0f, 1.0f) : 1;
    for (int k = 0; k < PointCount; ++k) {
        // The lights start half a ring apart. With 60 steps, a phase of 0.25 and a progress of 0.5
        // they cover steps 15 to 29 and 45 to 59; at a progress of 1 each covers 30, and together
        // they fill the ring.
        const float begin = (phase + static_cast<float>(k) / PointCount) * static_cast<float>(steps);
        const int end = static_cast<int>(std::ceil(begin + progress * static_cast<float>(steps) / PointCount));
        for (int step = static_cast<int>(std::ceil(begin)); step < end; ++step) {
            // Steps run past the end of the ring, so they are wrapped back to its beginning.
            const auto vertex = static_cast<std::size_t>(Utils::Maths::Mod(step, steps)) * 2;
            _fillMesh->Colors[vertex] = _fillMesh->Colors[vertex + 1] = lit;
        }
    }
}

/*
 * Turns a camera's settings and place into matrices, border planes, rays and conversions between
 * world, viewport and screen, and runs its drawing. Cameras stand in a shared list while they are
 * enabled, and DrawAll draws them by Depth. Draw computes the borders, lets the shown drawables
 * fill a list, sorts it and hands it to the current device, between the two signals. Projection
 * and the screen conversions rest on PixelArea, so their results change with the size of the
 * target or the device.
 */
#include "engine/render/Camera.h"

#include <algorithm>
#include <cmath>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>
#include <unordered_map>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/render/Shader.h"

namespace engine {

REFLECT_ENUM(ClearMode, Color, Depth, Nothing)
REFLECT_COMPONENT(Camera, Component,
                  FIELDS(Depth, LayerMask, Clear, Background, IsOrthographic, FieldOfView, OrthographicSize, NearPlane,
                         FarPlane, Viewport),
                  CALLS())

namespace {
std::vector<Camera*> active;  // in the order of their creation
// Set for the length of Draw and then put back to the outer camera, so a drawing within a drawing
// leaves it right.
Camera* drawing = nullptr;

// May say yes to a box outside the view, near a corner where no single plane has all of it behind;
// it never says no to a visible one.
bool IsWithin(const std::array<Vec4, 6>& borders, const Bounds& box) {
    const Vec4 centre(box.Centre(), 1);
    const Vec3 extents = box.Extents();
    // The box reaches that far towards each plane.
    return std::ranges::all_of(borders, [&](const Vec4& plane) {
        // For the plane (1, 0, 0, 5), a centre at x = -6 and an extent of 2 this is -1 + 2 = 1, so
        // the box still reaches in. Both terms grow with the plane's length, so the planes need
        // not be normalized.
        return glm::dot(plane, centre) + glm::dot(glm::abs(Vec3(plane)), extents) >= 0;
    });
}
}

void Camera::OnEnable() {
    active.push_back(this);
}
void Camera::OnDisable() {
    std::erase(active, this);
}

std::vector<Camera*> Camera::Active() {
    std::vector<Camera*> sorted = active;
    // Stable, so cameras of equal Depth keep their order in the list from frame to frame.
    std::stable_sort(sorted.begin(), sorted.end(), [](Camera* a, Camera* b) { return a->Depth < b->Depth; });
    return sorted;
}

Camera* Camera::First() {
    return active.empty() ? nullptr : active.front();
}

// Hundreds of things ask this between two moves of a camera, so what it sees is kept until then.
bool Camera::AnySees(int layer, const Bounds& bounds) {
    struct Sight {
        std::array<Vec4, 4> Place;
        std::array<float, 6> Lens;
        std::array<Vec4, 6> Borders;
    };
    static std::unordered_map<const Camera*, Sight> known;
    // More entries than enabled cameras means that some are left over. Clearing them all costs one
    // new computation for each camera.
    if (known.size() > active.size())
        known.clear();
    return std::ranges::any_of(active, [&](const Camera* camera) {
        if (!camera->Shows(layer))
            return false;
        if (camera->_borders)
            return camera->Sees(bounds);
        const glm::mat4& place = camera->Place().World();
        const std::array<float, 6> lens{static_cast<float>(camera->IsOrthographic),
                                        camera->FieldOfView,
                                        camera->OrthographicSize,
                                        camera->NearPlane,
                                        camera->FarPlane,
                                        camera->Aspect()};
        Sight& sight = known[camera];
        // A new entry is all zeros, while Aspect() is above zero because PixelArea() gives at
        // least one pixel each way. So the first use always computes the borders.
        if (const std::array now{place[0], place[1], place[2], place[3]}; sight.Place != now || sight.Lens != lens)
            sight = {now, lens, camera->Borders()};
        return IsWithin(sight.Borders, bounds);
    });
}

Camera* Camera::Drawing() {
    return drawing;
}

PixelRect Camera::PixelArea() const {
    // A Viewport of (0.5, 0, 0.5, 1) on 1280 by 720 pixels gives {640, 0, 640, 720}. Width and
    // height stay at 1 or more, or Aspect() would divide by zero.
    const Device& device = Device::Current();
    const Vec2 size = Target ? Target->Size() : Vec2(device.Width(), device.Height());
    const auto pixel = [](float part, float whole) { return static_cast<int>(std::lround(part * whole)); };
    return {pixel(Viewport.x, size.x), pixel(Viewport.y, size.y), std::max(1, pixel(Viewport.z, size.x)),
            std::max(1, pixel(Viewport.w, size.y))};
}

float Camera::Aspect() const {
    const PixelRect area = PixelArea();
    return static_cast<float>(area.Width) / static_cast<float>(area.Height);
}

// A camera inside a scaled object still sees things in their own size.
glm::mat4 Camera::View() const {
    const Quat turnedBack = glm::inverse(Place().Rotation());
    glm::mat4 view = glm::mat4_cast(turnedBack);
    // The inverse of turning and then moving: a point has the position taken off and is then
    // turned back. For an unturned camera at z = -10 this column is (0, 0, 10, 1), so the origin
    // lies 10 ahead.
    view[3] = Vec4(turnedBack * -Place().Position(), 1);
    return view;
}

glm::mat4 Camera::Projection() const {
    const float aspect = Aspect();
    if (!IsOrthographic)
        return glm::perspectiveLH_NO(glm::radians(FieldOfView), aspect, NearPlane, FarPlane);
    const float width = OrthographicSize * aspect;
    return glm::orthoLH_NO(-width, width, -OrthographicSize, OrthographicSize, NearPlane, FarPlane);
}

Vec3 Camera::WorldToViewport(const Vec3& point) const {
    const Vec4 seen = View() * Vec4(point, 1);
    const Vec4 clip = Projection() * seen;
    // In perspective w is the distance ahead, which is 0 in the camera's own plane. Behind the
    // camera it is negative and x and y come out mirrored, so look at z before using them.
    const float depth = clip.w != 0 ? clip.w : 1e-6f;
    return {clip.x / depth * 0.5f + 0.5f, clip.y / depth * 0.5f + 0.5f, seen.z};
}

// Undoes the projection without inverting the matrix, as only its first two diagonal elements
// scale x and y. In perspective the view widens with distance: at 60 degrees, the upper edge at z
// = 10 is 10 / 1.732 = 5.77 up.
Vec3 Camera::ViewportToView(const Vec3& point) const {
    const glm::mat4 projection = Projection();
    const Vec2 clip = Vec2(point) * 2.0f - 1.0f;
    const float spread = IsOrthographic ? 1 : point.z;
    return {clip.x * spread / projection[0][0], clip.y * spread / projection[1][1], point.z};
}

Vec3 Camera::ViewportToWorld(const Vec3& point) const {
    return Place().Position() + Place().Rotation() * ViewportToView(point);
}

Vec3 Camera::WorldToScreen(const Vec3& point) const {
    const PixelRect area = PixelArea();
    const Vec3 part = WorldToViewport(point);
    return {static_cast<float>(area.X) + part.x * static_cast<float>(area.Width),
            static_cast<float>(area.Y) + part.y * static_cast<float>(area.Height), part.z};
}

Vec3 Camera::ScreenToViewport(const Vec3& point) const {
    const PixelRect area = PixelArea();
    return {(point.x - static_cast<float>(area.X)) / static_cast<float>(area.Width),
            (point.y - static_cast<float>(area.Y)) / static_cast<float>(area.Height), point.z};
}

Vec3 Camera::ScreenToWorld(const Vec3& point) const {
    return ViewportToWorld(ScreenToViewport(point));
}

// The direction comes from the camera's own space: places in the world are too coarse for it, far from the origin.
Ray Camera::ScreenRay(const Vec2& point) const {
    // In perspective NearPlane has to be above 0: at distance 0 the start would be the zero
    // vector, which has no direction.
    const Vec3 start = ViewportToView(ScreenToViewport({point, NearPlane}));
    const Vec3 way = IsOrthographic ? Vec3(0, 0, 1) : glm::normalize(start);
    return {Place().Position() + Place().Rotation() * start, Place().Rotation() * way};
}

std::array<Vec4, 6> Camera::Borders() const {
    const glm::mat4 toClip = Projection() * View();
    std::array<Vec4, 6> borders;
    // A point is in view while each clip coordinate lies between -w and w. Row w plus row x is
    // thus the left plane and w minus x the right one, followed by lower, upper, near and far.
    for (int axis = 0; axis < 3; ++axis)
        for (const int side : {0, 1})
            borders[static_cast<std::size_t>(axis * 2 + side)] =
                glm::row(toClip, 3) + (side ? -1.0f : 1.0f) * glm::row(toClip, axis);
    return borders;
}

bool Camera::Sees(const Bounds& box) const {
    return IsWithin(_borders ? *_borders : Borders(), box);
}

void Camera::CopySettings(const Camera& other) {
    // Target is not among the reflected fields, so it is copied by hand and both cameras then
    // share it. Listeners of the signals stay behind.
    for (const Field& field : Reflection.Fields)
        CopyValue(*field.Type, field.In(static_cast<void*>(this)), field.In(static_cast<const void*>(&other)));
    Target = other.Target;
}

void Camera::Draw(const Shader* replacement) {
    Camera* const outer = std::exchange(drawing, this);
    BeforeDraw(*this);

    // While these are set, Sees() and AnySees() use them instead of computing their own.
    _borders = Borders();
    // Taken out, because drawing may lead to another drawing of this camera.
    DrawList list = std::move(_list);
    list.Clear();
    // What listeners hide in the meantime stays out; the objects themselves exist until the frame ends.
    for (Drawable* drawable : std::vector(Drawable::Shown()))
        if (drawable->IsShown())
            drawable->AddDraws(*this, list);
    _borders.reset();
    list.Sort(Place().Position(), Place().Forward());

    // IsFinished decides in GlDevice whether the samples are given up when somebody looks at the
    // picture, so it has to be false before new drawing.
    if (Target && Clear == ClearMode::Color) {  // a new picture
        Target->Unapplied = nullptr;
        Target->Covers.clear();
        Target->IsFinished = false;
    }
    // Phones load and store the whole picture for each camera that draws, even if it draws nothing.
    if (Clear != ClearMode::Nothing || !list.All().empty()) {
        ApplyChange(Target.get());
        Device& device = Device::Current();
        device.Begin({.Target = Target.get(),
                      .Area = Viewport == Vec4(0, 0, 1, 1) ? std::nullopt : std::optional(PixelArea()),
                      .ClearsColor = Clear == ClearMode::Color,
                      .ClearsDepth = Clear != ClearMode::Nothing,
                      .Background = Background,
                      .View = View(),
                      .Projection = Projection()});
        list.Draw(device, replacement);
    }
    // Gives the memory and the merged meshes back for the next drawing.
    _list = std::move(list);

    AfterDraw(*this);
    drawing = outer;
}

void Camera::DrawAll() {
    // Listeners may disable cameras during the loop, so the order is fixed first and each camera
    // is checked again at its turn.
    std::vector<Ref<Camera>> cameras;
    for (Camera* camera : Active())
        cameras.emplace_back(camera);
    for (const auto& camera : cameras)
        if (camera && camera->IsActive())
            camera->Draw();
    RenderTexture::DropUnused();
}
}

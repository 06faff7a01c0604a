#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include <glm/mat4x4.hpp>

#include "engine/events/Signal.h"
#include "engine/math/Bounds.h"
#include "engine/math/Ray.h"
#include "engine/objects/Component.h"
#include "engine/render/Device.h"
#include "engine/render/DrawList.h"

namespace engine {

class RenderTexture;
class Shader;

enum class ClearMode {
    Color,  // the background colour
    Depth,  // only how far away things are: the camera draws over what is there
    Nothing,
};
REFLECTED_ENUM(ClearMode)

// Shows the world from its object's place, along +z. Cameras draw one after the other, the lowest Depth first.
// Everything but the picture is computed here, so it works without a graphics card.
//
// Points of the screen are pixels from the lower left, with the distance along the view axis as z; viewport points are
// the same from 0 to 1.
class Camera : public Component {
public:
    float Depth = 0;
    std::uint32_t LayerMask = ~0u;
    ClearMode Clear = ClearMode::Color;
    Color Background{0.19f, 0.3f, 0.47f, 0};
    bool IsOrthographic = false;
    float FieldOfView = 60;      // from the lower to the upper edge, in degrees
    float OrthographicSize = 5;  // half the height that it sees
    float NearPlane = 0.3f;
    float FarPlane = 1000;
    Vec4 Viewport{0, 0, 1, 1};  // x, y, width and height of the part of the target that it fills

    // Where it draws; none for the screen.
    std::shared_ptr<RenderTexture> Target;

    // Raised around each drawing of this camera.
    Signal<Camera&> BeforeDraw;
    Signal<Camera&> AfterDraw;

    PixelRect PixelArea() const;
    float Aspect() const;
    glm::mat4 View() const;
    glm::mat4 Projection() const;

    Vec3 WorldToScreen(const Vec3& point) const;
    Vec3 WorldToViewport(const Vec3& point) const;
    Vec3 ScreenToWorld(const Vec3& point) const;
    Vec3 ViewportToWorld(const Vec3& point) const;
    Ray ScreenRay(const Vec2& point) const;

    // Whether it shows the layer, and whether any part of a box in the world may be in its view.
    bool Shows(int layer) const { return LayerMask >> layer & 1; }
    bool Sees(const Bounds& box) const;

    // Takes over how another one sees and draws, but not its place.
    void CopySettings(const Camera& other);

    // Draws now. With a replacement, things are drawn with that shader instead of their own: with its pass of the name
    // of their shader's RenderType, else with its passes without a name, else not at all.
    void Draw(const Shader* replacement = nullptr);

    // Draws all that are active, in order; called in every frame.
    static void DrawAll();
    static std::vector<Camera*> Active();
    static Camera* First();  // the oldest of them
    static bool AnySees(int layer, const Bounds& bounds);
    static Camera* Drawing();  // the one that draws at this moment

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(Camera)

private:
    Vec3 ScreenToViewport(const Vec3& point) const;
    Vec3 ViewportToView(const Vec3& point) const;  // as the camera sees it: z is ahead of it

    DrawList _list;
    std::array<Vec4, 6> Borders() const;  // planes around what it sees, their positive sides inside
    // Kept while it draws, when hundreds of things ask whether they are in view.
    std::optional<std::array<Vec4, 6>> _borders;
};
}

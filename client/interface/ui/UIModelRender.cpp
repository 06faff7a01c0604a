/*
 * Draws one model through the camera on its own object into a square texture and lays that picture
 * on widgets. Enabling borrows the texture; disabling gives it up and destroys the model. A
 * renderer that is switched on again therefore needs a new SetModel, and its widgets a new
 * FitTexture or FillTexture. SetModel hangs the model below a new holder object and scales that
 * holder to the camera's view.
 */
#include "ui/UIModelRender.h"

#include <algorithm>

#include "core/LayerHelper.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/MaterialValues.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Renderer.h"
#include "engine/ui/TextureWidget.h"

using engine::Bounds;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(UIModelRender, engine::Component, FIELDS(), CALLS())

namespace {
constexpr int TextureSize = 512;
constexpr int Samples = 4;       // for smooth edges
constexpr float Distance = 500;  // from the camera

// The box of its largest part, as it stands in the world; particles come and go and do not count.
Bounds LargestPart(const SceneObject& model, const Bounds& missing) {
    // Compares squared half diagonals: extents of (1, 2, 0) give 5 and win over (2, 0.5, 0) with
    // 4.25. `missing` comes back when no renderer counts or all boxes are without size.
    Bounds largest = missing;
    float size = 0;
    for (const auto* renderer : model.GetAllInChildren<engine::Renderer>()) {
        if (dynamic_cast<const engine::ParticleSystem*>(renderer))
            continue;
        const Bounds bounds = renderer->WorldBounds();
        const float own = glm::dot(bounds.Extents(), bounds.Extents());
        if (own > size) {
            size = own;
            largest = bounds;
        }
    }
    return largest;
}
}

engine::Camera& UIModelRender::Eye() const {
    return *Object().Get<engine::Camera>();
}

engine::Transform* UIModelRender::ModelTransform() const {
    return _modelObject ? &_modelObject->Place() : nullptr;
}

engine::Quat UIModelRender::SeenFromAbove(float yaw) {
    constexpr float Tilt = 35;  // degrees
    // The right factor acts first: the figure turns about its upright axis and is then tilted, so
    // it leans the same way at each yaw. The other order would carry the tilt around with the
    // turn.
    return engine::FromEulerAngles({-Tilt, 0, 0}) * engine::FromEulerAngles({0, yaw, 0});
}

// Screens show things by day, whatever the hour of the world is.
void UIModelRender::OnCreate() {
    Eye().BeforeDraw.Add(*this, [this](engine::Camera&) {
        // Each pair keeps the value found before the draw, for AfterDraw to put back, so that
        // other cameras still get the world's light. A value that was not set is kept as 1.
        for (auto& [name, worldLight] : _worldLights) {
            const auto* light = engine::GlobalValues().ValueOf(name);
            worldLight = light ? std::get<engine::Vec4>(*light) : engine::Vec4(1);
            engine::GlobalValues().Set(name, engine::Vec4(1));
        }
    });
    Eye().AfterDraw.Add(*this, [this](engine::Camera&) {
        for (const auto& [name, worldLight] : _worldLights)
            engine::GlobalValues().Set(name, worldLight);
    });
}

void UIModelRender::OnEnable() {
    _texture = engine::RenderTexture::Borrow(TextureSize, TextureSize, true, Samples);
    Eye().Target = _texture;
}

void UIModelRender::OnDisable() {
    Eye().Target = nullptr;
    _texture = nullptr;
    SetModelObject(nullptr);
}

void UIModelRender::SetModel(SceneObject* model, float margin, float scaleFactor) {
    const Vec3 half(Eye().OrthographicSize / 2);
    // Measured before SetModelObject, which puts the model under a new parent and so changes its
    // box in the world.
    const Bounds bounds = model ? LargestPart(*model, {-half, half}) : Bounds{};
    SetModelObject(model);
    SetModelBounds(bounds, margin, scaleFactor);
}

void UIModelRender::SetModel(SceneObject* model, const Bounds& bounds, float margin) {
    SetModelObject(model);
    SetModelBounds(bounds, margin, 1);
}

// The camera is turned like that of the world, so that the light falls on models as it does there. They stand before it
// as they stood in the world.
void UIModelRender::SetModelObject(SceneObject* model) {
    if (_modelObject) {
        _modelObject->SetActive(false);
        engine::Destroy(*_modelObject);
    }
    _modelObject = nullptr;
    if (!model)
        return;
    _modelObject = &Object().Owner().Create("Model", &Object());
    model->SetParent(nullptr);
    model->SetParent(_modelObject, false);
    _modelObject->SetLayerOfAll(Utils::LayerHelper::UILayer);
}

// The feet stand on the lower margin.
void UIModelRender::SetModelBounds(const Bounds& bounds, float margin, float scaleFactor) {
    if (!_modelObject)
        return;
    // With an OrthographicSize of 1 and a margin of 0.1 this is 1.6. A model 1 wide and 2 high is
    // then scaled by 0.8 and stands at y = -0.8, which is 0.2 above the lower edge. Depth does not
    // count, and the 0.001 below keeps a flat box from dividing by zero.
    const float height = (1 - 2 * margin) * 2 * Eye().OrthographicSize;
    const Vec3 size = bounds.Extents() * 2.0f;
    const float largest = std::max({size.x, size.y, 0.001f});
    _modelObject->Place().SetLocalPosition({0, -height / 2, Distance});
    _modelObject->Place().SetLocalScale(Vec3(height / largest * scaleFactor));
}

void UIModelRender::FitTexture(engine::ui::TextureWidget& textureWidget) const {
    const Vec2 size = glm::max(textureWidget.LocalSize(), Vec2(1));
    // A widget of 200 x 100 gives a rect of 2 x 1 from (-0.5, 0): the picture fills the middle
    // square, and the sides lie beyond it.
    const Vec2 shown = size / std::min(size.x, size.y);
    const Vec2 corner = 0.5f * (1.0f - shown);
    textureWidget.SetMainTexture(_texture);
    textureWidget.SetTextureRect({corner.x, corner.y, shown.x, shown.y});
}

void UIModelRender::FillTexture(engine::ui::TextureWidget& textureWidget, Vec2 pivot) const {
    const Vec2 size = glm::max(textureWidget.LocalSize(), Vec2(1));
    // A widget of 200 x 100 shows the full width and half the height. A pivot of 0.5 starts that
    // strip at y = 0.25, a pivot of 0 at y = 0.
    const Vec2 shown = size.x > size.y ? Vec2(1, size.y / size.x) : Vec2(size.x / size.y, 1);
    const Vec2 corner = pivot * (1.0f - shown);
    textureWidget.SetMainTexture(_texture);
    textureWidget.SetTextureRect({corner.x, corner.y, shown.x, shown.y});
}

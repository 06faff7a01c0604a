#pragma once

#include <array>
#include <memory>
#include <utility>

#include "engine/math/Bounds.h"
#include "engine/objects/Component.h"
#include "engine/render/Property.h"

namespace engine {
class Camera;
class RenderTexture;
}
namespace engine::ui {
class TextureWidget;
}

// Sits on a camera far below the world and draws one model into a texture for the interface. It owns the model.
class UIModelRender : public engine::Component {
public:
    int Index = 0;  // its place beside the others

    // Shows the model framed by its largest part, or by a box. `margin` is the share of the view's height that stays
    // free above and below it. Null empties the view.
    void SetModel(engine::SceneObject* model, float margin, float scaleFactor);
    void SetModel(engine::SceneObject* model, const engine::Bounds& bounds, float margin);

    // Shows the whole picture in the middle of a widget.
    void FitTexture(engine::ui::TextureWidget& textureWidget) const;
    // Shows the picture on a widget, cut to its proportions; `pivot` is the point that stays where it is.
    void FillTexture(engine::ui::TextureWidget& textureWidget, engine::Vec2 pivot = {0.5f, 0.5f}) const;

    engine::Transform* ModelTransform() const;  // what the model stands on; null without one

    // Of a figure that turns on its feet and is seen from above, as in the world. At 180 degrees it faces the player.
    static engine::Quat SeenFromAbove(float yaw);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(UIModelRender)

private:
    engine::Camera& Eye() const;
    void SetModelObject(engine::SceneObject* model);
    void SetModelBounds(const engine::Bounds& bounds, float margin, float scaleFactor);

    engine::Ref<engine::SceneObject> _modelObject;
    std::shared_ptr<engine::RenderTexture> _texture;
    std::array<std::pair<engine::Property, engine::Vec4>, 2> _worldLights{
        {{"_WorldLightColor", {}}, {"_SkyAmbient", {}}}};
};

/*
 * Reads and writes the alpha of an object's materials for a float tween. The value is read from
 * one material but written to all that the renderer lists.
 */
#include "uikit/TweenMultipleAlpha.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

REFLECT_COMPONENT(TweenMultipleAlpha, engine::ui::Tweener, FIELDS(From, To), CALLS())

namespace {
const engine::Property ColorValue("_Color");
}

float TweenMultipleAlpha::Value() const {
    auto* renderer = Object().Get<engine::Renderer>();
    const auto material = renderer ? renderer->OwnMaterial() : nullptr;
    return material ? material->Color(ColorValue).A : 1;
}

void TweenMultipleAlpha::SetValue(float alpha) {
    auto* renderer = Object().Get<engine::Renderer>();
    if (!renderer)
        return;
    // Red, green and blue stay as each material has them, but differences in alpha are lost: 1 and
    // 0.2 both become 0.5 after SetValue(0.5).
    for (const auto& material : renderer->OwnMaterials()) {
        engine::Color color = material->Color(ColorValue);
        color.A = alpha;
        material->Set(ColorValue, color);
    }
}

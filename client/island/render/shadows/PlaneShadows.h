#pragma once

#include <vector>

#include "world/VisibleObject.h"

namespace engine {
class Renderer;
}
enum class ShadowOption;

// The shadow of one character: its meshes pressed flat onto the ground, or a dark spot. The local player always has the
// former.
class PlaneShadows : public VisibleObject {
public:
    using Renderers = std::vector<engine::Renderer*>;

    void Add(const Renderers& renderers);  // of the character, and what it wears
    void Remove(const Renderers& renderers);
    void RefreshOption();  // when somebody else has become the local player

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PlaneShadows)

protected:
    void OnVisibleChanged(bool visible) override;

private:
    void RequestSimpleShadow();

    std::vector<engine::Ref<engine::Renderer>> _renderers;
    engine::Ref<engine::SceneObject> _simpleShadow;
    ShadowOption _option{};
};

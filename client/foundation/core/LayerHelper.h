#pragma once

#include <cstdint>
#include <functional>

namespace engine {
class SceneObject;
}

namespace Utils {

// The layers of scene objects; documents give them by number. Cameras and physics queries choose among them by masks.
struct LayerHelper {
    static constexpr int DefaultLayer = 0;
    static constexpr int UILayer = 5;
    static constexpr int UIOverLayer = 6;   // drawn over the rest of the interface: message boxes, popups
    static constexpr int PropLayer = 8;     // what stands in the way and can be picked
    static constexpr int OverlayLayer = 9;  // drawn over the world

    static constexpr std::uint32_t PropMask = 1u << PropLayer;
    static constexpr std::uint32_t DefaultMask = 1u << DefaultLayer;
    static constexpr std::uint32_t InteractionMask = PropMask | DefaultMask;

    // Of the object and of all below it, but for those that the filter picks out, with what lies below them.
    static void SetLayer(engine::SceneObject& object, int layer,
                         const std::function<bool(const engine::SceneObject&)>& filter = {});

    static constexpr bool IsUILayer(int layer) { return layer == UILayer || layer == UIOverLayer; }
};
}

#pragma once

#include <memory>
#include <vector>

#include "engine/render/MaterialValues.h"

namespace engine {
class Material;
class Mesh;
class Transform;
}

namespace engine::ui {

class Panel;
class Widget;

// Neighbouring widgets of one panel that share a material, drawn at once. The mesh holds their geometry one after the
// other, in the space of the panel's object. Listeners of Panel::GeometryUpdated may add to it.
struct DrawCall {
    std::shared_ptr<engine::Mesh> Mesh;
    std::shared_ptr<engine::Material> Material;  // the widgets' own; others may use it too
    MaterialValues Values;                       // of this draw call alone: its clipping, and what BeforeRender sets
    engine::ui::Panel* Panel = nullptr;
    Transform* Place = nullptr;    // of the panel's object
    std::vector<Widget*> Widgets;  // in the order of their geometry
};
}

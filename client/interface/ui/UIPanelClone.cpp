/*
 * Lists the active panels of a target and, when draws are collected for a camera, submits their
 * draw calls once more at this object's place. The Added and Removed signals keep the list current
 * only while the clone is enabled, so OnEnable builds it anew, as SetTarget does for another
 * target.
 */
#include "ui/UIPanelClone.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Shader.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"

using engine::Ref;
using engine::ui::Panel;

REFLECT_COMPONENT(UIPanelClone, engine::Component, FIELDS(), CALLS())

Panel* UIPanelClone::Target() const {
    return _target;
}

void UIPanelClone::SetTarget(Panel* panel) {
    _target = panel;
    InitPanels();
}

void UIPanelClone::OnEnable() {
    Panel::Added.Add(*this, &UIPanelClone::AddPanel);
    Panel::Removed.Add(*this, &UIPanelClone::RemovePanel);
    InitPanels();
    Show(true);
}

void UIPanelClone::OnDisable() {
    Panel::Added.Remove(*this);
    Panel::Removed.Remove(*this);
    Show(false);
}

void UIPanelClone::InitPanels() {
    _panels.clear();
    if (_target)
        for (Panel* panel : _target->Object().GetAllInChildren<Panel>())
            AddPanel(panel);
}

void UIPanelClone::AddPanel(Panel* panel) {
    if (!_target || !panel->IsActive() || !panel->Object().IsBelow(_target->Object()))
        return;
    // The Added signal may bring a panel that InitPanels has listed already; a second entry would
    // draw it twice.
    if (std::ranges::find(_panels, panel, &Ref<Panel>::Get) == _panels.end())
        _panels.emplace_back(panel);
}

void UIPanelClone::RemovePanel(Panel* panel) {
    std::erase_if(_panels, [panel](const Ref<Panel>& listed) { return !listed || listed == panel; });
}

// Meshes, materials and clipping are those of the panels: all of them hold in the panel's own space.
void UIPanelClone::AddDraws(const engine::Camera& camera, engine::DrawList& list) {
    const auto* below = Object().GetInParent<Panel>();
    const auto* root = engine::ui::UiRoot::Of(Object());
    if (!camera.Shows(Object().Layer()) || !below || !root)
        return;
    // Dead references go first, as the sort and the loop follow them unchecked.
    std::erase_if(_panels, [](const Ref<Panel>& panel) { return !panel; });
    std::ranges::sort(_panels, [](const Ref<Panel>& a, const Ref<Panel>& b) { return a->LiesBelow(*b); });
    for (const Ref<Panel>& panel : _panels) {
        // Read from the right: out of the panel's space into that of the root, then to this
        // object's place and scale. A panel 100 units to the right of the root's origin lands 100
        // of this object's own units to its right.
        const glm::mat4 place = Place().World() * engine::ui::MatrixBetween(&panel->Object(), &root->Object());
        for (const engine::ui::DrawCall* call : panel->DrawCalls())
            list.Add({.Mesh = call->Mesh.get(),
                      .Material = call->Material.get(),
                      .World = place,
                      .OwnValues = &call->Values},
                     Place().Position(), below->DrawOrder(), engine::Queue::Transparent);
    }
}

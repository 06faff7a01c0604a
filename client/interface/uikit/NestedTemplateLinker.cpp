/*
 * Builds a copy of a layout under the host object, the first time Link is called, and then fits
 * its place and depths to the host.
 */
#include "uikit/NestedTemplateLinker.h"

#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

using engine::SceneObject;
using engine::ui::Panel;
using engine::ui::Widget;

REFLECT_COMPONENT(NestedTemplateLinkerBase, engine::Component, FIELDS(_template, _panelDepthOffset), CALLS())

SceneObject* NestedTemplateLinkerBase::Link() {
    if (_linked)
        return _linked;
    const auto layout = _template.empty() ? nullptr : engine::Document::Load(engine::Concat("layouts/", _template));
    if (!layout)
        return nullptr;
    SceneObject& made = layout->Build(&Object());
    // Stored before the hooks below run, so that a Link from inside them returns this copy instead
    // of building another.
    _linked = &made;
    if (auto* own = made.Get<INestedPrefab>())
        own->OnLink(Object());
    else if (auto* rect = made.Get<engine::ui::RectBase>())
        rect->SetAnchor(&Object());
    const auto* around = Object().GetInParent<Panel>();
    // Depths are added, not set, which keeps the order inside the copy: offset 5 under a panel of
    // depth 10 turns 1 into 16.
    for (Panel* panel : made.GetAllInChildren<Panel>(true))
        panel->Depth += _panelDepthOffset + (around ? around->Depth : 0);
    if (const auto* own = Object().Get<Widget>())
        for (Widget* widget : made.GetAllInChildren<Widget>(true))
            widget->SetDepth(widget->Depth() + own->Depth());
    OnLinked();
    return _linked;
}

void NestedTemplateLinkerBase::Unlink() {
    if (_linked)
        engine::Destroy(*_linked);
    _linked = nullptr;
}

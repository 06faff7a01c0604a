/*
 * Keeps a ring at a place that is worked out anew in each late frame. The Attach calls store what
 * to follow and end in Show, which sets layer, depth and mode; FindPlace then turns the mode into
 * a position in the interface. When it finds none, OnLateFrame hides the ring, so a lost target
 * needs no call from outside.
 */
#include "uikit/LoadingRingWidget.h"

#include "core/LayerHelper.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"
#include "render/MainCamera.h"

using engine::SceneObject;
using engine::ui::Panel;
using Utils::LayerHelper;

REFLECT_COMPONENT(LoadingRingWidget, engine::Component, FIELDS(_widget, _tweenAlpha, _panel), CALLS(Hide))

namespace {
constexpr int MinDepth = 1;
}

void LoadingRingWidget::Init() {
    if (_mode == Mode::Hide)
        Hide();
}

int LoadingRingWidget::GetPanelDepth(const SceneObject& widget) {
    if (!LayerHelper::IsUILayer(widget.Layer()))
        return MinDepth;
    // The nearest panel counts, beginning with the widget itself: a panel of depth 12 gives the
    // ring 13.
    for (const SceneObject* object = &widget; object; object = object->Parent())
        if (const auto* panel = object->Get<Panel>())
            return panel->Depth + 1;
    return MinDepth;
}

void LoadingRingWidget::AttachToWidget(SceneObject& parentWidget, const Vec3& offset) {
    _parentWidget = &parentWidget;
    Show(Mode::UIWidget, parentWidget.Layer(), GetPanelDepth(parentWidget), offset);
}

void LoadingRingWidget::AttachToWidget(SceneObject& targetWidget, SceneObject& parentWidget, const Vec3& offset) {
    const auto inPanel = [this](const SceneObject& object) {
        return _panel ? _panel->Place().ToLocal(object.Place().Position()) : Vec3(0);
    };
    // The distance is measured once and becomes part of the offset: a parent at (100, 0) and a
    // target at (140, 20) give (40, 20). From then on the ring follows the parent, not the target.
    AttachToWidget(parentWidget, inPanel(targetWidget) - inPanel(parentWidget) + offset);
}

void LoadingRingWidget::AttachToInteractionTarget(FindTarget where, const Vec3& offset) {
    _findTarget = std::move(where);
    Show(Mode::InteractionTarget, LayerHelper::UILayer, MinDepth, offset);
}

void LoadingRingWidget::AttachToClientPosition(const Vec3& position, const Vec3& offset) {
    _position = position;
    Show(Mode::ClientPosition, LayerHelper::UILayer, MinDepth, offset);
}

void LoadingRingWidget::Show(Mode mode, int layer, int depth, const Vec3& offset) {
    if (_panel) {
        _panel->Object().SetLayerOfAll(layer);
        _panel->Depth = depth;
    }
    _mode = mode;
    _offset = offset;
    // Only a ring that was off fades in; one that is already on moves to its new target without
    // starting again at alpha 0.
    if (!Object().OwnActive()) {
        Object().SetActive(true);
        if (_widget)
            _widget->SetAlpha(0);
        if (_tweenAlpha) {
            _tweenAlpha->Factor = 0;
            _tweenAlpha->PlayForward();
        }
    }
    // Places the ring at once instead of in the next late frame, and hides it again if there is no
    // place for it.
    OnLateFrame();
}

void LoadingRingWidget::DetachFromWidget(const SceneObject& parentWidget) {
    if (_mode == Mode::UIWidget && _parentWidget == &parentWidget)
        Hide();
}

void LoadingRingWidget::Hide() {
    _mode = Mode::Hide;
    _parentWidget = nullptr;
    Object().SetActive(false);
}

void LoadingRingWidget::ShowInstantly() {
    // The tween is switched off first, or it could go on changing the alpha set below.
    if (_tweenAlpha)
        _tweenAlpha->SetEnabled(false);
    if (_widget)
        _widget->SetAlpha(1);
}

std::optional<engine::Vec3> LoadingRingWidget::FindPlace() const {
    switch (_mode) {
        case Mode::UIWidget:
            if (_parentWidget && _parentWidget->IsActive() && _panel)
                return _panel->Place().ToLocal(_parentWidget->Place().Position()) + _offset;
            break;
        case Mode::InteractionTarget:
            // An empty function would throw here, so the caller must pass one that can be called.
            if (const auto target = _findTarget())
                return MainCamera::WorldToUIPos(*target) + _offset;
            break;
        case Mode::ClientPosition:
            return MainCamera::WorldToUIPos(_position) + _offset;
        case Mode::Hide:
            break;
    }
    return std::nullopt;
}

void LoadingRingWidget::OnLateFrame() {
    if (const auto place = FindPlace())
        Place().SetLocalPosition(*place);
    else
        Hide();
}

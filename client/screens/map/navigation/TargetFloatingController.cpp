/*
 * Keeps signs over scene objects, found by key and moved along with their objects. MakeOrAdd gives
 * a node and the caller then calls Set on it, which ties it to an object and starts the fade. Each
 * late frame the controller drops the nodes whose object has gone and then places the rest, in
 * that order, because UpdateTick reads the target unchecked.
 */
#include "map/navigation/TargetFloatingController.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "render/MainCamera.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(TargetFloatingNode, engine::Component, FIELDS(_panel, _icon, _border, _arrow, _offset), CALLS())
REFLECT_COMPONENT(TargetFloatingController, engine::Component, FIELDS(_baseNode, _baseDepth), CALLS())

void TargetFloatingNode::Set(engine::SceneObject& target, std::string_view icon, const engine::Color& borderColor) {
    _target = &target;
    _icon->SetSpriteName(icon);
    _border->SetColor(borderColor);
    _arrow->SetColor(borderColor);
    // Setting a node again restarts its fade from clear, even if it was already showing.
    _enableAt = engine::Time::Now;
    UpdateTick();
}

void TargetFloatingNode::UpdateTick() {
    const engine::Vec3 place = MainCamera::WorldToUIPos(_target->Place().Position() + _offset);
    const engine::Vec2 half = engine::Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) / 2.0f;
    // The limit is a circle through the corners of the screen: at 1280 by 720 its radius is about
    // 734, so a sign may pass the edges a little before it is hidden.
    _panel->SetVisible(glm::length(engine::Vec2(place)) < glm::length(half) &&
                       ScreenAreaManager::Instance()->IsFree(place));
    // Fully opaque once the clock has moved on by 1; after a quarter of that the alpha is 0.25.
    _panel->SetAlpha(std::clamp(engine::Time::Now - _enableAt, 0.0f, 1.0f));
    Object().Place().SetLocalPosition({place.x, place.y, 0});
}

void TargetFloatingNode::SetDepth(int depth) {
    _panel->Depth = depth;
}

void TargetFloatingController::OnCreate() {
    _nodes.SetBase(_baseNode);
    _nodes.Init();
}

int TargetFloatingController::IndexOf(std::string_view key) const {
    for (int i = 0; i < _nodes.Count(); ++i)
        if (_nodes[i]->Key == key)
            return i;
    return -1;
}

TargetFloatingNode* TargetFloatingController::MakeOrAdd(const std::string& key) {
    if (const int known = IndexOf(key); known >= 0)
        return _nodes[known];
    // The pool may give nothing. A node it does give needs its Set before the next late frame,
    // which removes nodes without a target.
    TargetFloatingNode* node = _nodes.Add();
    if (node)
        node->Key = key;
    return node;
}

void TargetFloatingController::Release(std::string_view key) {
    if (const int index = IndexOf(key); index >= 0)
        _nodes.Remove(index);
}

void TargetFloatingController::OnLateFrame() {
    for (int i = 0; i < _nodes.Count();) {
        if (!_nodes[i]->IsValid()) {
            _nodes.Remove(i);
            // The index stays, so that the node which now stands there is not passed over.
            continue;
        }
        _nodes[i]->UpdateTick();
        // Renewed each frame, so depths close up again after a removal without any further call.
        _nodes[i]->SetDepth(_baseDepth + i);
        ++i;
    }
}

/*
 * Hands out pooled signs by key and keeps them in place. The map finds the sign of a key, while
 * the pool holds the signs themselves and gives the order for their depths, so both must change
 * together. After all other work of a frame has set or cleared targets, OnLateFrame moves the
 * signs in use.
 */
#include "map/navigation/PointTargetController.h"

#include "engine/objects/ReflectComponent.h"
#include "map/navigation/PointTargetWidget.h"
#include "player/PlayerBehavior.h"
#include "progression/todos/ToDoCollection.h"

REFLECT_COMPONENT(PointTargetController, engine::Component, FIELDS(_baseObject, _baseDepth), CALLS())

void PointTargetController::OnCreate() {
    _navigateListPool.SetBase(_baseObject);
    _navigateListPool.Init();
}

PointTargetWidget* PointTargetController::GetTarget(const std::string& key) const {
    const auto found = _navigates.find(key);
    return found == _navigates.end() ? nullptr : found->second;
}

void PointTargetController::SetTarget(const std::string& key, NPCType npc, std::string_view season,
                                      const engine::Vec3& targetPos, NavigateType type) {
    SetTarget(key, ToDoCollection::GetToDoIconName(npc), 0, {}, season, targetPos, type);
}

void PointTargetController::SetTarget(const std::string& key, std::string_view icon, int iconSize,
                                      const engine::Color& iconColor, std::string_view season,
                                      const engine::Vec3& targetPos, NavigateType type) {
    PointTargetWidget* sign = GetTarget(key);
    if (!sign) {
        sign = _navigateListPool.Add();
        // The pool may have nothing to give; then the key stays unknown and a later call tries
        // again.
        if (!sign)
            return;
        _navigates[key] = sign;
        RefreshDepth();
    }
    sign->Type = type;
    sign->SetTarget(icon, iconSize, iconColor, season, targetPos);
}

void PointTargetController::ClearTarget(const std::string& key) {
    PointTargetWidget* sign = GetTarget(key);
    if (!sign)
        return;
    // Reset before it goes back to the pool, so that its next user gets an unselected sign without
    // the old place.
    sign->ClearTarget();
    _navigateListPool.Remove(_navigateListPool.IndexOf(sign));
    // The map holds a bare pointer, which must not outlive the sign's use under this key.
    _navigates.erase(key);
    RefreshDepth();
}

// Depths follow the index in the pool, so they are dealt out anew after each sign added or
// removed.
void PointTargetController::RefreshDepth() {
    for (int i = 0; i < _navigateListPool.Count(); ++i)
        _navigateListPool[i]->SetDepth(_baseDepth + i);
}

void PointTargetController::Select(const std::string& key, bool selected) {
    if (PointTargetWidget* sign = GetTarget(key))
        sign->Select(selected);
}

void PointTargetController::OnLateFrame() {
    // UpdatePosition reads the local player without a check of its own.
    if (PlayerBehavior::LocalPlayer)
        for (PointTargetWidget* sign : _navigateListPool)
            sign->UpdatePosition();
}

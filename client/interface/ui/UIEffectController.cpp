/*
 * Recycles interface effects. An effect made from a template enters the pool by being switched
 * off: `OnDisable` hands it to the controller, and the next request for its class takes it out
 * again before another template is cloned.
 */
#include "ui/UIEffectController.h"

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(UIEffectController, engine::Component, FIELDS(_effectContainer), CALLS())

void UIEffect::SetParent(engine::SceneObject& parent, const engine::Vec3& offset) {
    _hasParent = true;
    _parent = &parent;
    _offset = offset;
}

void UIEffect::SetPosition(const engine::Vec3& position) {
    _hasParent = false;
    Place().SetPosition(position);
}

void UIEffect::OnFrame() {
    if (_hasParent) {
        // `_hasParent` tells an effect whose parent has gone, which stops, from one that was
        // placed at a fixed position.
        if (!_parent)
            return Stop();
        Place().SetPosition(_parent->Place().Position() + _offset);
    }
    OnUpdate();
}

void UIEffect::OnDisable() {
    // Templates are not marked as pooled, so switching them off in `OnAwake` never offers them for
    // play.
    if (_isPooled && UIEffectController::HasInstance())
        UIEffectController::Instance()->Return(*this);
}

void UIEffectController::OnAwake() {
    if (_effectContainer)
        for (engine::SceneObject* pattern : _effectContainer->Children())
            pattern->SetActive(false);
}

UIEffect* UIEffectController::TakeIdle(std::type_index effectClass) {
    auto& idle = _effectsPool[effectClass];
    while (!idle.empty()) {
        const engine::Ref<UIEffect> last = idle.back();
        idle.pop_back();
        // Effects destroyed while they waited are dropped here.
        if (last)
            return last;
    }
    return nullptr;
}

UIEffect& UIEffectController::Make(const engine::SceneObject& pattern) {
    UIEffect& effect = *engine::Clone(pattern, &Object()).Get<UIEffect>();
    effect._isPooled = true;
    return effect;
}

void UIEffectController::Return(UIEffect& effect) {
    _effectsPool[typeid(effect)].emplace_back(&effect);
}

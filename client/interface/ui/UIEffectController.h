#pragma once

#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

// Base of short-lived effects of the interface: one stands somewhere or follows something, and waits in a pool when it
// is over.
class UIEffect : public engine::Component {
public:
    std::string Key;  // for whoever plays it

    virtual void Play() { Object().SetActive(true); }
    virtual void Stop() { Object().SetActive(false); }
    void SetParent(engine::SceneObject& parent, const engine::Vec3& offset);
    void SetPosition(const engine::Vec3& position);  // in the world; it follows nothing any more

    void OnFrame() final;
    void OnDisable() override;

protected:
    virtual void OnUpdate() {}

private:
    friend class UIEffectController;

    bool _isPooled = false;
    bool _hasParent = false;
    engine::Ref<engine::SceneObject> _parent;
    engine::Vec3 _offset{0};
};

// Makes effects from the templates of the scene.
class UIEffectController : public KSingleton<UIEffectController> {
public:
    // Null when the scene has no template of that class.
    template <class T>
    T* Play(engine::SceneObject& parent, const engine::Vec3& offset) {
        T* effect = Get<T>();
        if (effect) {
            effect->SetParent(parent, offset);
            effect->Play();
        }
        return effect;
    }
    template <class T>
    T* Play(const engine::Vec3& position) {
        T* effect = Get<T>();
        if (effect) {
            effect->SetPosition(position);
            effect->Play();
        }
        return effect;
    }

    REFLECTED_COMPONENT(UIEffectController)

protected:
    void OnAwake() override;

private:
    friend class UIEffect;

    template <class T>
    T* Get() {
        if (UIEffect* idle = TakeIdle(typeid(T)))
            return static_cast<T*>(idle);
        if (_effectContainer)
            for (const engine::SceneObject* pattern : _effectContainer->Children())
                if (pattern->Get<T>())
                    return static_cast<T*>(&Make(*pattern));
        return nullptr;
    }
    UIEffect* TakeIdle(std::type_index effectClass);
    UIEffect& Make(const engine::SceneObject& pattern);
    void Return(UIEffect& effect);

    engine::Ref<engine::SceneObject> _effectContainer;
    std::unordered_map<std::type_index, std::vector<engine::Ref<UIEffect>>> _effectsPool;  // those that wait
};

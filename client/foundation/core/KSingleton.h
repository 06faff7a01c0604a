#pragma once

#include <string>
#include <typeinfo>

#include "engine/objects/World.h"

// Set while a scene is closed for the way back to the title, and when the application quits: no scene singleton is made
// then.
struct KSingletonHelper {
    static inline bool IsSceneClosing = false;

    // "UI.Shop.ShopGroup": what the object of a singleton is called that no scene brought.
    static std::string NameOf(const std::type_info& type);
    static void LogDeleted(const std::type_info& type);
};

// Base of scene singletons: managers and roots of screens. The instance normally comes from the scene; a duplicate
// removes itself, after running its OnAwake.
//
//   class WeatherManager : public KSingleton<WeatherManager> { void OnAwake() override; ... };
//   if (WeatherManager* weather = WeatherManager::Instance()) ...
template <class T>
class KSingleton : public engine::Component {
public:
    // Finds or makes it; null only while a scene closes.
    static T* Instance() {
        if (!_instance)
            SetInstance(true);
        return _instance;
    }
    static bool HasInstance() { return _instance; }  // never makes one
    static bool Exist() {
        if (!_instance)
            SetInstance(false);
        return _instance;
    }
    static T& Create(const std::string& name) {
        if (_instance)
            return *_instance;
        T& made = engine::World::Current().Create(name).template AddComponent<T>();
        SetInstance(true);
        return made;
    }

    void OnCreate() final {
        CheckDuplication();
        if (Used && CheckDontDestroyOnLoad())
            Object().Owner().KeepAcrossScenes(Object());
        OnAwake();
    }
    void OnDestroy() final {
        if (Used)
            _instance = nullptr;
        OnDestroyed();
    }

protected:
    virtual bool CheckDontDestroyOnLoad() { return false; }
    virtual void OnAwake() {}  // on every instance, also on one that is about to go
    virtual void OnDestroyed() {}

    bool Used = false;  // it is, or was, the recorded instance

private:
    static void SetInstance(bool showError) {
        const auto all = engine::World::Current().FindAll<T>();
        if (!all.empty()) {
            Record(*all.front());
        } else if (KSingletonHelper::IsSceneClosing && showError) {
            KSingletonHelper::LogDeleted(typeid(T));
        } else {
            Create(KSingletonHelper::NameOf(typeid(T)));
        }
    }

    static void Record(T& instance) {
        _instance = &instance;
        instance.Used = true;
    }

    // While it is being created, this component is not among the active ones yet.
    void CheckDuplication() {
        T& self = static_cast<T&>(*this);
        T* chosen = nullptr;
        for (T* other : engine::World::Current().FindAll<T>()) {
            if (other == &self)
                continue;
            if (other->Used) {
                chosen = other;
                break;
            }
            engine::Destroy(other->Object());
        }
        chosen = chosen ? chosen : &self;
        if (chosen != &self)
            engine::Destroy(Object());
        if (!_instance)
            Record(*chosen);
    }

    static inline T* _instance = nullptr;
};

#pragma once

#include "core/GameSystemUtil.h"
#include "core/KSingleton.h"

// What all game systems have in common for calls by name.
class GameSystemBase : public engine::Component {
public:
    virtual void Destroy() = 0;  // forgets the instance; the object goes by itself

    REFLECTED_COMPONENT(GameSystemBase)
};

// Base of the game systems, each the owner of one feature's model. There is one of each type; it is made on first use
// and lives until the title scene builds all of them anew.
//
//   class MailSystem : public GameSystem<MailSystem> { void OnCreate() override; ... };
//   MailSystem::Instance().Send(...);
template <class T>
class GameSystem : public GameSystemBase {
public:
    static T& Instance() {
        if (!_instance) {
            engine::SceneObject& object = GameSystemUtil::MakeObject(KSingletonHelper::NameOf(typeid(T)));
            // Systems that are made on the way may ask for this one: it is known before its OnCreate runs.
            object.SetActive(false);
            _instance = &object.template AddComponent<T>();
            object.SetActive(true);
        }
        return *_instance;
    }
    static bool HasInstance() { return _instance; }

    void Destroy() override { _instance = nullptr; }

private:
    static inline engine::Ref<T> _instance;
};

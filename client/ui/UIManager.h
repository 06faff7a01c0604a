#pragma once

#include <string>
#include <string_view>

#include "core/KSingleton.h"

// The interface of the scene.
class UIManager : public KSingleton<UIManager> {
public:
    // A line that the player reads for some seconds.
    static void SystemMsg(std::string_view comment, float duration);

    // Covers the world with a curtain of that kind.
    template <class T>
    static T* ShowLoadingCurtain() {
        return &engine::World::Current().Create(KSingletonHelper::NameOf(typeid(T))).template AddComponent<T>();
    }
};

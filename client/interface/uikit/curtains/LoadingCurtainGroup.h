#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "uikit/curtains/LoadingCurtainBase.h"

// Holds the loading curtains of the scene, its children, and shows one at a time. The scene begins behind one.
class LoadingCurtainGroup : public engine::Component {
public:
    // Set when a player has made his first character: he then enters the world with other words than usual.
    static inline bool IsFirstPlayAfterCreatePlayer = false;
    static inline int LoadingCount = 0;  // curtains that have gone since the program started

    // What the curtain shown last does. Those that it replaced are not heard any more.
    engine::Signal<> LoadingStarted;
    engine::Signal<> FadeOutStarted;
    engine::Signal<> FadeOutFinished;

    // Null when there is no curtain of that class; the loading then counts as over.
    template <class T>
    T* Show() {
        T* curtain = GetCurtain<T>();
        Show(curtain);
        return curtain;
    }
    template <class T>
    T* GetCurtain() const {
        for (LoadingCurtainBase* curtain : _curtainList)
            if (auto* found = dynamic_cast<T*>(curtain))
                return found;
        return nullptr;
    }
    bool IsVisible() const;
    bool IsFadeoutStarted() const { return _isFadeoutStarted; }

    void OnCreate() override;
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(LoadingCurtainGroup)

private:
    void Show(LoadingCurtainBase* curtain);
    void OnLoadingStateChanged(LoadingCurtainBase::LoadingState state);

    engine::Ref<engine::SceneObject> _bg;  // until the first curtain is there
    std::vector<engine::Ref<LoadingCurtainBase>> _curtainList;
    bool _curtainVisible = false;
    bool _isFadeoutStarted = false;
};

#pragma once

#include <functional>
#include <vector>

#include "uikit/LoadingCurtainBase.h"

// Holds the loading curtains of the scene, its children, and shows one at a time. It hides itself when that one is
// gone.
class LoadingCurtainGroup : public engine::Component {
public:
    // Null when there is no curtain of that class; the loading then counts as over.
    template <class T>
    T* Show() {
        T* found = nullptr;
        for (LoadingCurtainBase* curtain : Curtains())
            found = found ? found : dynamic_cast<T*>(curtain);
        Show(found);
        return found;
    }
    bool IsVisible() const;

    // Called once each, when the curtain is gone.
    std::vector<std::function<void()>> FadeOutFinished;

    void OnCreate() override;

    REFLECTED_COMPONENT(LoadingCurtainGroup)

private:
    std::vector<LoadingCurtainBase*> Curtains() const;
    void Show(LoadingCurtainBase* curtain);
    void OnLoadingStateChanged(LoadingCurtainBase::LoadingState state);
};

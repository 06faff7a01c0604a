#pragma once

#include <typeindex>
#include <unordered_map>

#include "engine/objects/SceneObject.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"

// Holds the popups that all screens share, and the small sign that something is being loaded.
class PopupGroup : public UIBase {
public:
    // The popup of that class, hidden without a sound and ready to be filled; null when there is none.
    template <class T>
    T* Tooltip() {
        T* popup = FindTooltip<T>();
        if (popup && popup->IsVisible()) {
            popup->MuteOpenCloseSound = true;
            popup->Hide();
            popup->MuteOpenCloseSound = false;
        }
        return popup;
    }
    template <class T>
    T* FindTooltip() {
        engine::Ref<TooltipBase>& known = _tooltips[typeid(T)];
        if (!known)
            known = Object().GetInChildren<T>(true);
        return static_cast<T*>(known.Get());
    }

    void SetLoading(bool isLoading);

    REFLECTED_COMPONENT(PopupGroup)

private:
    engine::Ref<engine::SceneObject> _loadingIcon;
    float _loadingIconActiveTime = 0;
    std::unordered_map<std::type_index, engine::Ref<TooltipBase>> _tooltips;
};

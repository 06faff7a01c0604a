#pragma once

#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/objects/SceneObject.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"

class LoadingRingWidget;

// Holds the popups that all screens share, the small sign that something is being loaded, and the ring for those who
// wait.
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
        engine::Ref<TooltipBase>& known = _tooltipDict[typeid(T)];
        if (!known)
            known = Object().GetInChildren<T>(true);
        return static_cast<T*>(known.Get());
    }

    // The sign stays for a moment once it is seen, and goes by itself when nobody takes it back.
    bool IsLoading() const { return _isLoading; }
    void SetLoading(bool isLoading);

    LoadingRingWidget* LoadingRing() const;

    void OnCreate() override;
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PopupGroup)

private:
    void HideTooltips();
    void LoadingIconFaded();

    engine::Ref<engine::SceneObject> _loadingIcon;
    engine::Ref<LoadingRingWidget> _loadingRing;
    std::vector<engine::Ref<engine::SceneObject>> _uiOverList;  // drawn over the rest of the interface
    std::unordered_map<std::type_index, engine::Ref<TooltipBase>> _tooltipDict;
    float _loadingIconActiveTime = 0;
    bool _isLoading = false;
};

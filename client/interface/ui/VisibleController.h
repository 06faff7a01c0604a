#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class RectBase;
}

// Which parts of the interface are hidden together.
enum class VisibleType {
    Base = 1,  // the HUD and its like: hidden while a full screen is open
    Normally = 2,
    CutScene = 4,
    HideToHover = 8,
};
REFLECTED_ENUM(VisibleType)

// Hides the panel or widget of its object for whoever asks, each under a key of its own: the object is seen again when
// the last key is gone.
class VisibleController : public engine::Component {
public:
    // Fades over `duration` seconds. Hiding without a key lasts until anyone shows the object.
    void SetVisible(bool visible, std::string_view key, float duration);
    bool Visible() const { return _visible; }
    VisibleType Flag() const { return _flag; }

    engine::Signal<bool> Changed;  // is it to be seen from now on

    // The same for all that belong to one of the types of `flag`, or to none of them.
    static void Hide(VisibleType flag, bool hide, std::string_view key, float duration);
    static void HideExceptFor(VisibleType flag, bool hide, std::string_view key, float duration);
    static void Hide(const std::function<bool(const VisibleController&)>& predicate, bool hide, std::string_view key,
                     float duration);
    void HideExceptForMe(bool hide, std::string_view key, float duration) const;
    void HideExceptForMe(VisibleType flag, bool hide, std::string_view key, float duration) const;  // of these types

    static void ClearAllStaticData() { Components.clear(); }

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(VisibleController)

private:
    static std::vector<engine::Ref<VisibleController>> Components;

    VisibleType _flag{};
    bool _visible = true;
    std::set<std::string, std::less<>> _visibleKeys;  // those that hide it
    engine::Ref<engine::ui::RectBase> _uiRect;
    float _animationBeginTime = 0;
    float _animationDuration = 0;
    float _animationStartValue = 0;
};

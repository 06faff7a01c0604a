#include "uikit/PopupGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"

REFLECT_COMPONENT(PopupGroup, UIBase, FIELDS(_loadingIcon), CALLS())

// Once it is seen it stays for a moment, so that it does not flicker.
void PopupGroup::SetLoading(bool isLoading) {
    constexpr float LeastTime = 0.5f;
    if (!_loadingIcon)
        return;
    auto& fade = _loadingIcon->GetOrAdd<engine::ui::TweenAlpha>();
    const float now = engine::Time::Now;
    if (isLoading) {
        _loadingIcon->SetActive(true);
        fade.Delay = 0;
        fade.PlayForward();
        _loadingIconActiveTime = now;
    } else {
        fade.Delay = std::max(0.0f, LeastTime - (now - _loadingIconActiveTime));
        fade.PlayReverse();
    }
}

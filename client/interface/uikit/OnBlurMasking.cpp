/*
 * Shows and plays a tween's object while blur is on and hides it otherwise, starting hidden unless
 * OnBlur ran before the first frame.
 */
#include "uikit/OnBlurMasking.h"

#include "engine/objects/ReflectComponent.h"
#include "uikit/TweenerPlayer.h"

REFLECT_COMPONENT(OnBlurMasking, engine::Component, FIELDS(_blurTweener), CALLS())

void OnBlurMasking::OnFirstFrame() {
    if (!_isInit)
        OnBlur(false);
}

void OnBlurMasking::OnBlur(bool enable) {
    _isInit = true;
    if (!_blurTweener)
        return;
    _blurTweener->Object().SetActive(enable);
    if (enable)
        _blurTweener->Play();
}

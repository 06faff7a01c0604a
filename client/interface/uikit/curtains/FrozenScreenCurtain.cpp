/*
 * Takes a picture of the screen for derived curtains to show, staying transparent until the
 * capture delivers it and letting go of it on disable.
 */
#include "uikit/curtains/FrozenScreenCurtain.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TextureWidget.h"
#include "ui/ScreenCapture.h"

REFLECT_COMPONENT(FrozenScreenCurtain, LoadingCurtainBase, FIELDS(_captureTexture), CALLS())

void FrozenScreenCurtain::FreezeScreen() {
    if (_captureTexture)
        _captureTexture->SetMainTexture(nullptr);
    if (Widget())
        Widget()->SetAlpha(0);
    // The picture may arrive when this curtain is destroyed, inactive or already closing, so the
    // callback checks all three before it touches a widget.
    ScreenCapture::Capture({.OnResult = [self = engine::Ref<FrozenScreenCurtain>(this)](auto picture) {
        if (!self || !self->IsActive() || self->State() != LoadingState::Open)
            return;
        if (self->_captureTexture)
            self->_captureTexture->SetMainTexture(std::move(picture));
        if (self->Widget())
            self->Widget()->SetAlpha(1);
    }});
}

bool FrozenScreenCurtain::IsFrozen() const {
    return _captureTexture && _captureTexture->MainTexture();
}

void FrozenScreenCurtain::OnDisable() {
    if (_captureTexture)
        _captureTexture->SetMainTexture(nullptr);
}

#pragma once

#include "uikit/curtains/LoadingCurtainBase.h"

namespace engine::ui {
class TextureWidget;
}

// Base of the curtains that show the screen as it was. They can't be seen before that picture has been taken.
class FrozenScreenCurtain : public LoadingCurtainBase {
public:
    void OnDisable() override;

    REFLECTED_COMPONENT(FrozenScreenCurtain)

protected:
    void FreezeScreen();
    bool IsFrozen() const;

private:
    engine::Ref<engine::ui::TextureWidget> _captureTexture;
};

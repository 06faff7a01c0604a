#pragma once

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
}
class UIModelViewer;

namespace UI::Shop {

// The shopkeeper, who says something now and then, and when she is tapped.
class ShopPortraitWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void ShowNextFlavorText();

    void OnEnable() override;
    void OnFrame() override;
    void OnClick() override;

    REFLECTED_COMPONENT(ShopPortraitWidget)

private:
    void ShowFlavorText(int index);
    void ShowShopkeeper();

    engine::Ref<UIModelViewer> _portriatTexture;
    engine::Ref<engine::ui::Label> _flavorTextLabel;
    float _flavorTextPeriod = 0;     // seconds; 0 for no other text by itself
    float _flavorTextSpeed = 0.05f;  // seconds for a sign
    bool _isFlavorTextTyping = false;
    float _nextTimeToFlavorTextChange = 0;
    int _flavorTextIndex = -1;  // none yet
};
}

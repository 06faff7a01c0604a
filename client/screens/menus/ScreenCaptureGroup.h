#pragma once

#include <memory>
#include <string>

#include "ui/ScreenCapture.h"
#include "ui/UIBase.h"

namespace engine::ui {
class TextureWidget;
}
class EstateInfo;

// The player's camera: opening it takes a picture of the world, shows it and saves it into the device's gallery. A tap
// on the picture closes it.
class ScreenCaptureGroup : public UIBase {
public:
    using EffectEnum = ScreenCapture::EffectEnum;

    // What the next pictures look like.
    void ToggleScreenEffect(EffectEnum effect, bool on);
    void ResetScreenEffects() { _effect = _defaultEffects; }

    std::string_view UriAttribute() const override { return "Capture"; }

    void OnCreate() override;
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ScreenCaptureGroup)

protected:
    void OnScreenResized() override;

private:
    void FitPicture();
    void AskForPermission();
    void CountOpening();
    void TakePicture();
    void ShowPicture(std::shared_ptr<engine::Texture> picture);
    void OnSaved(bool isSaved);
    void TellWhetherSaved();
    void HideInGameUI(bool hide);

    engine::Ref<engine::ui::TextureWidget> _renderTexture;
    std::string _cameraSound;
    EffectEnum _defaultEffects{};
    EffectEnum _effect{};
    std::shared_ptr<EstateInfo> _currentEstate;  // its lines are hidden for the picture

    enum class Saving { None, Done, Failed } _saving = Saving::None;  // what the player has not been told yet
};

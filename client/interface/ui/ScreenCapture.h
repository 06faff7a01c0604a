#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/KSingleton.h"
#include "engine/types/Reflected.h"

namespace engine {
class Camera;
class Material;
class RenderTexture;
class Texture;
}

// Takes pictures of the screen. It sits on a camera that shows nothing itself and draws last, when all others are done.
//
//   ScreenCapture::Capture({.NoUI = true, .OnResult = [](std::shared_ptr<engine::Texture> picture) { ... }});
class ScreenCapture : public KSingleton<ScreenCapture> {
public:
    enum class EffectEnum {
        Contrast = 1,
        Tone = 2,
        Tilt = 4,  // unsharp above and below, as if the world were a small model
    };
    REFLECTED_MEMBER_ENUM(EffectEnum)
    enum class ToneEnum { Normal, Sepia, Grayscale };
    REFLECTED_MEMBER_ENUM(ToneEnum)

    struct CaptureOption {
        bool NoUI = false;    // the world alone
        EffectEnum Effect{};  // any of them together
        bool Logo = false;
        std::function<void(std::shared_ptr<engine::Texture>)> OnResult;
    };
    // The picture is there when this frame has been drawn.
    static void Capture(CaptureOption option);

    static inline bool ApplyFilter = true;  // else pictures get neither effects nor a logo

    // The logo for players of that language; one without a language is for all others.
    struct LocalizeLogo {
        std::string Locale;
        std::shared_ptr<engine::Texture> Texture;
        int Width = 0, Height = 0;  // pixels; 0 for the texture's own size
        REFLECTED
    };

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ScreenCapture)

protected:
    void OnAwake() override;

private:
    void TakePictures();
    static std::shared_ptr<engine::Texture> CaptureScreenshotToTexture(bool noUI);
    void ApplyPostProcess(const std::shared_ptr<engine::Texture>& picture, const CaptureOption& option);
    const LocalizeLogo* ChooseLogo() const;
    void DrawLogo(engine::RenderTexture& target);

    std::shared_ptr<engine::Material> _screenMaterial;
    std::shared_ptr<engine::Material> _tiltEffectMaterial;
    float _blurAmount = 2;
    std::shared_ptr<engine::Material> _toneEffectMaterial;
    std::shared_ptr<engine::Material> _contrastAdjustmentMaterial;
    std::shared_ptr<engine::Material> _logoMaterial;
    std::vector<LocalizeLogo> _localizeLogos;
    ToneEnum _toneEnum = ToneEnum::Normal;
    std::deque<CaptureOption> _captureQueue;
};

constexpr bool Has(ScreenCapture::EffectEnum effects, ScreenCapture::EffectEnum effect) {
    return static_cast<int>(effects) & static_cast<int>(effect);
}

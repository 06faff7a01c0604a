/*
 * Takes screenshots according to the modifier keys that are held and saves them in the gallery.
 * The interface alone is drawn twice into a target of the device's size, once for its colours and
 * once for its alpha, and the two are merged. Pictures of the whole screen come from ScreenCapture
 * and are saved when it hands over the result.
 */
#include "menus/DeveloperShots.h"

#include <ranges>
#include <utility>

#include "engine/input/FrameInput.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Shader.h"
#include "engine/text/Concat.h"
#include "engine/ui/UiCamera.h"
#include "ui/PictureGallery.h"
#include "ui/ScreenCapture.h"

using engine::RenderTexture;
using engine::Shader;
using engine::Texture;
using engine::ui::UiCamera;

namespace {

std::shared_ptr<Texture> DrawInterface(const Shader* replacement) {
    engine::Device& device = engine::Device::Current();
    const auto target = std::make_shared<RenderTexture>(device.Width(), device.Height());
    device.Begin({.Target = target.get(), .ClearsColor = true, .ClearsDepth = true});
    const std::vector<UiCamera*> fromAbove = UiCamera::Active();
    // Goes backwards, so the camera listed first is drawn last, over the others.
    for (const UiCamera* camera : fromAbove | std::views::reverse) {
        // The camera's own target is put back after the drawing; otherwise it would go on drawing
        // into this picture.
        const auto own = std::exchange(camera->Eye()->Target, target);
        camera->Eye()->Draw(replacement);
        camera->Eye()->Target = own;
    }
    auto picture = std::make_shared<Texture>(1, 1);
    device.Read(target.get(), *picture);
    return picture;
}

void CaptureUIScreen(std::string fileName) {
    const auto picture = DrawInterface(nullptr);
    const auto covered = DrawInterface(Shader::Find("Screen/UiAlpha").get());
    const auto colors = picture->Bytes();
    // Four bytes a pixel with alpha last: 3, 7, 11 and so on are replaced and the colours stay.
    // Both pictures have the device's size, so the same index means the same pixel.
    for (std::size_t alpha = 3; alpha < colors.size(); alpha += 4)
        colors[alpha] = covered->Bytes()[alpha];
    PictureGallery::Save(picture, std::move(fileName));
}

void CaptureScreen(std::string fileName, bool noUI) {
    // The name is captured by value because the result may come after this function has returned.
    ScreenCapture::Capture({.NoUI = noUI, .OnResult = [fileName](std::shared_ptr<Texture> picture) {
                                PictureGallery::Save(std::move(picture), fileName);
                            }});
}
}

void TakeDeveloperShots() {
    using namespace engine::Key;
    const auto& held = engine::CurrentInput().Held;
    const std::string name = PictureGallery::NameOfNow();
    // Shift is asked first and so wins over control.
    if (held[LeftShift] || held[RightShift])
        return CaptureUIScreen(name);
    CaptureScreen(name, false);
    if (!held[LeftControl] && !held[RightControl])
        CaptureScreen(engine::Concat(name, "_noUI"), true);
}

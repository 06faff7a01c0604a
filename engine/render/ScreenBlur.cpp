/*
 * Blurs a camera's picture right after it is drawn, by listening to AfterDraw while enabled. The
 * picture is shrunk, passed to and fro between two borrowed textures, and copied back over the
 * target.
 */
#include "engine/render/ScreenBlur.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"

namespace engine {

REFLECT_COMPONENT(ScreenBlur, Component, FIELDS(Rounds, Spread), CALLS())

void ScreenBlur::OnEnable() {
    if (auto* camera = Object().Get<Camera>())
        camera->AfterDraw.Add(*this, &ScreenBlur::Blur);
}

void ScreenBlur::OnDisable() {
    if (auto* camera = Object().Get<Camera>())
        camera->AfterDraw.Remove(*this);
}

void ScreenBlur::Blur(Camera& camera) const {
    enum Pass { Shrink, Upwards, Sideways };
    static Material blur("Hidden/FastBlur");

    const auto picture = camera.Target ? camera.Target : Device::Current().Screen();
    // A side shorter than 4 pixels would become 0 by whole-number division, so 1 is the least.
    const int width = std::max(1, picture->Width() / 4), height = std::max(1, picture->Height() / 4);
    const auto small = RenderTexture::Borrow(width, height), between = RenderTexture::Borrow(width, height);
    CopyPicture(picture, small.get(), &blur, Shrink);
    for (int round = 0; round < Rounds; ++round) {
        // Each round reaches one pixel further: a Spread of 1 gives 1, then 2.
        const float reach = Spread + static_cast<float>(round);
        blur.Set("_Parameter", Vec2(reach, -reach));
        CopyPicture(small, between.get(), &blur, Upwards);
        CopyPicture(between, small.get(), &blur, Sideways);
    }
    // The result is in small after any number of rounds, even none. An empty target means the
    // screen here.
    CopyPicture(small, camera.Target.get());
}
}

/*
 * Shifts a brightness by three weights, for bright, middle and dark tones, and stores the results
 * for all 256 byte values in a texture, so that a shader needs only a lookup.
 */
#include "render/grading/ToneCurve.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Texture.h"

float GetColorCorretionResult(float x, float hilight, float midTone, float shadow) {
    // Two straight lines that meet at `middle` with the value `top`; `above` changes the slope on
    // the right side only. For middle 0.49, slope -0.35 and top 0.251, an x of 0.29 gives 0.251 -
    // 0.07 = 0.181.
    const auto bend = [x](float middle, float slope, float top, float above) {
        const float away = x - middle;
        return slope * std::abs(away) + top + above * std::max(away, 0.0f);
    };
    // The sign of a weight picks its shape. At 0 the shape is multiplied away, so nothing jumps
    // there, and three zeros return x itself.
    const float bright = hilight > 0 ? 0.62f * x + 0.0157f : bend(0.4313f, -0.282f, 0.1255f, 0.062f);
    const float middle = midTone > 0 ? bend(0.255f, -0.938f, 0.251f, 0.463f) : bend(0.49f, -0.35f, 0.251f, 0.0154f);
    const float dark = shadow > 0 ? bend(0.3137f, -0.18f, 0.1255f, 0.08f) : 0.9545f * std::abs(x - 1);
    return std::clamp(x + bright * hilight + middle * midTone + dark * shadow, 0.0f, 1.0f);
}

std::shared_ptr<engine::Texture> MakeToneTexture() {
    auto texture = std::make_shared<engine::Texture>(256, 1);
    // Each pixel answers for one input, so neighbours must not be blended.
    texture->Filter = engine::TextureFilter::Point;
    return texture;
}

void WriteToneTexture(engine::Texture& texture, const ToneValues& values) {
    for (int i = 0; i < 256; ++i) {
        const auto result = [&](int channel) {
            return static_cast<std::uint8_t>(GetColorCorretionResult(static_cast<float>(i) / 255,
                                                                     values.Hilight[channel], values.MidTone[channel],
                                                                     values.Shadow[channel]) *
                                             255);
        };
        texture.Set(i, 0, {result(0), result(1), result(2)});
    }
}

#pragma once

#include <functional>
#include <memory>

#include "engine/math/Vectors.h"

namespace engine {
class Texture;
}

// How bright, middle and dark tones are moved; one number for red, green and blue each.
struct ToneValues {
    engine::Vec3 Hilight{0};
    engine::Vec3 MidTone{0};
    engine::Vec3 Shadow{0};
};

// What becomes of an input from 0 to 1.
float GetColorCorretionResult(float x, float hilight, float midTone, float shadow);

// The same for all 256 inputs, as a row of pixels for shaders.
std::shared_ptr<engine::Texture> MakeToneTexture();
void WriteToneTexture(engine::Texture& texture, const ToneValues& values);

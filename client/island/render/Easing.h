#pragma once

namespace CameraEffects {

// How a change runs from its start (0) to its end (1). Each family has a version that starts slowly, one that ends
// slowly and one that does both, in this order.
enum class Ease {
    Linear,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuartIn,
    QuartOut,
    QuartInOut,
    QuintIn,
    QuintOut,
    QuintInOut,
    SineIn,
    SineOut,
    SineInOut,
    ExpoIn,
    ExpoOut,
    ExpoInOut,
    CircIn,
    CircOut,
    CircInOut,
};

float Eased(Ease ease, float ratio);
}

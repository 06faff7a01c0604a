/*
 * Computes the progress of an eased change, deriving each slow-ending and two-sided curve from the
 * slow-starting one.
 */
#include "render/Easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace CameraEffects {
namespace {
// The version that starts slowly; the others follow from it.
float In(int family, float ratio) {
    switch (family) {
        case 4:
            return 1 - std::cos(ratio * std::numbers::pi_v<float> / 2);
        case 5:
            return ratio <= 0 ? 0 : std::exp2(10 * (ratio - 1));
        case 6:
            return 1 - std::sqrt(std::max(0.0f, 1 - ratio * ratio));
        default:
            // Families 0 to 3 are the powers 2 to 5.
            return std::pow(ratio, static_cast<float>(family + 2));
    }
}
}

float Eased(Ease ease, float ratio) {
    ratio = std::clamp(ratio, 0.0f, 1.0f);
    if (ease == Ease::Linear)
        return ratio;
    // QuadOut is 2, so kind is 1 and family 0; a ratio of 0.5 gives 1 - 0.25 = 0.75.
    const int kind = static_cast<int>(ease) - 1;
    const int family = kind / 3;
    if (kind % 3 == 0)
        return In(family, ratio);
    if (kind % 3 == 1)
        return 1 - In(family, 1 - ratio);
    return ratio < 0.5f ? In(family, 2 * ratio) / 2 : 1 - In(family, 2 - 2 * ratio) / 2;
}
}

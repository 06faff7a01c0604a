/*
 * Blends linearly between the two keys around a time and holds the end colours outside them; Keys
 * must be sorted by time.
 */
#include "engine/math/Gradient.h"

#include "engine/math/VectorTypes.h"

namespace engine {

REFLECT(GradientKey, Time, Color)
REFLECT(Gradient, Keys)

Color Gradient::At(float time) const {
    if (Keys.empty())
        return {};
    const auto after = std::find_if(Keys.begin(), Keys.end(), [&](const GradientKey& key) { return key.Time > time; });
    if (after == Keys.begin())
        return Keys.front().Color;
    if (after == Keys.end())
        return Keys.back().Color;
    const Color &a = after[-1].Color, &b = after->Color;
    // With keys at 0.2 and 0.6, time 0.3 gives a share of 0.25.
    const float share = (time - after[-1].Time) / (after->Time - after[-1].Time);
    return {a.R + (b.R - a.R) * share, a.G + (b.G - a.G) * share, a.B + (b.B - a.B) * share, a.A + (b.A - a.A) * share};
}
}

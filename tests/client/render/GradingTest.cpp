/*
 * Checks the tone correction and the night factor on plain numbers, without an app.
 */
#include "render/grading/CustomColorCorrectionEffect.h"

#include "tests/support/TestApp.h"

namespace {

using Set = CustomColorCorrectionEffect::CorrectionSet;

TEST(Grading, MovesTonesAndKnowsTheNight) {
    for (const float tone : {0.0f, 0.3f, 0.8f, 1.0f}) {
        // Three zero shifts leave a tone as it is, and negative ones must not brighten it.
        EXPECT_FLOAT_EQ(GetColorCorretionResult(tone, 0, 0, 0), tone);
        EXPECT_LE(GetColorCorretionResult(tone, -0.5f, -0.5f, -0.5f), tone);
    }
    EXPECT_NEAR(GetColorCorretionResult(0.5f, 0.1f, 0.1f, 0.1f), 0.5f + 0.0326f + 0.0134f + 0.0107f, 0.002f);

    Set fallback{.NightEffectCurve = engine::Curve::Linear(0, 0.9f, 0.5f, 0.1f)}, cold;
    // The set has no curve of its own, so it takes the one from the fallback.
    cold.Override(fallback);
    EXPECT_FLOAT_EQ(cold.NightFactor(0.5f), 0.5f);
    EXPECT_FLOAT_EQ(cold.NightFactor(2), 1);
    // A flat curve has no range between day and night, and the factor is 0.
    Set polar{.NightEffectCurve = engine::Curve::Linear(0, 0.4f, 0.5f, 0.4f)};
    EXPECT_FLOAT_EQ(polar.NightFactor(0.4f), 0) << "where the sun never sets";
}
}

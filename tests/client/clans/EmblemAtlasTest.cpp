/*
 * Checks that the emblem atlas paints an emblem itself when the gateway has none for a clan.
 * EmblemAtlas owns the IEmblemMaker it is given; here that is a maker of one plain colour,
 * recognizable afterwards in the bytes of the atlas texture.
 */
#include "clans/EmblemAtlas.h"

#include "core/Session.h"
#include "engine/render/Texture.h"
#include "tests/support/TestApp.h"

namespace {
class PlainEmblems : public IEmblemMaker {
    void Make(const std::string&, std::function<void(const UIUtility::PixelBuffer&)> onResult) override {
        // Answers at once and fills the full square of EmblemSize, so the first byte in the atlas
        // tells whose picture it is.
        onResult(UIUtility::PixelBuffer(EmblemAtlas::EmblemSize * EmblemAtlas::EmblemSize, {9, 8, 7, 255}));
    }
};
}

TEST(EmblemAtlas, HasOnePaintedForTribesWithout) {
    TestApp app;
    Session::GatewayUrl = "http://gateway";
    app.Http.Answer("/clans/owl/emblem.png", "");
    EmblemAtlas atlas(std::make_unique<PlainEmblems>());
    // Starts as NoEmblem, so that {0, 0} can only come from the callback.
    Point2 cell = EmblemAtlas::NoEmblem;
    atlas.Get(
        "owl", [&cell](const Point2& answer) { cell = answer; }, false);
    app.Frames(3);
    ASSERT_EQ(cell, Point2(0, 0));
    EXPECT_EQ(atlas.Texture()->Bytes()[0], 9);
}

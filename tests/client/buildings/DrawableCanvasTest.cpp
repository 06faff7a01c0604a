#include "buildings/drawing/DrawableCanvas.h"

#include "tests/support/TestApp.h"

namespace {

TEST(DrawingCanvas, FillsStrokesAndTakesThemBackPixelByPixel) {
    TestApp app;
    auto& canvas = app.Objects().Create("Canvas").AddComponent<DrawableCanvas>();
    const auto picture = std::make_shared<engine::Texture>(16, 16);
    picture->Fill({0, 0, 0, 0});
    canvas.SetCanvas(picture);
    canvas.DrawTo({3, 3});
    EXPECT_FALSE(canvas.IsDrawing) << "it has that colour already";
    canvas.EndStroke();

    canvas.Ink = {255, 0, 0, 255};
    canvas.DrawTo({0, 0});
    canvas.DrawTo({5, 2});
    EXPECT_TRUE(canvas.IsDrawing);
    int drawn = 0;
    for (int x = 0; x <= 5; ++x)
        for (int y = 0; y <= 2; ++y)
            drawn += picture->At(x, y) == canvas.Ink;
    EXPECT_GE(drawn, 6) << "without a gap";
    for (int i = 0; i < drawn; ++i)
        canvas.Undo();
    EXPECT_EQ(picture->At(5, 2), engine::Pixel({0, 0, 0, 0}));
    EXPECT_EQ(picture->At(0, 0), engine::Pixel({0, 0, 0, 0}));
    canvas.Undo();
}
}

/*
 * Tests the drawing tools at three levels: strokes and undo on a bare DrawableCanvas, pictures
 * handed to the drawing board and given back through its Ok button, and an ApngTexture on a
 * widget. The canvas paints straight into the texture it is given, so the first test reads its
 * results from that texture.
 */
#include "buildings/drawing/DrawableCanvas.h"

#include "buildings/ApngTexture.h"
#include "buildings/drawing/DrawPixelGroup.h"
#include "engine/ui/TextureWidget.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"

namespace {

TEST(DrawingCanvas, FillsStrokesAndTakesThemBackPixelByPixel) {
    TestApp app;
    auto& canvas = app.Objects().Create("Canvas").AddComponent<DrawableCanvas>();
    const auto picture = std::make_shared<engine::Texture>(16, 16);
    picture->Fill({0, 0, 0, 0});
    canvas.SetCanvas(picture);
    canvas.DrawTo({3, 3});
    EXPECT_FALSE(canvas.IsDrawing) << "it has that colour already";
    // Ends the stroke that painted nothing, so that the next DrawTo starts afresh instead of
    // drawing a line from {3, 3}.
    canvas.EndStroke();

    canvas.Ink = {255, 0, 0, 255};
    canvas.DrawTo({0, 0});
    canvas.DrawTo({5, 2});
    EXPECT_TRUE(canvas.IsDrawing);
    int drawn = 0;
    for (int x = 0; x <= 5; ++x)
        for (int y = 0; y <= 2; ++y)
            drawn += picture->At(x, y) == canvas.Ink;
    // A line from {0, 0} to {5, 2} crosses six columns, so fewer than six painted pixels would
    // mean a gap. The count is not exact, as the line may be thicker at its steps.
    EXPECT_GE(drawn, 6) << "without a gap";
    // Undo takes back one pixel at a time, so it takes as many calls as there are painted pixels
    // to clear the stroke.
    for (int i = 0; i < drawn; ++i)
        canvas.Undo();
    EXPECT_EQ(picture->At(5, 2), engine::Pixel({0, 0, 0, 0}));
    EXPECT_EQ(picture->At(0, 0), engine::Pixel({0, 0, 0, 0}));
    // One undo more than there are pixels: with nothing left it must simply do nothing.
    canvas.Undo();
}

TEST(DrawingBoard, TakesPicturesOverWithoutTheEdgesThatTheyShare) {
    ScreenTest ui{{{"DrawPixelGroup", ""}}};
    ui.Step();
    auto& editor = *UIManager::FindScript<DrawPixelGroup>();
    DrawPixelGroup::Frames frames;
    editor.Open({.Size = {4, 4}, .MaxFrame = 0}, [&](const DrawPixelGroup::Frames& result) { frames = result; });
    const auto spot = [](int x, int y) {
        const auto picture = std::make_shared<engine::Texture>(8, 8);
        picture->Fill({0, 0, 0, 0});
        picture->Set(x, y, {255, 0, 0, 255});
        return picture;
    };
    // Together the two spots span 2 to 5 both ways, so the margin of two that both pictures leave
    // empty is cut and 8 by 8 fits into 4 by 4. The cut is the same for both: {2, 2} moves to {0,
    // 0} and {5, 5} to {3, 3}. Cut one by one, both would lose their place to each other.
    editor.SetTextures({spot(2, 2), spot(5, 5)}, true);
    ui.Tap("DrawPixelGroup/Areas/Tools/Ok");
    ASSERT_EQ(frames.size(), 2u);
    EXPECT_EQ(frames[0]->At(0, 0).A, 255);
    EXPECT_EQ(frames[1]->At(3, 3).A, 255);
}

TEST(MovingPictures, PlayOnWidgets) {
    UiTest ui;
    auto& widget = ui.Add<engine::ui::TextureWidget>("Picture");
    widget.Object().AddComponent<ApngTexture>().Set(std::make_shared<engine::Texture>(8, 8));
    EXPECT_TRUE(widget.Material());
}
}

// Draws a layout into a PNG file, without a screen:
//
//   build/debug/tools/show-layout HarborNotesGroup picture.png [1280x720] [left,bottom,right,top]
//
// The last are what a notch or rounded corners take away, in pixels.

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <string>

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/documents/Document.h"
#include "engine/render/Device.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"

using namespace engine;

int main(int count, char** words) {
    if (count < 3) {
        std::fprintf(stderr, "usage: show-layout <layout> <picture.png> [<width>x<height>] [left,bottom,right,top]\n");
        return 2;
    }
    Window::Options options;
    // A size needs both numbers. Without one, the defaults of the options stay.
    if (count > 3 && std::sscanf(words[3], "%dx%d", &options.Width, &options.Height) != 2)
        return 2;
    float left = 0, bottom = 0, right = 0, top = 0;
    if (count > 4 && std::sscanf(words[4], "%f,%f,%f,%f", &left, &bottom, &right, &top) != 4)
        return 2;

    // The last 0 keeps a driver that the caller has chosen. Both calls must come before the window
    // is made, which is when the driver is picked.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    unsetenv("DISPLAY");
    Window window(options);
    App app;
    constexpr int Layer = 5;
    ui::UiRoot& root = ui::UiRoot::Create(Layer);
    // An upright picture gets an upright area to lay out in, so 1080x1920 is laid out as 720 by
    // 1280.
    if (options.Height > options.Width)
        root.SetManualSize(720, 1280);
    SceneObject& safe = app.Objects().Create("Safe area", &root.Object());
    const float units = root.PixelSizeAdjustment();
    // Insets come in pixels and anchors want units: with 1.5 units a pixel, 45 pixels become 67,
    // as the fraction is dropped. Right and top are negated below because they go inwards from the
    // far edges.
    const auto whole = [&](float pixels) { return static_cast<int>(pixels * units); };
    safe.AddComponent<ui::Widget>().SetAnchor(&root.Object(), whole(left), whole(bottom), -whole(right), -whole(top));

    const auto document = Document::Load(std::string("layouts/") + words[1]);
    if (!document)
        return 1;
    // The layout hangs below the safe area, so its anchors can follow the insets.
    document->Build(&safe).SetLayerOfAll(Layer);
    // One second passes before the picture is read, which gives layout and opening animations time
    // to settle.
    for (int frame = 0; frame < 60; ++frame)
        app.RunFrame(1.0 / 60);

    Texture picture(window.Width(), window.Height());
    Device::Current().Read(nullptr, picture);
    std::ofstream(words[2], std::ios::binary) << WritePng(picture);
}

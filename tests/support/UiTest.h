#pragma once

#include <string>
#include <string_view>

#include "engine/render/NullDevice.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"
#include "engine/ui/text/FontSource.h"
#include "tests/support/TestApp.h"

// The interface without a screen: a root, its camera, and letters of exact sizes: Latin ones are half as wide as high,
// all others square.
//
//   UiTest ui;
//   ui.Load("HarborNotesGroup");
//   ui.Tap("List/Row_0");
//   EXPECT_EQ(ui.PrintedText("Title"), "항구 소식");
class UiTest : private engine::ui::FontSource {
public:
    explicit UiTest(int width = 1280, int height = 720);
    ~UiTest() override;

    engine::SceneObject& Load(std::string_view layout);     // the screen of that name, under the root
    engine::SceneObject& Build(std::string_view document);  // a document's text, likewise
    template <class T>
    T& Add(std::string_view name, engine::SceneObject* parent = nullptr) {
        engine::SceneObject& object = App.Objects().Create(std::string(name), parent ? parent : &Root());
        object.SetLayer(Root().Layer());
        return object.AddComponent<T>();
    }

    void Step(double seconds = TestApp::FrameTime) { App.Run(seconds); }
    void Resize(int width, int height);

    // Objects are given by their path below the root, or by their name alone.
    engine::SceneObject& Find(std::string_view path);
    template <class T>
    T& Get(std::string_view path) {
        return *Find(path).Get<T>();
    }
    engine::Vec2 PixelOf(std::string_view path);  // the middle of it
    void Tap(std::string_view path) { App.Tap(PixelOf(path)); }
    void Drag(engine::Vec2 from, engine::Vec2 to, double seconds);  // pixels
    std::string PrintedText(std::string_view path);                 // without markup

    engine::SceneObject& Root() { return *_root; }
    std::size_t DrawCalls();  // of all panels

    engine::NullDevice Device;
    TestApp App;

private:
    std::shared_ptr<engine::ui::FontFace> Open(std::string_view name, int weight) override;
    std::vector<std::string> Names() override { return {"Boxes"}; }

    engine::SceneObject* _root;
};

#include "tests/support/UiTest.h"

#include <cmath>
#include <stdexcept>

#include "engine/documents/Document.h"
#include "engine/render/Camera.h"
#include "engine/ui/ActiveList.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/FontFace.h"

using namespace engine;
using namespace engine::ui;

namespace {
constexpr int UiLayer = 5;

// Like real fonts, it lacks emoji.
class LetterFace : public BoxFace {
    bool Has(char32_t character) const override { return character < 0x10000; }
};

// Fonts outlive tests: this one forgets the letters of the test before.
void ReopenFont() {
    const auto font = Font::Find("main");
    const std::vector<std::string> names = font->Names();
    font->SetNames({});
    font->SetNames(names);
}
}

UiTest::UiTest(int width, int height) : Device(width, height) {
    FontSource::Use(this);
    ReopenFont();
    _root = &UiRoot::Create(UiLayer).Object();
    Step();
}

UiTest::~UiTest() {
    FontSource::Use(nullptr);
}

std::shared_ptr<FontFace> UiTest::Open(std::string_view, int) {
    return std::make_shared<LetterFace>();
}

SceneObject& UiTest::Load(std::string_view layout) {
    SceneObject* built = BuildScreen(layout, _root);
    if (!built)
        throw std::runtime_error("there is no screen called " + std::string(layout));
    built->SetLayerOfAll(UiLayer);
    Step();
    return *built;
}

SceneObject& UiTest::Build(std::string_view text) {
    SceneObject& built = Document("test", std::string(text)).Build(_root);
    built.SetLayerOfAll(UiLayer);
    Step();
    return built;
}

void UiTest::Resize(int width, int height) {
    Device.Resize(width, height);
    Step();
}

SceneObject& UiTest::Find(std::string_view path) {
    SceneObject* found = _root->FindPath(path);
    if (!found)
        found = _root->FindBelow(path);
    if (!found)
        throw std::runtime_error("nothing is called " + std::string(path));
    return *found;
}

Vec2 UiTest::PixelOf(std::string_view path) {
    SceneObject& object = Find(path);
    const auto* widget = object.Get<Widget>();
    const Vec3 middle = widget ? Vec3(widget->LocalRect().Center(), 0) : Vec3(0);
    const auto* eye = App.Objects().Find<Camera>();
    return Vec2(eye->WorldToScreen(object.Place().ToWorld(middle)));
}

void UiTest::Drag(Vec2 from, Vec2 to, double seconds) {
    const int steps = std::max(1, static_cast<int>(std::lround(seconds / TestApp::FrameTime)));
    App.Touch(from);
    for (int i = 1; i <= steps; ++i)
        App.MoveTouch(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    App.ReleaseTouch();
}

std::string UiTest::PrintedText(std::string_view path) {
    return StripMarkup(Find(path).Get<Label>()->ProcessedText());
}

std::size_t UiTest::DrawCalls() {
    std::size_t count = 0;
    for (const Panel* panel : ActiveList<Panel>::All())
        count += panel->DrawCalls().size();
    return count;
}

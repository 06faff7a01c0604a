#include "tests/client/support/ScreenTest.h"

#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/input/FrameInput.h"
#include "ui/TemplateLinker.h"
#include "ui/UIManager.h"

using namespace engine;

ScreenTest::ScreenTest(std::map<std::string, std::string> layouts, int width, int height) : UiTest(width, height) {
    KSingletonHelper::IsSceneClosing = false;  // as a test before may have left it
    std::vector<std::string> names;
    for (const auto& [name, text] : layouts)
        names.push_back(name);
    Document::SetSource([layouts](const std::string& path) -> std::optional<std::string> {
        for (const auto& [name, text] : layouts)
            if (!text.empty() && path == "layouts/" + name + ".json")
                return text;
        const auto asset = Assets::Load<std::string>(path);
        return asset ? std::optional(*asset) : std::nullopt;
    });
    Root().AddComponent<TemplateLinker>().SetTemplates(std::move(names));
    App.Objects().Create("UIManager").AddComponent<UIManager>();
    Step(0.1);
}

ScreenTest::~ScreenTest() {
    Document::SetSource(nullptr);
}

void ScreenTest::PressBack() {
    App.Hold(Key::Escape, TestApp::FrameTime);
}

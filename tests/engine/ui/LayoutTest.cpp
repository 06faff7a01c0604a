/*
 * Builds screens from layout texts and checks that names in them lead to the right objects, and
 * that mistakes are reported by name. A layout's references and signals are followed through a
 * clone, which must work on its own parts. For the mistakes, a document source made by the test
 * hands out one faulty layout after another.
 */
#include "engine/documents/Clone.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiTypes.h"
#include "tests/support/UiTest.h"

using namespace engine;
using namespace engine::ui;

// A screen as the game has them, with things that its layout names.
class NotesGroup : public Component {
public:
    void Close() { ++Closed; }
    int Closed = 0;
    Ref<Label> _title;
    REFLECTED_COMPONENT(NotesGroup)
};
// A layout can fill the fields listed here, as with "@title", and tie signals to the calls, as
// with "@self.Close".
REFLECT_COMPONENT(NotesGroup, Component, FIELDS(_title), CALLS(Close))

TEST(Layouts, TieSignalsToOperationsAlsoInCopies) {
    UiTest ui;
    SceneObject& original = ui.Build(R"({ "name": "Notes",
        "components": { "Widget": {}, "NotesGroup": { "_title": "@title" },
                        "TweenAlpha": { "Duration": 0.1, "on": { "Finished": "@self.Close" } } },
        "children": [ { "name": "Title", "id": "title", "components": { "Label": { "Text": "항구 소식" } } } ] })");
    // Copied before the first step, while the tween is still to run. Each of the two tweens must
    // then close its own group once; a signal still tied to the original would give 2 and 0.
    SceneObject& copy = Clone(original, &ui.Root());
    copy.Get<NotesGroup>()->_title->SetText("다른 소식");
    ui.Step(0.5);
    EXPECT_EQ(original.Get<NotesGroup>()->Closed, 1);
    EXPECT_EQ(copy.Get<NotesGroup>()->Closed, 1);
    // The copy's reference has to lead to the copied label, or the new text would have landed
    // here.
    EXPECT_EQ(ui.PrintedText("Notes/Title"), "항구 소식");
    EXPECT_EQ(ui.App.Log.Errors(), 0);
}

TEST(Layouts, ThatAreMissingAreAnError) {
    UiTest ui;
    EXPECT_EQ(BuildScreen("NotesGroup", &ui.Root()), nullptr);
    EXPECT_EQ(ui.App.Log.Errors(), 1);
}

TEST(Layouts, TellWhatIsWrongInThem) {
    UiTest ui;
    // Each pair is the inside of "components" and a word that the reported fault has to contain.
    const std::pair<const char*, const char*> wrong[] = {
        {R"("Sprite": { "Atlas": "atlas:ui", "SpriteName": "no_such_sprite" })", "no_such_sprite"},
        {R"("Widget": { "Breadth": 3 })", "Breadth"},
        {R"("Widget": { "Color": "#12" })", "colour"},
        {R"("Widget": { "Anchor": { "to": "@nobody", "left": 0 } })", "@nobody"},
        {R"("Widget": { "Anchor": { "to": "@parent", "lefft": 0 } })", "lefft"},
        {R"("Widgett": {})", "Widgett"}};
    for (const auto& [components, fault] : wrong) {
        // Other paths get an empty atlas, so the sprite's atlas can be read and the fault lies in
        // the sprite's name alone.
        Document::SetSource([&](const std::string& path) -> std::optional<std::string> {
            if (path == "layouts/Wrong.json")
                return std::string(R"({ "name": "Wrong", "components": { )") + components + " } }";
            return R"({ "Sprites": {} })";
        });
        EXPECT_THAT(FaultsOfLayout("layouts/Wrong"), testing::Contains(testing::HasSubstr(fault)));
    }
    // The source refers to variables of the loop that are gone by now, so it must not stay in
    // place.
    Document::SetSource(nullptr);
}

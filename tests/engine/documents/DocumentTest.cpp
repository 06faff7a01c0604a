/*
 * Builds object trees from JSON documents and checks that fields, references, nested documents,
 * clones, calls by name and scene changes work on them. The fixture serves documents from a map in
 * memory, so a test writes text into the map, builds it and inspects the objects and the log.
 * Three small components, reflected with their fields and calls, give the documents something to
 * fill in. Faulty documents are expected to log each problem and still give whatever can be built.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "engine/documents/Clone.h"
#include "engine/documents/Document.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "tests/support/TestApp.h"

namespace engine {

class Light : public Component {
public:
    float Glow = 1;
    REFLECTED_COMPONENT(Light)
};
REFLECT_COMPONENT(Light, Component, FIELDS(Glow), CALLS())

class Campfire : public Component {
public:
    // Records the heat as it is at creation, which shows whether the document's fields were filled
    // in before this ran.
    void OnCreate() override { HeatAtStart = _heat; }
    void Stoke(int wood, std::string who) {
        _heat += wood;
        LastHand = who;
    }
    void Quench() { _heat = 0; }

    int HeatAtStart = 0;
    std::string LastHand;
    Ref<Light> Shine;
    std::vector<Ref<SceneObject>> Seats;
    int Heat() const { return _heat; }
    REFLECTED_COMPONENT(Campfire)

private:
    int _heat = 0;
};
// The private _heat is listed too, so documents can set it and clones carry it over. HeatAtStart
// and LastHand are not listed and cannot be set from a document.
REFLECT_COMPONENT(Campfire, Component, FIELDS(Shine, Seats, _heat), CALLS(Stoke, Quench))

class Lantern : public Component {
public:
    Ref<Light> Flame;
    REFLECTED_COMPONENT(Lantern)
};
// Required makes an empty Flame worth a log line once the whole scene is built.
REFLECT_COMPONENT(Lantern, Component, FIELDS((Flame, Required)), CALLS())
}

namespace {

using namespace engine;

class Documents : public testing::Test {
protected:
    void SetUp() override {
        // A path that is not in the map gives nullopt, which stands for a missing file. The
        // function captures the fixture, so TearDown has to take it out again before the fixture
        // is gone.
        Document::SetSource([this](const std::string& path) -> std::optional<std::string> {
            const auto found = files.find(path);
            return found == files.end() ? std::nullopt : std::optional(found->second);
        });
    }
    void TearDown() override { Document::SetSource(nullptr); }

    SceneObject& Build(const std::string& text) {
        files["scene.json"] = text;
        // Loaded documents are remembered, so a test that builds twice would otherwise get its
        // first text again.
        Document::ForgetAll();
        return Document::Load("scene")->Build();
    }

    std::map<std::string, std::string> files;
    TestApp app;
};

// "@light" is the id of the Lamp object, and the path after it leads to a child. Shine wants a
// component, so it gets the Light on that object, while Seats takes the objects themselves.
const char* const camp = R"({"name": "Camp", "at": [1, 2, 3], "layer": 4,
    "components": {"Campfire": {"_heat": 3, "Shine": "@light", "Seats": ["@self", "@light/Wick"]}},
    "children": [{"name": "Lamp", "id": "light", "components": {"Light": {"Glow": 0.5}}, "children": [{"name": "Wick"}]}]})";

TEST_F(Documents, BecomeObjectsWhoseFieldsAreFilledInBeforeTheyRun) {
    SceneObject& built = Build(camp);
    auto& fire = *built.Get<Campfire>();
    EXPECT_EQ(built.Place().Position(), Vec3(1, 2, 3));
    EXPECT_EQ(fire.HeatAtStart, 3);
    EXPECT_EQ(fire.Shine->Glow, 0.5f);
    EXPECT_EQ(fire.Seats[1]->Name, "Wick");
    EXPECT_EQ(app.Log.Errors(), 0);
}

TEST_F(Documents, TakeInOthersAndChangeSingleFields) {
    files["camp.json"] = camp;
    // A key of "set" is a path to an object, a colon, then component and field. Here it replaces
    // the Glow of 0.5 from the camp document in this one use, and "name" renames its root.
    SceneObject& built = Build(R"({"children": [{"use": "camp", "name": "Second", "set": {"Lamp:Light.Glow": 9}}]})");
    EXPECT_EQ(built.FindPath("Second")->Get<Campfire>()->Shine->Glow, 9);
    EXPECT_EQ(app.Log.Errors(), 0);
}

TEST_F(Documents, SayWhatIsWrongAndBuildTheRest) {
    SceneObject& built = Build(R"({"name": "Camp", "colour": 1, "components": {"Tent": {}, "Campfire": {"Smoke": 1,
        "_heat": "hot", "Shine": "@nobody", "Seats": ["@self"]}}, "children": [{"use": "lost"}]})");
    // The wrong parts are left out one by one: Seats is still filled although three other entries
    // of the same component fail.
    EXPECT_EQ(built.Get<Campfire>()->Seats.size(), 1u);
    for (const char* text :
         {"scene.json: Camp: unknown key \"colour\"", "scene.json: Camp: unknown component \"Tent\"",
          "scene.json: Camp.Campfire.Smoke: no such field", "scene.json: Camp.Campfire._heat: expected a whole number",
          "scene.json: Camp.Campfire.Shine: nothing is called \"@nobody\"", "lost.json is missing"})
        EXPECT_TRUE(app.Log.Has(text)) << text;
    files["torn.json"] = "{\"name\": \n}";
    EXPECT_EQ(Document::Load("torn"), nullptr);
    EXPECT_TRUE(app.Log.Has("torn.json: line 2, column 1"));
}

TEST_F(Documents, TellOfRequiredReferencesThatNobodyFilledIn) {
    files["lantern.json"] = R"({"name": "Lantern", "components": {"Lantern": {}}})";
    // With nothing before the colon the path means the root of the used document. Flame is filled
    // in from outside, so it may only be judged after the outer document is done.
    Build(R"({"children": [{"name": "Lamp", "id": "lamp", "components": {"Light": {}}},
                           {"use": "lantern", "set": {":Lantern.Flame": "@lamp"}}]})");
    EXPECT_EQ(app.Log.Errors(), 0);
    Build(R"({"name": "Camp", "children": [{"use": "lantern"}]})");
    EXPECT_TRUE(app.Log.Has("scene.json: Lantern.Lantern.Flame is empty"));
}

TEST_F(Documents, ClonesCopyCurrentValuesAndPointToThemselves) {
    SceneObject& built = Build(camp);
    auto& lamp = app.Objects().Create("outside").AddComponent<Light>();
    // This raises the heat from 3 to 5 before cloning, so a copy made from the document instead of
    // the living object would show 3.
    Send(built, "Stoke", {2, "Mia"});
    auto& copy = *Clone(built).Get<Campfire>();
    EXPECT_EQ(copy.Heat(), 5);
    // References within the tree are turned to the matching parts of the copy. One that leads
    // outside, like the lamp set below, keeps its target.
    EXPECT_EQ(copy.Seats[0], &copy.Object());
    EXPECT_EQ(&copy.Shine->Object(), copy.Object().FindPath("Lamp"));
    copy.Shine = &lamp;
    EXPECT_EQ(Clone(copy.Object()).Get<Campfire>()->Shine, &lamp);
}

TEST_F(Documents, CallsByNameReachEveryListedOperation) {
    SceneObject& built = Build(camp);
    auto& fire = *built.Get<Campfire>();
    // Arguments are converted to the types of the parameters: the text "4" becomes a whole number,
    // making 3 + 4 = 7, and 7.5 becomes text.
    Send(built, "Stoke", {"4", 7.5});
    EXPECT_EQ(fire.Heat(), 7);
    EXPECT_EQ(fire.LastHand, "7.5");
    SendLater(fire, "Quench", 0.5f);
    // The delay is half a second, so the call is still waiting after 0.4 and has been made after
    // 0.6.
    app.Run(0.4);
    EXPECT_EQ(fire.Heat(), 7);
    app.Run(0.2);
    EXPECT_EQ(fire.Heat(), 0);
    Send(built, "Dance");
    EXPECT_TRUE(app.Log.Has("Nothing on Camp answers to Dance"));
}

TEST_F(Documents, ScenesReplaceEachOtherButForWhatIsKept) {
    files["scenes/Title.json"] = R"([{"name": "Curtain"}, {"name": "Manager"}])";
    files["scenes/Main.json"] = camp;
    LoadScene("Title");
    // The change does not happen within the call but by the next frame, so nothing of the new
    // scene exists yet.
    EXPECT_EQ(app.Objects().Find("Curtain"), nullptr);
    app.Frame();
    app.Objects().KeepAcrossScenes(*app.Objects().Find("Manager"));
    const auto load = LoadSceneAsync("Main");
    app.Frames(3);
    // An asynchronous load stops at 0.9 and leaves the old scene in place until it is activated,
    // however many frames pass.
    EXPECT_EQ(load->Progress, 0.9f);
    EXPECT_NE(app.Objects().Find("Curtain"), nullptr);
    load->Activate();
    app.Frame();
    EXPECT_EQ(app.Objects().Find("Curtain"), nullptr);
    EXPECT_NE(app.Objects().Find("Manager"), nullptr);
    EXPECT_NE(app.Objects().Find("Camp"), nullptr);
    LoadScene("Lost");
    app.Frames(2);
    EXPECT_NE(app.Objects().Find("Camp"), nullptr) << "a missing scene leaves the old one";
}
}

/*
 * Runs the animation event controller on a puppet whose motion the tests set by hand, and checks
 * which commands come at which time. The events are read from a document in a temporary folder. As
 * the puppet moves its time forward each frame, the controller compares motion and time and calls
 * Note by name, which leaves a trace in Calls. One test looks at the scale of time instead, which
 * is shared by the whole engine.
 */
#include "render/animation/AnimationEventController.h"

#include "engine/app/Time.h"
#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/files/WholeFile.h"
#include "engine/objects/ReflectComponent.h"
#include "render/animation/AnimationEventInfo.h"
#include "tests/support/TestApp.h"

// Plays whatever the test says, and notes down what its motions call.
class PuppetOfTests : public engine::Component, public IAnimationEventPlayable {
public:
    // Assigning a new value starts another motion, as it also puts AnimTime back to its default.
    AnimationClipInfo Info;
    std::vector<std::string> Calls;

    void Note(const std::string& text) { Calls.push_back(text); }

    AnimationClipInfo GetCurrentAnimationClipInfo() override { return Info; }
    engine::SceneObject& GetGameObject() override { return Object(); }
    engine::Vec3 GetCurrentPosition() const override { return {}; }
    // The time is not wrapped at the end of a loop; a test that wants a second round sets it back
    // itself.
    void OnFrame() override { Info.AnimTime += engine::Time::Delta; }

    REFLECTED_COMPONENT(PuppetOfTests)
};
// Note has to be listed under CALLS, because the events know it only by its name in "Path".
REFLECT_COMPONENT(PuppetOfTests, engine::Component, FIELDS(), CALLS(Note))

namespace {

using testing::ElementsAre;

class AnimationEvents : public testing::Test {
protected:
    AnimationEvents() {
        // The file is written before the folder is used and the puppet is built, since the
        // controller refers to it by name. Frame 6 stands before frame 0 on purpose of the check:
        // what counts is the frame, not the place in the list.
        engine::ReplaceFile(folder.Path / "events.json", R"({"AnimationEventPairs": [
            {"Name": "Swing", "Infos": [
                {"Frame": 6, "Command": "CustomCmd", "Path": "Note", "CustomCmdParams": "hit"},
                {"Frame": 0, "Command": "CustomCmd", "Path": "Note", "CustomCmdParams": "begin", "IsOnce": true},
                {"Frame": 28, "Command": "CustomCmd", "Path": "Note", "CustomCmdParams": "lower", "IsFinally": true}]},
            {"Name": "Slow", "Infos": [{"Frame": 0, "Command": "SceneTimeScale", "Ratio": 0.5}]}]})");
        engine::Assets::UseFolder(folder.Path);
        puppet = engine::Document("puppet", R"({"name": "puppet", "components": {
            "PuppetOfTests": {}, "AnimationEventController": {"AnimationEventResource": "events"}}})")
                     .Build()
                     .Get<PuppetOfTests>();
    }
    // Assets turn away from the temporary folder while that folder, a member, still exists.
    ~AnimationEvents() override { engine::Assets::UseOwnFolders(); }

    TemporaryFolder folder;
    TestApp app;
    PuppetOfTests* puppet;
};

TEST_F(AnimationEvents, HappenAtTheirFramesAndAtTheEndOfTheMotion) {
    puppet->Info = {.Name = "Swing", .Length = 1, .IsLoop = true};
    // After 0.1 seconds only frame 0 has passed; frame 6 is reached by 0.3.
    app.Run(0.1);
    EXPECT_THAT(puppet->Calls, ElementsAre("begin"));
    app.Run(0.2);
    EXPECT_THAT(puppet->Calls, ElementsAre("begin", "hit"));

    // The motion ends early: what has to happen in any case happens now.
    puppet->Info = {.Name = "Stand", .Length = 1};
    app.Run(0.1);
    EXPECT_THAT(puppet->Calls, ElementsAre("begin", "hit", "lower"));

    // A motion that goes on in a loop does not begin anew.
    puppet->Calls.clear();
    puppet->Info = {.Name = "Swing", .Length = 1, .IsLoop = true};
    app.Run(0.99);
    // Setting the time back under the same name is the loop's second round: "hit" comes again,
    // while "begin" is marked IsOnce and does not.
    puppet->Info.AnimTime = 0;
    app.Run(0.3);
    EXPECT_THAT(puppet->Calls, ElementsAre("begin", "hit", "lower", "hit"));
    EXPECT_EQ(app.Log.Errors(), 0) << app.Log.Texts();
}

TEST_F(AnimationEvents, CanBeReplacedForOneMotion) {
    const AnimationEventInfo other{
        .Frame = 3, .Command = AnimEventCmd::CustomCmd, .Path = "Note", .CustomCmdParams = "other"};
    auto& events = *puppet->Object().Get<AnimationEventController>();
    app.Frame();
    // The given events take the place of all those from the file, so neither "begin" nor "hit" is
    // heard.
    events.ForceApply("Swing", {&other, 1});
    puppet->Info = {.Name = "Swing", .Length = 1};
    app.Run(0.5);
    EXPECT_THAT(puppet->Calls, ElementsAre("other"));
    events.Reload();
    // Passing through another motion makes the next Swing a new one. Calls is emptied after that,
    // so that nothing from the end of the first Swing is counted.
    puppet->Info = {.Name = "Stand", .Length = 1};
    app.Frame();
    puppet->Calls.clear();
    puppet->Info = {.Name = "Swing", .Length = 1};
    app.Run(0.5);
    EXPECT_THAT(puppet->Calls, ElementsAre("begin", "hit"));
}

TEST_F(AnimationEvents, LetTheWorldRunAgainWhenWhoeverSlowedItDownIsGone) {
    puppet->Info = {.Name = "Slow", .Length = 10};
    app.Run(0.2);
    EXPECT_FLOAT_EQ(engine::Time::Scale, 0.5f);
    // No frame runs between this and the check, so switching the object off has to restore the
    // scale by itself.
    puppet->Object().SetActive(false);
    EXPECT_FLOAT_EQ(engine::Time::Scale, 1);
}
}

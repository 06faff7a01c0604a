/*
 * Sends touches, mouse input and typed text through the interface and checks which object hears of
 * them, and in what order. Ear writes each call into a string, so a whole gesture can be compared
 * at once. Input is set for the app or the current frame and takes effect as steps run. The last
 * test follows a text field from being selected to being left.
 */
#include "engine/text/Concat.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchRouter.h"
#include "tests/support/UiTest.h"

using namespace engine;
using namespace engine::ui;

namespace {

// Writes down what it hears.
class Ear : public Component, public TouchHandler {
public:
    void OnPress(bool isDown) override { Heard += isDown ? "press " : "release "; }
    void OnClick() override { Heard += "click "; }
    void OnDoubleClick() override { Heard += "double "; }
    void OnDrag(Vec2 delta) override { Heard += Concat("drag(", delta.x, ",", delta.y, ") "); }
    // Told to the thing under the finger, with the dragged one as argument.
    void OnDragOver(SceneObject* dragged) override { Heard += dragged->Name + " over "; }
    void OnLongPress() override { Heard += "long "; }
    void OnHover(bool isOver) override { Heard += isOver ? "hover " : "leave "; }

    // Empties the record as it hands it over, so each check sees what came since the last one.
    std::string Take() { return std::exchange(Heard, {}); }
    std::string Heard;
};

// Without a place the button lies at the centre, so several of them overlap under Middle.
Ear& AddButton(UiTest& ui, std::string_view name, Vec2 place = Vec2(0), SceneObject* parent = nullptr) {
    auto& widget = ui.Add<Widget>(name, parent);
    widget.SetDimensions(100, 60);
    widget.Place().SetLocalPosition(Vec3(place, 0));
    widget.Object().AddComponent<HitBox>();
    return widget.Object().AddComponent<Ear>();
}
constexpr Vec2 Middle{640, 360};
}

TEST(Touches, ClickDragAndLongPressExcludeEachOther) {
    UiTest ui;
    Ear& button = AddButton(ui, "Button");
    ui.Tap("Button");
    EXPECT_EQ(button.Take(), "press release click ");
    ui.Tap("Button");
    // The second tap is told as a click as well, before the double click.
    EXPECT_EQ(button.Take(), "press release click double ");

    ui.App.Touch(Middle);
    ui.App.MoveTouch(Middle + Vec2(5, 0));
    EXPECT_EQ(button.Take(), "press ") << "fingers tremble";
    ui.App.MoveTouch(Middle + Vec2(25, 0));
    ui.App.MoveTouch(Middle + Vec2(25, 10));
    ui.App.ReleaseTouch();
    // The first drag tells the whole 25 from where the finger came down, so the 5 held back as
    // trembling aren't lost. Having dragged, the release is no click.
    EXPECT_EQ(button.Take(), "drag(25,0) drag(0,10) release ");

    ui.App.Touch(Middle);
    ui.Step(0.6);
    ui.App.ReleaseTouch();
    EXPECT_EQ(button.Take(), "press long release ");
}

TEST(Touches, ReachTheTopmostThingThatCanBeSeen) {
    UiTest ui;
    Ear& below = AddButton(ui, "Below");
    Ear& above = AddButton(ui, "Above");
    // Above was added later and would otherwise be hit first.
    ui.Get<Widget>("Below").SetDepth(3);
    ui.App.Tap(Middle);
    EXPECT_NE(below.Take(), "") << "by depth before hierarchy";

    auto& popup = ui.Add<Panel>("Popup");
    // The widget in the popup keeps its own depth below the 3 of Below, so the panel's depth alone
    // decides.
    popup.Depth = 1;
    Ear& inPopup = AddButton(ui, "InPopup", {0, 0}, &popup.Object());
    ui.App.Tap(Middle);
    EXPECT_NE(inPopup.Take(), "") << "the panel's depth counts first";

    popup.SetAlpha(0);
    ui.App.Tap(Middle);
    EXPECT_EQ(inPopup.Take(), "") << "faded things can't be touched";
    EXPECT_NE(below.Take(), "");
    popup.SetAlpha(1);
    popup.Clip = Clipping::SoftClip;
    // The region is 100 high around 200 and reaches from 150 to 250, while the tap is at 0 from
    // the centre.
    popup.SetBaseClipRegion({0, 200, 100, 100});
    ui.App.Tap(Middle);
    EXPECT_EQ(inPopup.Take(), "") << "nor what is clipped away";
    // Never emptied before, so this covers all four taps.
    EXPECT_EQ(above.Take(), "");
}

TEST(Touches, AreToldToEverybodyAlsoWhenTheyHitNothing) {
    UiTest ui;
    AddButton(ui, "Button");
    std::string heard;
    const auto id = TouchRouter::Pressed.Add([&](SceneObject* object, bool isDown) {
        // The object is null when the touch hits nothing.
        heard += (object ? object->Name : "nothing") + (isDown ? " down " : " up ");
    });
    ui.App.Tap(Middle);
    EXPECT_EQ(TouchRouter::SelectedObject(), &ui.Find("Button"));
    ui.App.Tap({10, 10});
    EXPECT_EQ(TouchRouter::SelectedObject(), nullptr);
    // The listener writes into a local string and must be gone before the test ends.
    TouchRouter::Pressed.Remove(id);
    EXPECT_EQ(heard, "Button down Button up nothing down nothing up ");
    EXPECT_TRUE(TouchRouter::IsOverUi(Middle));
    EXPECT_FALSE(TouchRouter::IsOverUi({10, 10}));
}

TEST(Touches, AreTheSameWithTheMouse) {
    UiTest ui;
    Ear& button = AddButton(ui, "Button");
    FrameInput& input = CurrentInput();
    input.MousePosition = Middle;
    ui.Step();
    EXPECT_EQ(button.Take(), "hover ");
    // A button stays held until it is reset, and each step sees the state as one frame.
    input.MouseHeld.set(0);
    ui.Step();
    input.MouseHeld.reset(0);
    ui.Step();
    EXPECT_EQ(button.Take(), "press release click ");
    input.MousePosition = {10, 10};
    ui.Step();
    EXPECT_EQ(button.Take(), "leave ");

    input.MousePosition = Middle;
    ui.Step();
    input.MouseHeld.set(0);
    ui.Step();
    input.MousePosition = {10, 10};
    ui.Step();
    input.MouseHeld.reset(0);
    ui.Step();
    // The way from the middle to {10, 10} is -630 and -350. The pressed button goes on hearing the
    // mouse outside its edges, and "leave" waits until after the release.
    EXPECT_EQ(button.Take(), "hover press drag(-630,-350) release leave ") << "let go elsewhere";
}

TEST(Touches, DragThingsOntoOthers) {
    UiTest ui;
    Ear& item = AddButton(ui, "Item");
    // 100 wide around 200, so it begins at 150 and doesn't overlap Item, which ends at 50.
    Ear& bag = AddButton(ui, "Bag", {200, 0});
    ui.App.Touch(Middle);
    ui.App.MoveTouch(Middle + Vec2(200, 0));
    EXPECT_EQ(bag.Take(), "Item over ");
    ui.App.ReleaseTouch();
    // The release goes to the thing that was pressed, not to the one it is dropped on.
    EXPECT_EQ(item.Take(), "press drag(200,0) release ");
    EXPECT_EQ(bag.Take(), "");
}

TEST(TextInputs, TakeWhatTheyAllowWhileTheyAreSelected) {
    UiTest ui;
    AddButton(ui, "Field");
    auto& input = ui.Find("Field").AddComponent<TextInput>();
    input.CharacterLimit = 3;
    int submitted = 0;
    input.Submitted.Add([&] { ++submitted; });
    const auto type = [&](std::string_view text) {
        CurrentInput().Typed = text;
        ui.Step();
    };
    type("a");
    EXPECT_EQ(input.Value(), "") << "not selected";
    ui.Tap("Field");
    EXPECT_EQ(TouchRouter::FocusedInput(), &input);
    type("섬의 왕");
    // The limit counts signs, not bytes: the space is the third, and the fourth sign is dropped.
    EXPECT_EQ(input.Value(), "섬의 ");
    ui.App.Hold(Key::Backspace, 0.02);
    ui.App.Hold(Key::Backspace, 0.02);
    // Each short press takes away one whole sign, first the space and then a Hangul sign of three
    // bytes.
    EXPECT_EQ(input.Value(), "섬");
    // Applies to what is typed from now on; the sign already there stays although it is no digit.
    input.Allowed = "0123456789";
    type("x7");
    EXPECT_EQ(input.Value(), "섬7");
    ui.App.Hold(Key::Return, 0.02);
    EXPECT_EQ(submitted, 1);
    EXPECT_FALSE(input.IsSelected());

    ui.Tap("Field");
    ui.App.Tap({10, 10});
    EXPECT_FALSE(input.IsSelected()) << "a touch elsewhere ends the input";
}

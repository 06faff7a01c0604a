/*
 * Tests how a selectable widget turns its flags into one state, and that state into colours and
 * scales. Setting a flag picks the strongest state, tells the StateUpdated listeners and applies
 * what the state defines over what lies beneath it. Other tests cover clicks nested in one
 * another, a widget that is switched off and on, and listeners that change the state they are told
 * about.
 */
#include "tests/support/UiTest.h"
#include "uikit/SelectableWidget.h"

namespace {

using State = Selectable::State;
using testing::ElementsAre;

// Select defines just a colour and press just a scale, so the tests can tell which state a value
// comes from.
constexpr const char* button = R"({"name": "Button", "components": {
    "Widget": {"Width": 200, "Height": 72, "Color": "#FFFFFF"}, "HitBox": {},
    "SelectableWidget": {"_states": [{"_widget": "@self",
        "_base": {"Use": "Color|Scale", "Color": "#808080", "Scale": [1, 1, 1]},
        "_select": {"Use": "Color", "Color": "#FF0000"},
        "_press": {"Use": "Scale", "Scale": [0.9, 0.9, 1]}}]}}})";

class SelectableButtons : public testing::Test {
protected:
    UiTest ui;
    engine::SceneObject& object = ui.Build(button);
    SelectableWidget& selectable = *object.Get<SelectableWidget>();
    engine::ui::Widget& widget = *object.Get<engine::ui::Widget>();
};

TEST_F(SelectableButtons, ShowTheStrongestOfTheirFlags) {
    std::vector<State> states;
    selectable.StateUpdated.Add([&](State state) { states.push_back(state); });
    selectable.SetHovered(true);
    selectable.SetSelected(true);
    selectable.SetPressed(true);
    selectable.SetSuppressed(true);
    selectable.SetSuppressed(false);
    selectable.SetState(State::Normal);
    // A stronger flag hides the weaker ones without clearing them: after Suppress the state falls
    // back to Press. SetState(Normal) clears what is left in one step, as no Select or Hover is
    // reported on the way.
    EXPECT_THAT(states,
                ElementsAre(State::Hover, State::Select, State::Press, State::Suppress, State::Press, State::Normal));
}

TEST_F(SelectableButtons, KeepWhatAPressDoesNotDefine) {
    // The base colour's 0x80 is 128 / 255, about 0.502.
    EXPECT_NEAR(widget.Color().G, 0.5f, 0.01f);
    selectable.SetSelected(true);
    selectable.SetPressed(true);
    EXPECT_EQ(widget.Color().G, 0) << "still the colour of the selected one";
    EXPECT_EQ(object.Place().LocalScale().x, 0.9f);
    selectable.SetTint({0.5f, 1, 1, 1});
    selectable.SetPressed(false);
    // Released but still selected, the widget shows the red of Select times the tint: 1 * 0.5.
    EXPECT_EQ(widget.Color().R, 0.5f);
}

TEST_F(SelectableButtons, NameThemselvesWhileTheirEventsRun) {
    selectable.SetSuppressed(true);
    Selectable* inner = nullptr;
    Selectable* after = nullptr;
    auto& other = *ui.Build(button).Get<SelectableWidget>();
    other.Clicked.Add([&] { inner = Selectable::Current; });
    selectable.Clicked.Add([&] {
        other.OnClick();
        after = Selectable::Current;
    });
    selectable.OnClick();
    EXPECT_EQ(inner, &other);
    // Current has to be put back to the outer widget after the nested click, not simply cleared.
    // It is null again once the outer click is over.
    EXPECT_EQ(after, &selectable);
    EXPECT_EQ(Selectable::Current, nullptr);
}

TEST_F(SelectableButtons, ComeBackAtRest) {
    selectable.SetPressed(true);
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(selectable.GetState(), State::Normal);
}

TEST_F(SelectableButtons, ListenersMayChangeTheStateAgain) {
    // Setting the flag again from inside the callback must not raise the event again, or the two
    // would call each other without end.
    selectable.StateUpdated.Add([&](State state) { selectable.SetSelected(state == State::Select); });
    selectable.SetSelected(true);
    EXPECT_EQ(selectable.GetState(), State::Select);
}
}

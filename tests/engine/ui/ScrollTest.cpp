/*
 * Drags a list of rows with a simulated finger and watches how far its content has moved. Each
 * test builds a fresh List, moves the finger and lets time pass, then compares Offset with where
 * the content should rest. One test instead compares counters of the interface's work, to show
 * that scrolling moves what is already built.
 */
#include "engine/render/Mesh.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Label.h"
#include "tests/support/UiTest.h"

using namespace engine;
using namespace engine::ui;

namespace {

// A list 400 wide and 300 high in the middle of the screen, with 20 rows of 60.
struct List {
    List() {
        auto& panel = Ui.Add<Panel>("List");
        panel.Clip = Clipping::SoftClip;
        panel.SetBaseClipRegion({0, 0, 400, 300});
        View = &panel.Object().AddComponent<DragScrollView>();
        for (int i = 0; i < 20; ++i) {
            auto& row = Ui.Add<Label>("Row_" + std::to_string(i), &panel.Object());
            row.SetOverflow(Overflow::Clamp);
            row.SetDimensions(400, 60);
            row.SetText("줄 " + std::to_string(i));
            // The first row has its middle at 120 and its top at 150, the upper edge of the
            // clipped region. Twenty rows take 1200, of which 300 are visible, so the content can
            // travel 900.
            row.Place().SetLocalPosition({0, 120 - 60 * i, 0});
            row.Object().AddComponent<HitBox>();
            row.Object().AddComponent<DragForwarder>();
        }
        Ui.Step();
    }
    // 0 at the beginning of the list, growing as the content moves up to show later rows.
    float Offset() const { return View->Place().LocalPosition().y; }

    UiTest Ui;
    DragScrollView* View;
};
}

TEST(Scrolling, BuildsNothingAnew) {
    List list;
    // A copy, since the counters themselves go on running.
    const auto before = Interface::Done;
    list.Ui.Drag({640, 300}, {640, 500}, 0.3);
    list.Ui.Step(1);
    EXPECT_GT(list.Offset(), 200);
    EXPECT_EQ(Interface::Done.BuiltDrawCalls, before.BuiltDrawCalls);
    EXPECT_EQ(Interface::Done.PatchedWidgets, before.PatchedWidgets);
    EXPECT_EQ(Interface::Done.FilledWidgets, before.FilledWidgets);
}

TEST(Scrolling, SwingsOnAfterAFlickAndComesBackFromTheEnds) {
    List list;
    list.Ui.Drag({640, 300}, {640, 400}, 0.1);
    const float released = list.Offset();
    list.Ui.Step(2);
    EXPECT_GT(list.Offset(), released + 50);

    // A quick pull the other way carries the list to its beginning, where it must come to rest
    // exactly at 0.
    list.Ui.Drag({640, 450}, {640, 250}, 0.05);
    list.Ui.Step(3);
    EXPECT_EQ(list.Offset(), 0);

    list.View->SetDragAmount(0, 1);
    EXPECT_EQ(list.Offset(), 900);
    // The list is at its end already, so the finger's way of 100 pulls it past 900, and it has to
    // return once let go.
    list.Ui.Drag({640, 300}, {640, 400}, 0.2);
    EXPECT_GT(list.Offset(), 920) << "it gives way a little";
    list.Ui.Step(2);
    EXPECT_EQ(list.Offset(), 900);
}

TEST(Scrolling, BeginsBetweenTheRows) {
    List list;
    // The view needs a hit box of its own to be touched where no row is. With the screen's middle
    // at 360, the touch at 330 lies at -30, between the first rows' edges at -20 and -40 around
    // it.
    list.View->Object().AddComponent<HitBox>();
    for (SceneObject* row : list.View->Object().Children())
        row->Get<Label>()->SetDimensions(400, 40);
    list.Ui.Drag({640, 330}, {640, 430}, 0.3);  // rows end 20 above and below
    EXPECT_GT(list.Offset(), 50);
}

TEST(Scrolling, MeasuresTextsBeforeTheyAreDrawn) {
    List list;
    const float top = list.View->Bounds().Max().y;
    // The new label hasn't been through a step yet. It must already count with the size of its
    // short text, which stays inside the first row.
    list.Ui.Add<Label>("Number", list.View->Object().Children().front()).SetText("80");
    EXPECT_EQ(list.View->Bounds().Max().y, top);
}

TEST(Scrolling, GoesOnWhenTheRowUnderTheFingerIsHidden) {
    List list;
    list.Ui.App.Touch({640, 300});
    list.Ui.App.MoveTouch({640, 360});
    // Hiding the touched row means that it can't pass on the end of the drag, so the view has to
    // let go while the finger is still down.
    for (SceneObject* row : list.View->Object().Children())
        row->SetActive(false);
    EXPECT_FALSE(list.View->IsDragged());
    list.Ui.App.ReleaseTouch();
}

TEST(Scrolling, RestsUnderAFingerThatStopsBeforeItLetsGo) {
    List list;
    list.Ui.App.Touch({640, 300});
    for (int i = 1; i <= 10; ++i)
        list.Ui.App.MoveTouch({640, 300 + 10 * i});
    // The speed of the ten moves must be forgotten during this rest; otherwise the list would
    // swing on from the release.
    list.Ui.Step(0.5);
    list.Ui.App.ReleaseTouch();
    const float released = list.Offset();
    list.Ui.Step(1);
    EXPECT_NEAR(list.Offset(), released, 1);
}

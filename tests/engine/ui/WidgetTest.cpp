#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/ui/EdgeAnchor.h"
#include "engine/ui/Label.h"
#include "engine/ui/TableLayout.h"
#include "engine/ui/TextureWidget.h"
#include "tests/support/UiTest.h"

using namespace engine;
using namespace engine::ui;

TEST(Widgets, FollowTheSidesThatTheyAreAnchoredTo) {
    UiTest ui;
    auto& frame = ui.Add<Widget>("Frame");
    frame.SetAnchorToScreen();
    EXPECT_EQ(frame.LocalSize(), Vec2(1280, 720));

    auto& inner = ui.Add<Widget>("Inner", &frame.Object());
    inner.SetAnchor(&frame.Object(), 40, 30, -20, -10);
    EXPECT_EQ(inner.LocalSize(), Vec2(1220, 680));
    EXPECT_EQ(Vec2(inner.Place().LocalPosition()), Vec2(10, 10));

    ui.Resize(720, 1280);
    EXPECT_EQ(frame.LocalSize(), Vec2(1280, 2276)) << "all of the manual width stays visible";
    EXPECT_EQ(inner.LocalSize(), Vec2(1220, 2236));
}

TEST(Panels, DrawNeighboursOfOneMaterialTogether) {
    UiTest ui;
    const auto stone = std::make_shared<Texture>(4, 4);
    const auto wood = std::make_shared<Texture>(4, 4);
    for (int i = 0; i < 6; ++i) {
        auto& widget = ui.Add<TextureWidget>("Widget");
        widget.SetMainTexture(i % 2 ? wood : stone);
    }
    ui.Step();
    EXPECT_EQ(ui.DrawCalls(), 2) << "equal depths go by material";

    ui.Root().Children()[2]->Get<Widget>()->SetDepth(1);
    ui.Step();
    EXPECT_EQ(ui.DrawCalls(), 3);
    ui.Root().Children()[2]->Get<Widget>()->SetAlpha(0);
    ui.Step();
    EXPECT_EQ(ui.DrawCalls(), 2) << "what is invisible is not drawn";

    const auto* panel = ui.Root().Get<Panel>();
    const std::size_t drawn = panel->DrawCalls()[0]->Mesh->Positions.size();
    panel->DrawCalls()[0]->Widgets[0]->Object().SetActive(false);
    ui.Step();
    EXPECT_EQ(panel->DrawCalls()[0]->Mesh->Positions.size(), drawn - 4) << "nor what is gone";
}

TEST(Panels, DrawWhatIsLaidIntoThemLater) {
    UiTest ui;
    const auto texture = std::make_shared<Texture>(4, 4);
    SceneObject& object = ui.App.Objects().Create("Made elsewhere");
    auto& widget = object.AddComponent<TextureWidget>();
    widget.SetMainTexture(texture);
    ui.Step();
    EXPECT_EQ(widget.CurrentPanel(), nullptr);

    object.SetParent(&ui.Root(), false);
    ui.Step();
    EXPECT_EQ(widget.CurrentPanel(), ui.Root().Get<Panel>());

    auto& inner = ui.Add<Panel>("Inner");
    object.SetParent(&inner.Object(), false);
    ui.Step();
    EXPECT_EQ(widget.CurrentPanel(), &inner);
    EXPECT_EQ(inner.DrawCalls().size(), 1);
    EXPECT_EQ(ui.Root().Get<Panel>()->DrawCalls().size(), 0);
}

TEST(Widgets, TellOfChangesUntilSizesSettle) {
    UiTest ui;
    auto& label = ui.Add<Label>("Label");
    auto& plate = ui.Add<Widget>("Plate");
    auto& shadow = ui.Add<Widget>("Shadow");
    label.Changed.Add([&](Widget*) { plate.SetDimensions(label.Width() + 20, label.Height() + 20); });
    plate.Changed.Add([&](Widget*) { shadow.SetDimensions(plate.Width() + 8, plate.Height() + 8); });
    label.SetFontSize(20);
    label.SetText("가나다");
    ui.Step();
    EXPECT_EQ(shadow.LocalSize(), Vec2(88, 48)) << "all within one frame";
}

TEST(TableLayouts, LayVisibleChildrenInColumns) {
    UiTest ui;
    auto& table = ui.Add<TableLayout>("Table");
    table.Columns = 2;
    table.Padding = {5, 5};
    for (const Vec2 size : {Vec2(40, 20), Vec2(60, 30), Vec2(50, 10)}) {
        auto& cell = ui.Add<Widget>("Cell", &table.Object());
        cell.SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    }
    table.Reposition();
    EXPECT_EQ(table.Size(), Vec2(60 + 70, 40 + 20));
    EXPECT_EQ(Vec2(table.Object().Children()[1]->Place().LocalPosition()), Vec2(60 + 5 + 30, -5 - 15));
    EXPECT_EQ(Vec2(table.Object().Children()[2]->Place().LocalPosition()), Vec2(5 + 25, -40 - 5 - 5));
}

TEST(EdgeAnchors, PutThingsOnTheEdgeOfTheScreen) {
    UiTest ui;
    auto& widget = ui.Add<Widget>("Widget");
    auto& anchor = widget.Object().AddComponent<EdgeAnchor>();
    anchor.Side = Pivot::TopRight;
    anchor.PixelOffset = {-10, -20};
    anchor.SetEnabled(true);
    EXPECT_EQ(Vec2(widget.Place().LocalPosition()), Vec2(630, 340));
    EXPECT_FALSE(anchor.Enabled());
}

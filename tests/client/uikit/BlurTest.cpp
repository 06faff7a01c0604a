/*
 * Checks who decides about the blur and how chosen objects are kept sharp above it. BlurController
 * collects wishes by name and reports the strongest one; BlurMaskingGroup uses it while open and
 * moves its objects to a layer that the blur does not cover, then puts them back on closing. The
 * first fixture records the reported changes, and the second adds a small screen with a button and
 * a clipped list. The last test adds a loading curtain, which delays the opening.
 */
#include "core/LayerHelper.h"
#include "engine/documents/Clone.h"
#include "engine/render/ScreenBlur.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/UiCamera.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/BlurController.h"
#include "uikit/BlurMaskingGroup.h"
#include "uikit/curtains/ReconnectLoadingCurtain.h"

namespace {

using engine::ui::Panel;
using engine::ui::Widget;
using testing::ElementsAre;
using Mask = BlurController::Mask;

class Blur : public testing::Test {
protected:
    Blur() {
        _uiBlur =
            &engine::ui::UiCamera::ForLayer(Utils::LayerHelper::UILayer)->Object().AddComponent<engine::ScreenBlur>();
        // Added before the first step, so that Changes holds each report the tests cause.
        BlurController::Instance()->BlurStateChanged.Add([this](Mask mask) { Changes.push_back(mask); });
        ui.Step();
    }
    bool IsBlurred() const { return _uiBlur->Enabled(); }

    UiTest ui;
    std::vector<Mask> Changes;

private:
    engine::ScreenBlur* _uiBlur;
};

// The names are kept apart and the highest mask counts. "shop" gives Game and "question" raises it
// to UI; the repeated call and the unknown name change nothing. When "question" drops to None,
// Game from "shop" remains, which does not blur the UI camera. Six calls therefore lead to four
// reports.
TEST_F(Blur, IsWhatTheMostDemandingWants) {
    EXPECT_FALSE(IsBlurred());
    BlurController::BlurOn("shop", Mask::Game);
    BlurController::BlurOn("question", Mask::UI);
    BlurController::BlurOn("question", Mask::UI);
    EXPECT_TRUE(IsBlurred());
    BlurController::BlurOff("nobody");
    BlurController::BlurOn("question", Mask::None);
    EXPECT_FALSE(IsBlurred());
    BlurController::BlurOff("shop");
    EXPECT_THAT(Changes, ElementsAre(Mask::Game, Mask::UI, Mask::Game, Mask::None));
}

// A list with two rows that is clipped, a button beside it, and the group that blurs them.
class BlurMasking : public Blur {
protected:
    BlurMasking() {
        ui.Build(R"({"name": "Screen", "components": {"Panel": {}}, "children": [
            {"name": "Button", "at": [-400, 0, 0], "components": {"Widget": {}, "HitBox": {}},
             "children": [{"name": "Text", "components": {"Widget": {}}}]},
            {"name": "List", "components": {"Panel": {"Depth": 3, "Clip": "SoftClip", "ClipSoftness": [0, 12], "BaseClipRegion": [0, 0, 200, 300]}},
             "children": [{"name": "Row", "components": {"Widget": {}, "HitBox": {}}}]}]})");
        Group = ui.Load("BlurMaskingGroup").Get<BlurMaskingGroup>();
        Group->Init(nullptr);
    }
    // Static data of UIBase outlives the scene. It is cleared here while ui still exists, as
    // members are destroyed after this body.
    ~BlurMasking() override { UIBase::ClearAllStaticData(); }

    // The step comes first because a widget may get another panel only when the screen is updated.
    // The layer is read from that panel, since the panel does the drawing.
    int LayerOf(std::string_view widget) {
        ui.Step();
        return ui.Get<Widget>(widget).CurrentPanel()->Object().Layer();
    }
    void TapNowhere() { ui.App.Tap({1200, 40}); }

    BlurMaskingGroup* Group;
    static constexpr int Sharp = Utils::LayerHelper::UIOverLayer, Blurred = Utils::LayerHelper::UILayer;
};

TEST_F(BlurMasking, KeepsChosenObjectsSharpUntilItCloses) {
    Group->AddObject(&ui.Find("Text"));
    Group->AddObject(&ui.Find("Button"));  // takes the place of its text
    Group->AddObject(&ui.Find("Row"));
    int finished = 0;
    Group->Open([&] { ++finished; });
    EXPECT_TRUE(IsBlurred());
    EXPECT_EQ(LayerOf("Button"), Sharp);
    EXPECT_EQ(LayerOf("Text"), Sharp);

    // A row taken out of its list would lose the clipping, so the panel it now belongs to must
    // carry the list's clip. The range holds the centre and half the size: 200 x 300 becomes 100
    // and 150.
    const Panel& copy = *ui.Get<Widget>("Row").CurrentPanel();
    EXPECT_EQ(LayerOf("Row"), Sharp);
    EXPECT_EQ(copy.DrawCallClipRange(), engine::Vec4(0, 0, 100, 150));
    EXPECT_EQ(copy.ClipSoftness, engine::Vec2(0, 12));

    TapNowhere();
    EXPECT_FALSE(Group->IsOpened());
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(IsBlurred());
    for (const char* widget : {"Button", "Text", "Row"})
        EXPECT_EQ(LayerOf(widget), Blurred) << widget;
}

TEST_F(BlurMasking, MovesWholePanels) {
    Group->Open();
    // Added while the group is already open, so the move has to happen at once and not just in
    // Open. ClearObject likewise moves things back without closing.
    Group->AddObject(&ui.Find("List"));
    EXPECT_EQ(LayerOf("Row"), Sharp);
    Group->ClearObject();
    EXPECT_EQ(LayerOf("Row"), Blurred);
}

TEST_F(BlurMasking, LetsTouchWhatAppearsOnASharpPanel) {
    Group->Open();
    Group->AddObject(&ui.Find("List"));
    engine::SceneObject& answer = engine::Clone(ui.Find("Row"), &ui.Find("List"));
    // The copy is put back on the blurred layer by hand and then made to appear again, as an
    // object would that is shown after the panel was moved. The sharp panel has to pull it up.
    answer.SetLayer(Blurred);
    answer.SetActive(false);
    answer.SetActive(true);
    ui.Step();
    EXPECT_EQ(answer.Layer(), Sharp);
}

TEST_F(BlurMasking, ClosesAsItsUserWishes) {
    using enum BlurMaskingGroup::CloseTouchObject;
    Group->AddObject(&ui.Find("Button"));
    // With Masking the tap must hit a sharp object; one beside it is ignored.
    Group->CloseMethod = Masking;
    Group->Open();
    TapNowhere();
    EXPECT_TRUE(Group->IsOpened());
    ui.Tap("Button");
    EXPECT_FALSE(Group->IsOpened());

    // The choice of Masking ended with the last use, since the tap beside the button closes the
    // group again once the two seconds are over.
    Group->CloseLockTimer = 2;
    Group->Open();
    TapNowhere();
    EXPECT_TRUE(Group->IsOpened());
    ui.Step(2);
    TapNowhere();
    EXPECT_FALSE(Group->IsOpened());

    // Returning true takes the press away from the group, which then stays open until Close is
    // called directly.
    Group->OnPressBlur = [](bool) { return true; };
    Group->Open();
    TapNowhere();
    EXPECT_TRUE(Group->IsOpened());
    Group->Close();

    // What is opened by the end of one use is not closed by it.
    Group->Open([this] { Group->Open(); });
    TapNowhere();
    EXPECT_TRUE(Group->IsOpened());
}

TEST(BlurBehindACurtain, WaitsUntilItHasGoneUnlessItIsClosedBefore) {
    ScreenTest ui({{"BlurMaskingGroup", ""}, {"LoadingCurtainGroup", ""}});
    auto* group = UIManager::FindScript<BlurMaskingGroup>();
    // In the first round the opening waits and happens once the curtain has gone. In the second,
    // Close comes while it is still waiting and has to withdraw it, or the group would open after
    // its user has left.
    for (const bool isClosedBefore : {false, true}) {
        auto* curtain = UIManager::ShowLoadingCurtain<ReconnectLoadingCurtain>();
        group->Open();
        EXPECT_FALSE(group->IsOpened());
        if (isClosedBefore)
            group->Close();
        curtain->Connected();
        ui.Step(1);
        EXPECT_EQ(group->IsOpened(), !isClosedBefore);
        group->Close();
    }
}
}

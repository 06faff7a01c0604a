/*
 * Tests the message box on a whole screen: a question is shown, a button or the back key answers
 * it, and its callback writes into the fixture's answers. Further tests cover a question asked
 * from within a callback, questions that wait for a loading curtain or run out of time, widgets
 * added for a single question, and the confirmation before locked items are used. Successive
 * questions reuse one box, so what was added for one must not show up in the next.
 */
#include "uikit/MessageBox.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "items/ItemData.h"
#include "items/LockQuestion.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/MessageBoxInfoWidget.h"
#include "uikit/MessageBoxSlideSelector.h"
#include "uikit/SelectableButton.h"

namespace {

using Texts = std::vector<MessageBox::ButtonText>;

// A curtain the test can open by hand: Lift sets it to Closed, and a question held back by it may
// then appear.
struct TestCurtain : LoadingCurtainBase {
    void Lift() { SetState(LoadingState::Closed); }
    REFLECTED_COMPONENT(TestCurtain)
};

class Questions : public testing::Test {
protected:
    ScreenTest ui{{{"MessageBox", ""}, {"Curtains", R"({"active": false, "components": {"LoadingCurtainGroup": {}},
                                    "children": [{"active": false, "components": {"Widget": {}, "TestCurtain": {}}}]})"}}};
    // Members are initialised in the order of their declaration, so ui has to stand above box,
    // which is looked up in the screen that ui builds.
    MessageBox& box = *UIManager::MessageBox();
    std::vector<int> answers;

    std::vector<SelectableButton*> Buttons() {
        std::vector<SelectableButton*> shown;
        for (SelectableButton* button : box.Object().GetAllInChildren<SelectableButton>())
            shown.push_back(button);
        return shown;
    }
    // Looks the buttons up anew, since they change with the question. If there are too few, at()
    // throws instead of reading past the end.
    void Press(std::size_t button) {
        Buttons().at(button)->OnClick();
        ui.Step();
    }
    void GoBack() {
        ui.PressBack();
        ui.Step();
    }
    std::string MainText() { return box.Object().FindBelow("MainText")->Get<engine::ui::Label>()->Text(); }
};

TEST_F(Questions, GetOneAnswerAndTheBackKeySaysNo) {
    const auto remember = [this](int answer) { answers.push_back(answer); };
    // The bool becomes an int on its way into answers: 1 for OK, 0 for cancel.
    const MessageBox::OnOkCancel yesOrNo = [&](bool isOk) { remember(isOk); };

    box.Show("?", yesOrNo);
    ASSERT_EQ(Buttons().size(), 2u);
    EXPECT_EQ(Buttons()[0]->Text(), "확인");
    Press(0);
    Press(0);  // while it fades out
    box.Show("?", yesOrNo);
    Press(1);
    box.Show("?", yesOrNo);
    GoBack();
    box.Show("?", [&] { remember(100); });
    GoBack();
    box.Show("?", remember, Texts{"a", "b", {"c", true}});
    Press(1);
    box.Show("?", remember, Texts{"a", "b", "c"});
    GoBack();
    // In order: OK gives 1, and the second press during the fade adds nothing; the other button
    // gives 0; the back key gives 0. The question with a plain callback adds no 100 when it is
    // left by the back key. With three texts the answer is an index: button 1 gives 1, and the
    // back key gives 2, the last one.
    EXPECT_EQ(answers, (std::vector{1, 0, 0, 1, 2}));
    EXPECT_FALSE(box.IsShow());

    GoBack();
    EXPECT_EQ(MainText(), "종료하시겠습니까?") << "nothing is left to close";
}

TEST_F(Questions, MayFollowFromAnAnswer) {
    // The second question is asked while the first is still being answered, so closing the first
    // must not take the second with it.
    box.Show("first", [&](bool) { box.Show("second", [&](bool isOk) { answers.push_back(isOk); }); });
    GoBack();
    EXPECT_TRUE(box.IsShow());
    EXPECT_EQ(MainText(), "second");
    Press(0);
    EXPECT_EQ(answers, std::vector{1});
}

TEST_F(Questions, WaitForTheCurtainAndGoWithTheirTime) {
    auto* curtain = UIManager::ShowLoadingCurtain<TestCurtain>();
    box.Show("old", [] {});
    box.Show("new", [] {});
    ui.Step(1);
    EXPECT_FALSE(box.IsShow());
    curtain->Lift();
    ui.Step(1);
    EXPECT_TRUE(box.IsShow());
    EXPECT_EQ(MainText(), "new");
    // The timer takes a point in time, not a duration. After 0.9 s the box still stands, after 1.1
    // s it is gone.
    box.SetHideTimer(engine::Time::Now + 1);
    ui.Step(0.9);
    EXPECT_TRUE(box.IsShow());
    ui.Step(0.2);
    EXPECT_FALSE(box.IsShow());

    curtain = UIManager::ShowLoadingCurtain<TestCurtain>();
    box.Show("dropped", [] {});
    // Hiding a question that still waits behind the curtain has to drop it, or it would appear
    // once the curtain lifts.
    box.Hide(false);
    curtain->Lift();
    ui.Step(2);
    EXPECT_FALSE(box.IsShow());
}

TEST_F(Questions, ShowWhatWasAddedForThemAlone) {
    MessageBoxSlideSelector& selector = *box.SlideSelector();
    engine::SceneObject* home = selector.Object().Parent();
    // With a step of 3 both numbers end up on multiples of it: the limit 10 becomes 9 and the
    // value 5 becomes 6.
    selector.Set(0, 10, 5, 3, {});
    EXPECT_EQ(selector.Max, 9);
    EXPECT_EQ(selector.Value, 6);
    box.SetCustomWidget(*selector.Widget(), MessageBox::Position::Center);
    box.AddKeyValueInfo("key", "value");
    box.AddKeyValueInfo("longer key", "value");
    box.ShowPayConfirm(0, MessageBox::Currency::Gem, "?", [](bool) {});
    const auto* info = box.Object().GetInChildren<MessageBoxInfoWidget>();
    ASSERT_TRUE(info);
    EXPECT_EQ(info->Height(), 141);
    EXPECT_TRUE(selector.Object().IsActive());
    EXPECT_EQ(Buttons()[0]->Text(), "확인") << "what costs nothing has no price";
    EXPECT_TRUE(box.Object().FindBelow("Currencies")->IsActive());

    box.SetCurrencyInfo(MessageBox::Currency::TStone);
    box.Show("1\n2\n3\n4\n5\n6\n7\n8\n9\n10", [](bool) {});
    const auto& purse = *box.Object().FindBelow("Currencies")->Get<engine::ui::Widget>();
    // Compares the question's y with the lower edge of the purse, which is the purse's position
    // plus the lowest y of its own rectangle.
    EXPECT_LE(box.Object().FindBelow("Container")->Place().LocalPosition().y,
              purse.Place().LocalPosition().y + purse.LocalRect().Min().y)
        << "a long question begins below the money";

    box.ShowPayConfirmWithVoucher(1, "unknown", "?", {}, [](bool) {});
    box.Show("?", [](bool) {});
    EXPECT_FALSE(box.Object().GetInChildren<MessageBoxInfoWidget>());
    EXPECT_FALSE(box.Object().FindBelow("Currencies")->IsActive());
    // The box had borrowed the selector as its custom widget, and a question without one gives it
    // back to its former parent.
    EXPECT_EQ(selector.Object().Parent(), home);
}

TEST_F(Questions, AreAskedOnlyAboutItemsThatThePlayerKeeps) {
    const auto plain = std::make_shared<Logic::Item::ItemData>(), locked = std::make_shared<Logic::Item::ItemData>();
    plain->Id = "1";
    locked->Id = "2";
    locked->Name = "돌창";
    locked->SafeLevel = Logic::Item::SafeLevel::Locked;
    std::vector<std::string> ids;
    const auto use = [&](std::vector<std::string> used) { ids = std::move(used); };
    // Nothing here is locked, so the callback runs at once without a question.
    LockQuestion::ShowLockConfirm(std::vector{plain, plain}, use);
    EXPECT_EQ(ids.size(), 2u);
    ids.clear();
    LockQuestion::ShowLockConfirm(std::vector{plain, locked, plain}, use);
    // The text names the locked item and counts the other two of the three. OK then passes on the
    // ids of the whole list, in order and with the duplicate.
    EXPECT_EQ(MainText(), "<em>잠금</em> 설정된 <em>돌창</em> 외 2개 물품을 사용하시겠습니까?");
    Press(0);
    EXPECT_EQ(ids, (std::vector<std::string>{"1", "2", "1"}));
}
}

REFLECT_COMPONENT(TestCurtain, LoadingCurtainBase, FIELDS(), CALLS())

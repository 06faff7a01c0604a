/*
 * Checks how tagged text becomes what a label or button shows. The free tests feed strings
 * straight to the style table and to PlayerText and compare the result. The fixture tests go
 * through a real label in a UI scene: text is set, one step runs, and only then are the label's
 * child sprites or linked widgets read. The last test builds a button from JSON and follows its
 * content, depth and width through changes of style, text and icon.
 */
#include "engine/assets/Assets.h"
#include "engine/documents/Clone.h"
#include "engine/ui/Sprite.h"
#include "tests/support/UiTest.h"
#include "ui/PlayerText.h"
#include "ui/UILabelStyleTable.h"
#include "ui/UISpriteLabel.h"
#include "uikit/SelectableButton.h"

namespace {

using engine::ui::Sprite;

std::string Styled(std::string_view text, bool showsSprites = false) {
    return UILabelStyleTable::Instance().ReplaceStyle(text, 20, showsSprites);
}

TEST(LabelStyles, TurnTagsIntoMarkup) {
    EXPECT_EQ(Styled("<em>{0}</em>!"), "[FFD85B]{0}[-]!");
    // The closing em arrives while alert is still open, so two [-] are written at that point, one
    // for each colour begun, and c is plain again.
    EXPECT_EQ(Styled("<em>a<alert>b</em>c"), "[FFD85B]a[E26D33]b[-][-]c") << "the outer one closes the inner";
    EXPECT_EQ(Styled("<gem/> 3"), "G 3");
    EXPECT_EQ(Styled("<gem/> 3", true), "[icon=warpgem_icon] 3");
    // A lone bracket, an unknown tag and a closing tag that nothing opened all stay as written.
    EXPECT_EQ(Styled("1 < 2 <wild> </em>"), "1 < 2 <wild> </em>");
    EXPECT_EQ(UILabelStyleTable::Instance().StripStyle("<em>a</em> <gem/>b <wild>"), "a b <wild>");
}

TEST(LabelStyles, LeavePicturesAloneInWhatPlayersWrite) {
    // Taking out one tag may join the pieces around it into another: "<r<em>ef>" turns into
    // "<ref>" once em is gone. So the result must be free of tags that only appear during the
    // cleaning, as the last two rows check. For preset only the opening part goes, which is why
    // its closing bracket stays.
    const std::pair<const char*, const char*> texts[] = {
        {"1 < 2 [icon=gem] [hut]", "1 < 2 [icon=gem] [hut]"},
        {"my <ref>ui://Shop</ref>", "my ui://Shop"},
        {"[FF0000]red[-] [b]hut", "red hut"},
        {"[preset=link?ui://Shop]", "link?ui://Shop]"},
        {"<r<em>ef>a</re<gem/>f>", "a"},
        {"[pre[b]set=link?a]", "link?a]"},
    };
    for (const auto& [written, shown] : texts)
        EXPECT_EQ(PlayerText(written), shown);
}

class SpriteLabels : public testing::Test {
protected:
    std::vector<std::string> Icons() const { return IconsOf(label); }
    static std::vector<std::string> IconsOf(const UISpriteLabel& text) {
        // Names come in the order of the children. Destroyed children may still be listed there,
        // so they are skipped.
        std::vector<std::string> names;
        for (const engine::SceneObject* child : text.Object().Children())
            if (!child->IsDestroyed())
                if (const auto* sprite = child->Get<Sprite>())
                    names.push_back(sprite->SpriteName());
        return names;
    }

    UiTest ui;
    UISpriteLabel& label = ui.Add<UISpriteLabel>("Text");
};

TEST_F(SpriteLabels, PlacePicturesInTheirText) {
    label.SetFontSize(20);
    // At font size 20 the factor 1.5 gives a width of 30. The name "nothing" yields no sprite, so
    // only two pictures are expected from three tags.
    label.SetText("ab[icon=gem:1.5] [b]c[/b] [icon=nothing][coin]");
    ui.Step();
    EXPECT_THAT(Icons(), testing::ElementsAre("gem", "coin"));
    const auto& gem = *label.Object().Children()[0]->Get<Sprite>();
    EXPECT_EQ(gem.Width(), 30);
    EXPECT_GT(gem.Alpha(), 0);
    label.SetText("[icon=gem]");
    ui.Step();
    EXPECT_THAT(Icons(), testing::ElementsAre("gem"));
    EXPECT_EQ(label.Object().Children()[0]->Get<Sprite>(), &gem) << "it is used again";
}

TEST_F(SpriteLabels, LeaveTheirPicturesBehindWhenTheyAreCopied) {
    label.SetText("족장 [icon=gem]");
    ui.Step();
    // Cloned after the step, when the label already has its picture. The copy must show none once
    // its text has none, and the original must keep its own.
    auto& copy = *engine::Clone(label.Object(), label.Object().Parent()).Get<UISpriteLabel>();
    copy.SetText("새내기");
    ui.Step();
    EXPECT_THAT(IconsOf(copy), testing::IsEmpty());
    EXPECT_THAT(Icons(), testing::ElementsAre("gem"));
}

TEST_F(SpriteLabels, ShowNoLinksInWhatPlayersWrote) {
    auto& page = ui.Add<engine::ui::Widget>("Page");
    label.AddLinkWidgets("page", page);
    label.SetText("[link=page]");
    ui.Step();
    EXPECT_GT(page.Alpha(), 0);
    // Set before the new text. The same link tag then disappears from the processed text, and the
    // page that it showed before is hidden.
    label.IsWrittenByPlayer = true;
    label.SetText("look: [link=page]");
    ui.Step();
    EXPECT_EQ(page.Alpha(), 0);
    EXPECT_EQ(label.ProcessedText(), "look: ");
    // A picture tag alone does not count as a character, but a single space behind it does.
    EXPECT_FALSE(UISpriteLabel::HasCharacter("[icon=gem]"));
    EXPECT_TRUE(UISpriteLabel::HasCharacter("[icon=gem] "));
}

TEST(StandardButtons, KeepTheirContentWhenTheirStyleChanges) {
    UiTest ui;
    auto& button = *ui.Build(R"({"name": "Buy", "components": {"Widget": {"Width": 200, "Height": 72, "Depth": 10},
        "SelectableButton": {"_initText": "사기"}}})")
                        .Get<SelectableButton>();
    const auto text = [&] { return button.Object().GetInChildren<UISpriteLabel>()->Text(); };
    EXPECT_EQ(text(), "사기");
    button.SetText("팔기");
    button.SetStyle(PresetButton::Style::Solid);
    ui.Step();
    // A new style must replace the old content, not add a second child beside it, and must carry
    // over the text set since the build.
    EXPECT_EQ(button.Object().Children().size(), 1u);
    EXPECT_EQ(text(), "팔기");
    // Two above the depth 10 of the button's own widget.
    EXPECT_EQ(button.Object().GetInChildren<UISpriteLabel>()->Depth(), 12);
    button.SetIcon("gem");
    EXPECT_TRUE(button.Text().empty());
    EXPECT_EQ(ui.App.Log.Errors(), 0);

    // Two signs of 26 and two sides of 24 make 52 + 48 = 100. The later MinWidth of 160 is larger,
    // so it wins, and the inner preset button has to take on that width too.
    button.SetText("가나");  // 26 units for each sign, and 24 on both sides
    EXPECT_EQ(button.GetPreferredSize().x, 100);
    button.MinWidth = 160;
    EXPECT_EQ(button.ToPreferredSize().x, 160);
    EXPECT_EQ(button.Object().GetInChildren<PresetButton>()->Widget()->Width(), 160);
}
}

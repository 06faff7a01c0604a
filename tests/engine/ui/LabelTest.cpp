/*
 * Checks how labels measure, break, shrink and draw their text, using a font whose signs have
 * simple widths: Hangul as wide as the font size, Latin letters and spaces half of it. Sizes are
 * known as soon as the text is set, while geometry and the widget's own size are looked at after a
 * Step. LinesOf goes below the label and calls the shaping and arranging directly, to see where
 * lines break.
 */
#include "engine/ui/Label.h"

#include "engine/text/Utf8.h"
#include "engine/ui/text/Font.h"
#include "tests/support/UiTest.h"

using namespace engine;
using namespace engine::ui;

namespace {
Label& AddLabel(UiTest& ui, std::string_view text, int size = 20) {
    auto& label = ui.Add<Label>("Label");
    label.SetFontSize(size);
    label.SetText(text);
    return label;
}

// The lines as they are drawn, told by the height of their glyphs.
std::vector<std::string> LinesOf(std::string_view text, int size, int width) {
    const auto font = Font::Find("main");
    // Spaces leave no glyph behind, so they are missing from the lines that come back.
    const ShapedText shaped = ShapeText(*font, text, static_cast<float>(size), true);
    std::vector<std::string> lines;
    // Pens lie below 0 and sink with each line. Starting at 1 makes the first glyph open the first
    // line, without which lines.back() would have nothing to refer to.
    float height = 1;
    for (const PlacedGlyph& glyph : Arrange(shaped, {.MaxWidth = static_cast<float>(width)}).Glyphs) {
        if (glyph.Pen.y < height - 1)
            lines.emplace_back();
        height = glyph.Pen.y;
        // In the test font the id of a glyph is its code point, which turns glyphs back into
        // readable text.
        AppendUtf8(lines.back(), static_cast<char32_t>(glyph.Id));
    }
    return lines;
}
}

TEST(Labels, KnowTheirSizeAsSoonAsTheyHaveTheirText) {
    UiTest ui;
    Label& label = AddLabel(ui, "가나 ab");
    // Two Hangul signs of 20, then a space and two letters of 10 each.
    EXPECT_EQ(label.PrintedSize(), Vec2(70, 20));
    label.SetText("가\n나다");
    EXPECT_EQ(label.PrintedSize(), Vec2(40, 20 + 20 * LinePitch));
    label.SetText("[b]가[/b][size=40]나[/size][_30][_x1.5]");
    // The last 30 is [_x1.5], one and a half times the size of 20 that holds again after [/size].
    // The height follows the largest sign.
    EXPECT_EQ(label.PrintedSize(), Vec2(20 + 40 + 30 + 30, 40));
    ui.Step();
    EXPECT_EQ(label.LocalSize(), Vec2(120, 40)) << "a free label takes on the size of its text";
}

TEST(Labels, BreakLinesAsEachLanguageDoes) {
    UiTest ui;
    using Lines = std::vector<std::string>;
    // The first word takes 40, and a space of 5 and a sign of 10 would make 55, over the 50
    // allowed.
    EXPECT_EQ(LinesOf("사유지를 한 칸 넓힌다", 10, 50), (Lines{"사유지를", "한칸", "넓힌다"}));
    EXPECT_EQ(LinesOf("가나다라마바사", 10, 30), (Lines{"가나다", "라마바", "사"})) << "a word wider than the line";
    // Five signs would fill the first line exactly, but the comma would then begin the second, so
    // the sign before it moves down too.
    EXPECT_EQ(LinesOf("島の暮らし、始まる", 10, 50), (Lines{"島の暮ら", "し、始まる"}))
        << "no line begins with a comma";
    EXPECT_EQ(LinesOf("ab אבג 12 ד! c", 10, 500), (Lines{"abד12גבא!c"})) << "words from the right among others";
    // Lines are broken in reading order and each is turned round by itself, so the word read first
    // stays on top.
    EXPECT_EQ(LinesOf("אב גד", 10, 25), (Lines{"בא", "דג"}));
    EXPECT_EQ(LinesOf("abc def", 10, 19), (Lines{"abc", "def"}));
    // 13 and 6.5 make 19.5, which fits into 19 because the half is dropped.
    EXPECT_EQ(LinesOf("가a", 13, 19), (Lines{"가a"})) << "widths were cut to whole units";
}

TEST(Labels, ShrinkUntilTheyFit) {
    UiTest ui;
    Label& label = AddLabel(ui, "가나다라마바사아자차");
    label.SetOverflow(Overflow::Shrink);
    label.SetMultiLine(false);
    label.SetDimensions(100, 20);
    // Ten signs of 20 need 200, so the size is halved to fit 100. With the least size at 15 below,
    // shrinking stops there even though the text is still too wide.
    EXPECT_EQ(label.PrintedSize(), Vec2(100, 10));
    label.SetMinFontSize(15);
    EXPECT_EQ(label.PrintedSize().y, 15);
}

TEST(Labels, DrawOneQuadForEachSignBehindItsEffect) {
    UiTest ui;
    Label& label = AddLabel(ui, "[FF0000]가[-] 나[_40]");
    label.SetColor({0.5f, 0.5f, 0.5f, 0.5f});
    label.SetEffect(TextEffect::Outline);
    int begin = 0;
    label.PostFill.Add([&](Widget*, int bufferOffset, Verts&, Uvs&, Colors&) { begin = bufferOffset; });
    ui.Step();
    // Two signs and the gap of [_40] make three quads of four corners, once for the outline and
    // once for the text. The plain space has none.
    ASSERT_EQ(label.Geo.Verts.size(), 2 * 3 * 4) << "spaces draw nothing";
    // The outline takes the first 12 corners so that the text is drawn over it; the callback is
    // told where the text itself begins.
    EXPECT_EQ(begin, 12);
    EXPECT_EQ(label.Geo.Colors[12], (Color{0.5f, 0, 0, 0.5f})) << "tinted, and faded as the label";

    // Widgets are laid over the one quad with four equal texture coordinates; in the effect it must not be found.
    const auto isSpace = [&](std::size_t first) { return label.Geo.Uvs[first] == label.Geo.Uvs[first + 2]; };
    // Corner 8 begins the gap's quad in the outline, 12 and 16 the two signs, and 20 the gap in
    // the text.
    EXPECT_EQ((std::vector{isSpace(8), isSpace(12), isSpace(16), isSpace(20)}),
              (std::vector{false, false, false, true}));
    EXPECT_EQ(label.Geo.Verts[22].x - label.Geo.Verts[20].x, 40);
}

TEST(Labels, TakeTheirTextThroughEveryStep) {
    UiTest ui;
    Label& label = AddLabel(ui, "bag");
    Label::Localizer = [](const std::string& text) { return text == "bag" ? "[i]Straße é[/i]" : text; };
    label.SetLocalize(true);
    label.SetLetterCase(LetterCase::Upper);
    // The text is translated first and changed to capitals after that. Tags keep their small
    // letters, and ß stays a single sign.
    EXPECT_EQ(label.ProcessedText(), "[i]STRAßE É[/i]");
    Label::Localizer = [](const std::string&) { return std::string("가방"); };
    Label::LanguageChanged();
    EXPECT_EQ(label.ProcessedText(), "가방");
    // The localizer is shared by all labels and would otherwise reach into the tests that follow.
    Label::Localizer = nullptr;
}

TEST(Markups, LeaveOtherBracketsAlone) {
    EXPECT_EQ(StripMarkup("[FFD85B]금[-] [b]3[/b] [size=30]x[/size] [sup]2[/sup][c][/c][_40][_x1.5]"), "금 3 x 2");
    for (const std::string text :
         {"[1/3]", "[FFD85]", "[size=]", "[size=inf]", "[_nan]", "a] [", "[icon=crown]", "[_]"})
        EXPECT_EQ(StripMarkup(text), text);
    // Taking out [b] joins the rest into [size=5243], a new tag, so one pass over the text is not
    // enough.
    EXPECT_EQ(StripMarkup("[si[b]ze=5243]가[[i]b]"), "가") << "no tag is left when those inside it are gone";
}

TEST(Labels, LeaveOutSignsThatAreTooLargeToDraw) {
    UiTest ui;
    Label& label = AddLabel(ui, "[size=4093]가[/size][size=99999]나[/size]다");
    ui.Step();
    EXPECT_EQ(label.Geo.Verts.size(), 4);
}

TEST(Labels, WriteSignsThatNoFontHas) {
    UiTest ui;
    // A sign without a glyph is as wide as a Hangul one: 40 + 20 + 10 + 60 + 20 is 150.
    for (const auto& [text, width] :
         {std::pair{"안녕🙂 반가워🙂", 150}, {"🙂 🙂", 50}, {" 👩‍👩‍👧", 110}})
        EXPECT_EQ(AddLabel(ui, text).PrintedSize(), Vec2(width, 20)) << text;
    ui.Step();
}

TEST(Labels, WriteThemselvesAnewInAnotherFont) {
    UiTest ui;
    Label& label = AddLabel(ui, "가나");
    ui.Step();
    // The counter keeps running, so it is compared with its value from before the change.
    const int fills = Interface::Done.FilledWidgets;
    label.Font()->SetNames({"Boxes", "Others"});
    ui.Step();
    EXPECT_GT(Interface::Done.FilledWidgets, fills);
    EXPECT_EQ(label.LocalSize(), Vec2(40, 20));
    EXPECT_EQ(ui.App.Log.Errors(), 0);
}

TEST(Fonts, ThatAreMissingWriteBoxes) {
    UiTest ui;
    FontSource::Use(nullptr);
    Label& label = AddLabel(ui, "가나");
    label.SetFont(std::make_shared<Font>("strange", std::vector<std::string>{"No such font"}));
    // The second step shows that the missing font isn't reported again with each frame.
    ui.Step();
    ui.Step();
    EXPECT_EQ(label.Geo.Verts.size(), 8);
    EXPECT_EQ(ui.App.Log.Errors(), 1) << "told once";
}

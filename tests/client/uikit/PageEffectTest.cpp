/*
 * Tests the turning of a book page by dragging its lower right corner. Begin puts a PageEffect on
 * the book and takes the two pages behind, Drag folds the page to a point given in the book's
 * coordinates, and End returns the pages to their parent and place. The checks follow corners of
 * the pages rather than pixels.
 */
#include "uikit/effects/PageEffect.h"

#include "tests/support/UiTest.h"

namespace {

using engine::Vec3;
using engine::ui::Panel;
using engine::ui::Widget;

// A book of two pages, 200 x 300 each, and the two pages behind them.
struct Book : UiTest {
    Book() {
        Build(R"({"name": "Book", "components": {"Widget": {"Width": 400, "Height": 300}}, "children": [
            {"name": "Left", "at": [-100, 0, 0], "components": {"Widget": {"Width": 200, "Height": 300}}},
            {"name": "Right", "at": [100, 0, 0], "components": {"Widget": {"Width": 200, "Height": 300}}},
            {"name": "NextLeft", "at": [-100, 0, 0], "components": {"Widget": {"Width": 200, "Height": 300}}},
            {"name": "NextRight", "at": [100, 0, 0], "components": {"Widget": {"Width": 200, "Height": 300}}}]})");
    }
    Widget& Page(std::string_view name) { return Get<Widget>(name); }
    // Brings a world corner into the book's space, where the spine is x = 0, the outer edges are x
    // = -200 and 200, and the foot is y = -150. As used below, corner 0 is the lower left and
    // corner 3 the lower right.
    Vec3 CornerOf(Widget& page, std::size_t corner) {
        return Find("Book").Place().ToLocal(page.WorldCorners()[corner]);
    }
};

TEST(PageEffect, LaysTheCornerUnderTheFingerAndNeverTearsThePage) {
    Book book;
    Widget &nextLeft = book.Page("NextLeft"), &nextRight = book.Page("NextRight");
    PageEffect::Begin(book.Find("Book"), book.Page("Left"), book.Page("Right"), nextLeft, nextRight, 0, false);
    PageEffect& effect = *book.Find("Book").Get<PageEffect>();

    effect.Drag({100, -100});  // the lower right corner, pulled to the middle of its page
    // NextLeft is the back of the page being turned, so its lower left corner is the one that lies
    // under the finger.
    EXPECT_NEAR(book.CornerOf(nextLeft, 0).x, 100, 0.1);
    EXPECT_NEAR(book.CornerOf(nextLeft, 0).y, -100, 0.1);
    EXPECT_NEAR(book.CornerOf(nextRight, 3).x, 200, 0.1) << "the page beneath lies where it belongs";
    EXPECT_NEAR(book.CornerOf(nextRight, 3).y, -150, 0.1);

    effect.Drag({-900, -100});  // far beyond the other page
    const Vec3 corner = book.CornerOf(nextLeft, 0);
    // The foot of the spine is (0, -150). A finger beyond reach is followed only up to the page
    // width of 200, since paper doesn't stretch.
    EXPECT_NEAR(glm::length(corner - Vec3(0, -150, 0)), 200, 0.5) << "as far from the spine as the page is wide";

    // The first point is the untouched corner, where the drag has no length and so no direction;
    // the second is on the outer edge. Neither may turn a position into NaN.
    for (const engine::Vec2 atRest : {engine::Vec2(200, -150), engine::Vec2(200, 0)}) {
        effect.Drag(atRest);
        EXPECT_EQ(book.DrawCalls(), 0u);
        EXPECT_FALSE(std::isnan(book.CornerOf(nextLeft, 0).x));
    }

    PageEffect::End(book.Find("Book"));
    EXPECT_EQ(nextRight.Object().Parent(), &book.Find("Book"));
    EXPECT_EQ(nextRight.Place().LocalPosition(), Vec3(100, 0, 0));
}
}

/*
 * Checks the helpers behind an address field: which addresses are accepted, which characters are
 * kept, where the cursor's edges lie, and how touches are told apart. Apart from TextFieldHelper,
 * which builds its edges from one text to the next, they are plain functions that need no running
 * game.
 */
#include "src/Systems/ActComps/Operation/AddressInput.h"

#include <gtest/gtest.h>

namespace ravo {

TEST(OperationAddress, KnowsAValidOne) {
    // 59 letters and the five characters of "@b.cd" make 64, the longest that passes. One more
    // letter below makes it fail.
    const std::string longest = std::string(59, 'a') + "@b.cd";
    for (const std::string& good : {std::string("AB@c.de"), std::string("a.-_@b-c.d.efghi"), longest})
        EXPECT_TRUE(checkRightEmail(good)) << good;
    for (const char* bad : {"", "a@b.c", ".a@b.cd", "-a@b.cd", "_a@b.cd", "a@b.abcdef", "a@b.c1", "ab@.cd", "a@b_c.de",
                            "a@b@c.de", "a b@c.de", "ä@b.cd", "abc.def"})
        EXPECT_FALSE(checkRightEmail(bad)) << bad;
    EXPECT_FALSE(checkRightEmail("a" + longest));
    EXPECT_EQ(refreshStringToAdapt(" A+bä_-@c.9|"), "Ab_-@c.9");
}

TEST(OperationAddress, EdgesFollowTheTextFromItsFirstChange) {
    using enum TextFieldHelper::Mode;
    using Edges = TextFieldHelper::Edges;
    // An edge is a place in the text and its x. Going back from "ab" to "a", Extend keeps the edge
    // at 2 and Rewrite drops it. Text that arrives in one go, such as "abc", gets a single edge.
    const struct {
        std::vector<std::string> texts;
        TextFieldHelper::Mode mode;
        Edges edges;
    } cases[] = {{{"a"}, Extend, {{1, 37}}},
                 {{"a", "ab"}, Extend, {{1, 37}, {2, 67}}},
                 {{"a", "ab", "a"}, Extend, {{1, 37}, {2, 67}}},
                 {{"a", "ab", "a"}, Rewrite, {{1, 37}}},
                 {{"a", "ab", "Wb"}, Extend, {{1, 37}, {2, 67}}},
                 {{"a", "ab", "Wb@7"}, Rewrite, {{1, 56}, {2, 86}, {3, 136}, {4, 163}}},
                 {{"abc"}, Rewrite, {{1, 37}}},
                 {{"abc", "abcd"}, Extend, {{1, 37}}},
                 {{"abc", "abcd"}, Rewrite, {{1, 37}, {4, 39}}},
                 {{"a", ""}, Rewrite, {}}};
    for (const auto& [texts, mode, edges] : cases) {
        TextFieldHelper helper;
        for (const std::string& text : texts) helper.refreshRenderArray(text, mode);
        EXPECT_EQ(helper.getTextFieldHelperArray(), edges) << texts.back();
    }
}

TEST(OperationAddress, ATouchFindsTheNearerEdge) {
    TextFieldHelper helper;
    EXPECT_FALSE(helper.getCursorJumpPos(50));
    for (const char* text : {"a", "ab"}) helper.refreshRenderArray(text, TextFieldHelper::Mode::Extend);
    // The answer changes from place 1 to 2 between 43 and 44. Too far left, as with no text yet,
    // there is none.
    const std::pair<float, std::optional<size_t>> cases[] = {{44, 2}, {43, 1}, {50, 2}, {20, {}}, {28, {}}};
    for (const auto& [x, place] : cases) EXPECT_EQ(helper.getCursorJumpPos(x), place) << x;
}

TEST(OperationAddress, TheBoxHoldsItsFarEdgesAndTenUnitsAreNoSlide) {
    const Vec2 corner{100, 100};
    const Size size{50, 20};
    EXPECT_FALSE(isTouchPosInInputBox({100, 110}, corner, size, false));
    // The last argument turns the box to the other side of its corner: {150, 120} is inside
    // without it, {50, 80} with it.
    EXPECT_TRUE(isTouchPosInInputBox({150, 120}, corner, size, false));
    EXPECT_FALSE(isTouchPosInInputBox({150, 120}, corner, size, true));
    EXPECT_TRUE(isTouchPosInInputBox({50, 80}, corner, size, true));
    // The distance counts per axis: 10 on both is no slide, though the straight line is about 14.
    EXPECT_FALSE(isSliding({0, 0}, {10, -10}));
    EXPECT_TRUE(isSliding({0, 0}, {0, -10.5f}));
}

}

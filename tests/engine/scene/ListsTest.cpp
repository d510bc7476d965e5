/*
 * Scrolls and fills tables, turns pages and drags a slider in an app that does not draw, with
 * fingers and wheel sent through the app's input and time passed by frames. The source that
 * `addTable` builds reads the row count, the hidden rows and the season from the fixture at each
 * call, so a test changes the data by assigning to them and then calls `reloadData`. Vertical
 * offsets run from `minOffset()` at the top of the list up to 0 at its end: 100 rows of 50 in a
 * view of 400 start at -4600.
 */
#include "engine/scene/Lists.h"

#include "engine/App.h"
#include "engine/scene/Button.h"
#include "engine/scene/Slider.h"

#include <gtest/gtest.h>

#include <set>

namespace ravo {
namespace {

struct ListsTest : testing::Test {
    App app{{.draws = false}};
    int rows = 100, made = 0, season = 0;
    std::set<int> hidden;

    /// 300 x 400 at (100, 100); each cell is 50 long and carries its index as its tag.
    Handle<TableView> addTable(Direction direction = Direction::Vertical) {
        auto table =
            std::make_unique<TableView>(Size{300, 400}, direction,
                                        TableView::Source{.count = [this] { return rows; },
                                                          .cellSize =
                                                              [this](int i) {
                                                                  // An empty size takes a row out of the list: it
                                                                  // fills no space and gets no cell.
                                                                  return hidden.contains(i) ? Size{} : Size{50, 50};
                                                              },
                                                          .newCell = [this] { return ++made, Node::create(); },
                                                          .fill = [this](Node& cell, int i) { fill(cell, i); }});
        table->setPosition({100, 100});
        return app.overlay().addChild(std::move(table));
    }
    void fill(Node& cell, int i) const {
        EXPECT_LT(i, rows);
        // With a season of 1000, row 22 carries tag 1022, which shows whether a cell was filled
        // again or just kept its old content.
        cell.setTag(season + i);
    }
    /// The indices that show, by where their cells stand in the view: the first one first.
    static std::vector<int> shown(TableView& table) {
        std::vector<std::pair<float, int>> found;
        const bool across = table.direction() == Direction::Horizontal;
        for (const auto& cell : table.inner().children()) {
            const Vec2 at = cell->position() + table.offset();
            // World y grows upwards, so it is negated to sort the topmost cell first. Children
            // that are not visible do not count as shown.
            if (cell->visible()) found.emplace_back(across ? at.x : -at.y, cell->tag());
        }
        std::ranges::sort(found);
        std::vector<int> indices;
        for (const auto& [at, index] : found) indices.push_back(index);
        return indices;
    }
    /// A finger that goes from one point to the other within `frames` frames.
    void swipe(Vec2 from, Vec2 to, int frames = 4) {
        app.input().touchBegan(from);
        for (int i = 1; i <= frames; ++i) {
            // A frame passes before each move, so the list sees a finger that takes time: 100
            // units in 4 frames make steps of 25. The end follows the last move within the same
            // frame, so the finger lets go while still under way.
            app.frame();
            app.input().touchMoved(from + (to - from) * (float(i) / frames));
        }
        app.input().touchEnded(to);
    }
};

TEST_F(ListsTest, BuildsOnlyWhatShows) {
    rows = 10'000;
    const auto table = addTable();
    EXPECT_EQ(shown(*table), (std::vector{0, 1, 2, 3, 4, 5, 6, 7}));
    EXPECT_EQ(table->cellAtIndex(0)->position().y + table->offset().y, 350) << "the first row stands at the top";

    // Steps of 33 do not divide the 50 of a row, so rows get cut at the edges. After two steps 66
    // has gone by, and 66 / 50 makes row 1 the first that shows.
    for (Vec2 at = table->minOffset(); at.y < 0; at.y += 33) {
        table->setOffset(at);
        const auto indices = shown(*table);
        ASSERT_EQ(indices.front(), int((at.y - table->minOffset().y) / 50));
        ASSERT_EQ(indices.back() - indices.front() + 1, int(indices.size())) << "no row is left out";
    }
    table->scrollToIndex(9'999);
    EXPECT_EQ(shown(*table).back(), 9'999);
    EXPECT_EQ(table->cellAtIndex(0), nullptr);
    // At most nine rows touch a view of 400 at once, so ten cells for ten thousand rows means that
    // cells are used again.
    EXPECT_LE(made, 10);
}

TEST_F(ListsTest, GoesAcrossTheSameWay) {
    hidden = {0, 3};
    const auto table = addTable(Direction::Horizontal);
    EXPECT_EQ(table->offset(), Vec2());
    // Hidden cells leave no gap: six of 50 fill the width of 300, and these are 1, 2 and 4 to 7.
    // Before cell 4 stand just 1 and 2, hence the offset of -100 further down.
    EXPECT_EQ(shown(*table), (std::vector{1, 2, 4, 5, 6, 7}));
    EXPECT_EQ(table->cellAtIndex(3), nullptr);
    table->scrollToIndex(4);
    EXPECT_EQ(table->offset(), Vec2(-100, 0));
    EXPECT_EQ(shown(*table).front(), 4);
}

TEST_F(ListsTest, ReloadKeepsTheOffsetAndTheCells) {
    const auto table = addTable();
    table->scrollToIndex(20);
    const NodeHandle cell = table->cellAtIndex(22);
    const Vec2 offset = table->offset();
    season = 1000;
    table->reloadData();
    EXPECT_EQ(table->offset(), offset);
    EXPECT_EQ(table->cellAtIndex(22), cell.get());
    EXPECT_EQ(cell->tag(), 1022) << "filled anew";
    season = 0;

    // What a reload keeps is the distance from the top, not the bare number: 100 more rows add
    // 5000 to the length, so the offset has to move by -5000 for row 20 to stay first.
    rows = 200;  // twenty rows have gone by, now as before
    table->reloadData();
    EXPECT_EQ(shown(*table).front(), 20);
    EXPECT_EQ(table->cellAtIndex(20)->position().y + table->offset().y, 350);
    rows = 3;
    table->reloadData();
    EXPECT_EQ(shown(*table), (std::vector{0, 1, 2}));
    EXPECT_EQ(table->cellAtIndex(0)->position().y + table->offset().y, 350) << "a short list stands at the top";
    rows = 0;
    table->reloadData();
    EXPECT_TRUE(shown(*table).empty());
    rows = 50;
    table->reloadData();
    EXPECT_EQ(shown(*table).front(), 0) << "a list that was empty starts at its top";
}

TEST_F(ListsTest, ANewSizeAsksForNoRowThatHasGone) {
    rows = 100;
    const auto table = addTable();
    rows = 9;
    // No reload tells the table about the new count. A height of 1000 has room for 20 rows, so it
    // must ask again before it fills, or the check in `fill` fails.
    table->setSize({300, 1000});
    EXPECT_EQ(shown(*table).size(), 9);
}

TEST_F(ListsTest, ContentMayChangeFromACell) {
    // Declared ahead of the table because the callbacks hold a reference to it. It stays empty
    // until `addChild` has returned, hence the check in `fill` for cells filled before that.
    Handle<TableView> table;
    int taps = 0;
    auto made = std::make_unique<TableView>(
        Size{300, 400}, Direction::Vertical,
        TableView::Source{.count = [this] { return rows; },
                          .cellSize =
                              [](int) {
                                  return Size{300, 50};
                              },
                          .fill =
                              [&](Node& cell, int i) {
                                  // Cells come back for other rows, and the button from an earlier
                                  // fill would still report the old index.
                                  cell.removeAllChildren();
                                  auto button = std::make_unique<Button>(
                                      std::make_shared<SpriteFrame>(SpriteFrame{.size = {300, 50}}));
                                  button->setAnchor({0, 0});
                                  button->setOnTap([&, i] {
                                      ++taps;
                                      rows = i;  // this row goes, too
                                      table->reloadData();
                                  });
                                  cell.addChild(std::move(button));
                                  // A reload fills row 2 again, which asks for the next reload;
                                  // the table must not follow that round without end.
                                  if (i == 2 && table) table->reloadData();  // a foolish one, at every fill
                              }});
    table = app.overlay().addChild(std::move(made));
    // Row 3 covers y 200 to 250, so a finger at 240 taps it. The tap leaves rows 0 to 2 and
    // reloads while the button that was tapped is still in its callback.
    app.input().touchBegan({10, 390 - 3 * 50});
    app.input().touchEnded({10, 390 - 3 * 50});
    app.frame();
    app.frame();
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(table->cellAtIndex(3), nullptr);
    EXPECT_NE(table->cellAtIndex(2), nullptr);
}

TEST_F(ListsTest, FingersScrollAndTapTheSameButton) {
    const auto table = addTable();
    int taps = 0;
    auto button = std::make_unique<Button>(std::make_shared<SpriteFrame>(SpriteFrame{.size = {600, 50}}));
    button->setOnTap([&taps] { ++taps; });
    table->cellAtIndex(2)->addChild(std::move(button));  // its middle is at the cell's origin: world y 350

    const auto touch = [&](Vec2 from, Vec2 way) {
        // Back to the top before each try, so that neither the last scroll nor the last count
        // leaks into the next.
        table->setOffset(table->minOffset());
        taps = 0;
        app.input().touchBegan(from);
        app.input().touchMoved(from + way);
        app.input().touchEnded(from + way);
        return std::pair(taps, table->offset().y - table->minOffset().y);
    };
    EXPECT_EQ(touch({200, 340}, {}), std::pair(1, 0.0f));
    // The button covers world y 325 to 375 and moves along with the list. A way of up to 20 still
    // counts as a tap although the list has followed it; 21 does not, not even sideways, where
    // this list cannot scroll.
    EXPECT_EQ(touch({200, 330}, {0, 20}), std::pair(1, 20.0f));
    EXPECT_EQ(touch({200, 330}, {0, 21}), std::pair(0, 21.0f)) << "that was a scroll";
    EXPECT_EQ(touch({200, 340}, {21, 0}), std::pair(0, 0.0f));
    EXPECT_EQ(touch({99, 340}, {}), std::pair(0, 0.0f))
        << "the button is longer than the list: what is cut off hears nothing";
}

TEST_F(ListsTest, GlidesOnAndComesToRestInside) {
    const auto table = addTable();
    int changes = 0;
    table->setOnScroll([&changes] { ++changes; });
    swipe({200, 200}, {200, 300});
    const float released = table->offset().y;
    app.play(4);
    EXPECT_GT(table->offset().y, released + 100);
    EXPECT_FALSE(table->moving());
    EXPECT_GT(changes, 30);

    // Just 20 short of the end, so a swipe of 200 goes well past it. As 0 is the end, `furthest`
    // measures how far the list was pulled beyond.
    table->setOffset({0, -20});
    float furthest = 0;
    table->setOnScroll([&] { furthest = std::max(furthest, table->offset().y); });
    swipe({200, 200}, {200, 400});
    app.play(3);
    EXPECT_GT(furthest, 20) << "bounces";
    EXPECT_EQ(table->offset().y, 0);
    // Five pulls of 280 in a row must not add up: the list stays less than 160, or 0.4 of its
    // height, past its end.
    for (int i = 0; i < 5; ++i) swipe({200, 110}, {200, 390});
    EXPECT_LT(furthest, table->size().height * 0.4f) << "nobody drags it out of sight";
    app.play(3);

    table->setBounces(false);
    table->setInertia(false);
    furthest = 0;
    // Without inertia the list stops where the finger does: -200 + 100 is -100. Without bouncing,
    // the next 200 end at 0, and `furthest` stays 0.
    table->setOffset({0, -200});
    swipe({200, 200}, {200, 300});
    app.play(1);
    EXPECT_EQ(table->offset().y, -100);
    swipe({200, 200}, {200, 400});
    EXPECT_EQ(table->offset().y, 0);
    EXPECT_EQ(furthest, 0);
}

TEST_F(ListsTest, MovesFromCodeAndByTheWheel) {
    const auto table = addTable();
    table->setOffset({0, -1000}, 0.5f);
    app.play(0.25);
    EXPECT_TRUE(table->moving());
    app.play(0.3);
    EXPECT_EQ(table->offset().y, -1000);
    EXPECT_FALSE(table->moving());
    table->setOffset({0, 1e9f});
    EXPECT_EQ(table->offset().y, 0) << "held inside";
    // Comparisons with NaN are false, so it can slip through a plain clamp; the offset has to
    // remain a number.
    table->setOffset({0, NAN});
    EXPECT_EQ(table->offset().y, 0);

    app.input().mouseScrolled({200, 200}, {0, 1});
    EXPECT_LT(table->offset().y, 0) << "a turn away from the player shows what stands above";
    table->setTouchEnabled(false);
    const Vec2 offset = table->offset();
    app.input().mouseScrolled({200, 200}, {0, 1});
    swipe({200, 200}, {200, 300});
    EXPECT_EQ(table->offset(), offset);
}

TEST_F(ListsTest, ScrollsOnWhileItsContentIsPaused) {
    const auto table = addTable();
    EXPECT_TRUE(table->mark("isScrollView"));
    // The timed scroll must not depend on the clock of the node that holds the content.
    table->inner().pause();
    table->setOffset({0, 0}, 0.2f);
    app.play(0.3);
    EXPECT_EQ(table->offset(), Vec2());
}

TEST_F(ListsTest, PagesTurnFromCodeOnly) {
    Handle<PageView> pages = app.overlay().addChild(std::make_unique<PageView>(Size{300, 400}));
    for (int i = 0; i < 3; ++i) pages->addPage(Node::create());
    pages->turnTo(1, 0.2f);
    // The page is the new one at once, while the pages are still on their way.
    EXPECT_EQ(pages->page(), 1);
    app.play(0.3);
    EXPECT_EQ(pages->offset(), Vec2(-300, 0));
    // A pull of 190 is more than half of a page and still turns nothing. Further down, `turnTo(7)`
    // is held to the last page, 2.
    swipe({200, 200}, {10, 200});
    app.play(1);
    EXPECT_EQ(pages->offset(), Vec2(-300, 0));
    pages->turnTo(7);
    EXPECT_EQ(pages->page(), 2);
}

TEST_F(ListsTest, SlidersReportTheFingerOnly) {
    const auto image = [](float width, float height) {
        return std::make_shared<SpriteFrame>(SpriteFrame{.size = {width, height}});
    };
    Handle<Slider> slider =
        app.overlay().addChild(std::make_unique<Slider>(image(200, 10), image(200, 10), image(40, 40)));
    slider->setPosition({300, 300});
    slider->setRotation(90);  // 0 is at the top
    std::vector<float> heard;
    slider->setOnChange([&heard](float value) { heard.push_back(value); });
    slider->setValue(25);
    EXPECT_TRUE(heard.empty());
    // The track runs from y 400 for 0 down to y 200 for 100, so 25 puts the thumb at y 350.
    // Touching it there changes nothing and is not reported.
    app.input().touchBegan({315, 350});  // beside the track, on the thumb
    app.input().touchMoved({315, 300});
    app.input().touchMoved({315, 0});
    // The value already stands at 100, so going further past the end brings no third report.
    app.input().touchMoved({315, -50});
    app.input().touchEnded({315, -50});
    ASSERT_EQ(heard.size(), 2u);
    EXPECT_NEAR(heard[0], 50, 0.01);
    EXPECT_EQ(heard[1], 100);
}

}
}

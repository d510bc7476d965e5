/*
 * Rubs scratch cards with simulated touches and checks the events, the number of pixels taken off
 * and the progress. `EraserTest` sets a card with its lower left at `corner`, so drag() takes
 * coordinates on the card itself, and the registered callback gathers events, latest progress and
 * pixel total. Progress is the erased share of the card, or of its erase window if one is set. The
 * last test reads drawn pixels back instead of counting.
 */
#include "src/RavoPlugins/Eraser.h"

#include "engine/storage/Files.h"
#include "tests/client/UI/GameFixture.h"
#include "tests/engine/render/Picture.h"

namespace ravo {

struct EraserTest : GameFixture {
    static constexpr const char* kCoat = "commonpics/heads/head_1.png";
    static constexpr float kSide = 144;
    EraserTest() { make({.front_sp_path = kCoat, .point_sp_path = "commonpics/kong.png", .point_radius = 10}); }
    // Replaces the card but leaves `events`, `last` and `counted` as they are, so it belongs
    // before the first touch of a test. A replaced card takes its callback with it.
    void make(EraserData data) {
        if (card) card->destory();
        card = stage().addChild(std::make_unique<Eraser>(std::move(data)));
        card->setPosition(corner + Vec2{kSide / 2, kSide / 2});
        card->registerEraseCallback([this](Eraser::Event event, float progress, int erased) {
            events.push_back(event);
            last = progress;
            // `erased` is only what this step newly took off, while `progress` covers everything
            // so far, hence the sum here and the plain copy above.
            counted += erased;
        });
    }
    /// From the card's lower left.
    void drag(std::initializer_list<Vec2> way) {
        // The first point is used for the touch and again for a move, so a drag over one point
        // still erases there. `way` must not be empty.
        app.input().touchBegan(corner + *way.begin());
        for (const Vec2 at : way) app.input().touchMoved(corner + at);
        app.input().touchEnded(corner + *(way.end() - 1));
    }
    int count(Eraser::Event event) const { return static_cast<int>(std::ranges::count(events, event)); }

    const Vec2 corner{400, 200};
    Handle<Eraser> card;
    std::vector<Eraser::Event> events;
    float last = 0;
    int counted = 0;
};
using Event = Eraser::Event;

TEST_F(EraserTest, AStrokeTakesOffWhatLiesUnderTheFinger) {
    drag({{50, 80}, {50, 80}});
    EXPECT_EQ(events, (std::vector{Event::start, Event::move, Event::move, Event::end}));
    // Radius 10 gives a square of 10 + 1 + 10 = 21 pixels a side. The second move at the same
    // place adds nothing.
    EXPECT_EQ(counted, 21 * 21);
    EXPECT_FLOAT_EQ(last, 21 * 21 / (kSide * kSide));
    drag({{5, 80}});  // half of the square lies outside
    // Around x = 5 the square reaches from -5 to 15, and only the 16 columns from 0 to 15 lie on
    // the card.
    EXPECT_FLOAT_EQ(last, (21 * 21 + 16 * 21) / (kSide * kSide));
    // A touch that begins beside the card is not taken, so the total stays.
    drag({{-1, 80}, {-1, 300}});
    EXPECT_EQ(counted, 21 * 21 + 16 * 21);
}

TEST_F(EraserTest, ACircleCountsOnlyWhatIsNewInTheWindow) {
    make({.front_sp_path = kCoat,
          .point_sp_path = "commonpics/kong.png",
          .point_radius = 10,
          .erase_window_rect = {.x = 50.7f, .width = 20}});
    // The left edge is cut down to a whole pixel, 50.7 to 50, and the height that was not given
    // becomes that of the card.
    EXPECT_EQ(card->getEraseWindowRect(), (Rect{50, 0, 20, kSide}));
    card->setEarserType(Eraser::EraserType::CIRCLE);
    // The circle's centre lies on the window's left edge, so about half its area of 314 counts,
    // some 157 pixels. Progress is then measured against 20 x 144 and not the whole card.
    drag({{50, 80}});
    const int half = counted;
    EXPECT_NEAR(half, 3.14 * 100 / 2, 20);
    drag({{50, 80}});
    EXPECT_EQ(counted, half);
    EXPECT_FLOAT_EQ(last, half / (20 * kSide));
}

TEST_F(EraserTest, AQuickFingerLeavesNoGaps) {
    card->setEarserType(Eraser::EraserType::CIRCLE);
    drag({{20, 80}, {120, 80}});
    // The path between the two points is filled: a band 100 long and 21 high, plus one full circle
    // for the round ends.
    EXPECT_NEAR(counted, 100 * 21 + 314, 200);
}

TEST_F(EraserTest, TheWholeCardIsOneWhenAllIsGone) {
    // Strokes 21 high at steps of 15 overlap, and the last, at 135, reaches past the upper edge.
    for (float y = 0; y <= kSide; y += 15) drag({{0, y}, {kSide, y}});
    EXPECT_FLOAT_EQ(last, 1);
}

TEST_F(EraserTest, OnlyACardInPlayTakesTouches) {
    int behind = 0;
    stage().addChild(Node::create(), -1);
    // Lies behind the card and counts the touches that the card lets through.
    addTouchListener(*stage().children().front(), {.began = [&](const Touch&) { return ++behind > 0; }});
    drag({{50, 80}});
    EXPECT_EQ(behind, 0);
    card->pause();
    drag({{50, 80}});
    EXPECT_EQ(behind, 1);
    EXPECT_EQ(count(Event::start), 1);
    card->resume();
    card->resume();
    EXPECT_EQ(card->getStatus(), Eraser::EraserSatus::ERASERING);

    app.input().touchBegan(corner + Vec2{20, 20});
    card->stop();
    card->resume();
    app.input().touchMoved(corner + Vec2{80, 20});
    app.input().touchEnded(corner + Vec2{80, 20});
    // The one move is from the first drag. The stroke broken by stop() adds an end but no move,
    // and resume() does not bring a stopped card back.
    EXPECT_EQ(count(Event::move), 1);
    EXPECT_EQ(count(Event::end), 2);
    EXPECT_EQ(count(Event::stop), 1);
}

TEST_F(EraserTest, ACardMayGoWhileItIsRubbed) {
    card->registerEraseCallback([this](Eraser::Event, float progress, int) {
        // Destroys the card from inside its own callback. The first rub takes off about 2 percent
        // and the long one about 14, so the limit is passed during the stroke, and the touch's end
        // arrives when the card is gone.
        if (progress > 0.05f) card->destory();
    });
    drag({{10, 80}, {130, 80}});
    EXPECT_FALSE(card);
    app.frame();
    EXPECT_TRUE(log.lines().empty());
}

TEST_F(EraserTest, AFreshCoatStartsAtNothing) {
    drag({{50, 80}});
    card->stop();
    card->reset();
    EXPECT_EQ(card->getProgress(), 0);
    // reset() makes even a stopped card playable again, and the new stroke begins with a progress
    // of 0.
    app.input().touchBegan(corner);
    EXPECT_EQ(last, 0);
    EXPECT_EQ(events.back(), Event::start);
}

TEST_F(EraserTest, ACardWithoutACoatSaysSoAndStandsStill) {
    make({.front_sp_path = "none.png", .point_sp_path = "commonpics/kong.png"});
    EXPECT_EQ(card->getErr(), "is not found none.png");
    drag({{50, 80}});
    card->reset();
    // Even a picture that exists does not revive a card whose first coat was not found.
    card->updateBlendSprite(kCoat);
    card->playRecordMraser({{{1, 1}, 0}});
    EXPECT_EQ(card->getProgress(), 0);
    EXPECT_EQ(card->getStatus(), Eraser::EraserSatus::INIT);
    EXPECT_TRUE(events.empty());
}

TEST_F(EraserTest, ARecordedStrokePlaysAgainInItsOwnTime) {
    card->setEarserType(Eraser::EraserType::CIRCLE);
    card->startRecord();
    // This second before the first touch is not part of the replay. The rubs lie at 0, 0.5 and 1.0
    // from the first one, so the replay is unfinished after 0.9 seconds and done after 1.1.
    app.play(1);
    app.input().touchBegan(corner + Vec2{20, 80});
    for (const float x : {20.f, 60.f, 100.f}) {
        app.input().touchMoved(corner + Vec2{x, 80});
        app.play(0.5);
    }
    app.input().touchEnded(corner + Vec2{100, 80});
    card->stopRecord();
    const auto rubs = card->getRecordEraserLog();
    const float gone = last;
    const Value written = json::parse(*app.files().readFull(app.files().writablePath() + "eraser/eraser_log.json"));
    EXPECT_EQ(written.size(), rubs.size());
    // Positions are stored relative to the card: 20, and not 420 as on the stage.
    EXPECT_EQ(written[0]["pixelPos"]["x"].asNumber(), 20);

    card->reset();
    card->stop();
    bool isDone = false;
    card->playRecordMraser(rubs, [&] { isDone = true; });
    app.play(0.9);
    EXPECT_LT(card->getProgress(), gone);
    EXPECT_FALSE(isDone);
    app.play(0.2);
    EXPECT_FLOAT_EQ(card->getProgress(), gone);
    EXPECT_TRUE(isDone);
}

TEST(EraserPicture, ThePrizeShowsWhereTheFingerWas) {
    // Drawing stays switched on here, since the test looks at real pixels.
    App app;
    app.runScene(std::make_unique<Scene>("card"));
    app.frame();
    Node& layer = app.scene()->layer();
    constexpr Color white{255, 255, 255, 255}, coat{0, 0, 0, 255};
    layer.addChild(std::make_unique<ColorLayer>(white, Size{1280, 720}));
    auto* card = layer.addChild(std::make_unique<Eraser>(EraserData{
        .front_sp_path = "commonpics/common_black.png", .point_sp_path = "commonpics/kong.png", .point_radius = 10}));
    card->setPosition({640, 360});  // 54 x 54
    const auto picture = [&] {
        app.drawNextFrame();
        app.frame();
        return Picture(app.renderer());
    };
    EXPECT_TRUE(picture().shows(640, 360, coat));
    app.input().touchBegan({625, 360});
    app.input().touchMoved({650, 360});
    app.input().touchEnded({650, 360});
    const Picture rubbed = picture();
    // The finger goes from 625 to 650, so with radius 10 the coat is gone from 615 to 660 across
    // and from 350 to 370 in height. The row at 374 lies just outside and keeps its coat.
    for (const int x : {618, 640, 657}) EXPECT_TRUE(rubbed.shows(x, 360, white));
    for (const int x : {618, 640, 657}) EXPECT_TRUE(rubbed.shows(x, 374, coat));
    card->reset();
    EXPECT_TRUE(picture().shows(640, 360, coat));
    card->updateBlendSprite("commonpics/kong.png");
    // Nothing has been rubbed since reset(), so the white at the centre comes from the change of
    // picture alone.
    EXPECT_TRUE(picture().shows(640, 360, white));
}

}

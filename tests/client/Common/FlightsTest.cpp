/*
 * Tests the motions of flying coins and prizes, glides, number steps and the shaken scene, and the
 * crediting of a prize at the end of the line. Flights are started from one point to another, then
 * app time is played up to chosen moments and the nodes' positions, opacity and visibility are
 * checked. Durations that the functions return are taken as promises: the caller may go on at that
 * time, so the nodes must be there by then.
 */
#include "src/Common/Flights.h"

#include "engine/scene/Sprite.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Model/User.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {
namespace {

class FlightsTest : public GameFixture {
protected:
    /// Those in the air.
    std::vector<Node*> flying() {
        // Coins that wait for their turn are children already, but have opacity 0 and are not
        // counted.
        std::vector<Node*> found;
        for (const auto& child : air->children())
            if (child->opacity() > 0) found.push_back(child.get());
        return found;
    }
    Node* air = box({10, 10}, {});
    const Vec2 from{600, 100}, to{200, 650};
};

TEST_F(FlightsTest, CurvesTurnWithTheFlight) {
    const FlightCurve straight = getBezierControlPoints({0, 0}, {100, 0}, 0);
    // A way of 100 stays straight, with the control points at 30% and 70% of it. Adding both
    // distances lets one check cover both points.
    EXPECT_NEAR((straight.control1 - Vec2{30, 0}).length() + (straight.control2 - Vec2{70, 0}).length(), 0, 1e-3);
    for (const int shape : {0, 1}) {
        const FlightCurve right = getBezierControlPoints({0, 0}, {300, 0}, shape);
        EXPECT_LT(right.control1.y, -50);  // out of the straight line, first to one side, then to the other
        EXPECT_GT(right.control2.y, 40);
        const Vec2 start{500, 500};
        // Each way is 300 long, the slanting one too (212.132 squared, twice, is 90000), so the
        // curve differs by its turn alone.
        for (const Vec2 way : {Vec2{300, 0}, {-300, 0}, {0, 300}, {0, -300}, {-212.132f, 212.132f}}) {
            const FlightCurve curve = getBezierControlPoints(start, start + way, shape);
            const auto turned = [&](Vec2 p) {  // as far as the way is turned from the first one
                // Rotates p by the direction of the way, as in a product of complex numbers. For
                // the way {0, 300}, {1, 0} becomes {0, 300} / 300 = {0, 1}, a quarter turn.
                return start + Vec2{p.x * way.x - p.y * way.y, p.x * way.y + p.y * way.x} * (1 / way.length());
            };
            EXPECT_NEAR((curve.control1 - turned(right.control1)).length(), 0, 0.01) << way.x << ", " << way.y;
            EXPECT_NEAR((curve.control2 - turned(right.control2)).length(), 0, 0.01) << way.x << ", " << way.y;
        }
    }
}

TEST_F(FlightsTest, CoinsLeaveInABurstAndAreGoneWhenTheCallerGoesOn) {
    air->pause();  // a slot below the dialog from which they come
    // Equal values for least and most ask for an exact duration, while the plain burst may vary
    // within its range.
    const struct {
        const char* what;
        float least, most, first;  // seconds of all; until the first one must have left
        std::function<float()> fly;
    } cases[] = {
        {"plain", 1.3f, 2, 0.1f, [&] { return ANIMATE::bezier(*air, from, to, 10, 1); }},
        {"spinning", 3.7f, 3.7f, 0.36f, [&] { return ANIMATE::bezierForNewCoins(*air, from, to, 10, 1); }},
        {"spinning, even", 2.35f, 2.35f, 0.14f,
         [&] { return ANIMATE::bezierForNewCoins(*air, from, to, 10, 1, {.staticInterval = true}); }},
    };
    for (const auto& each : cases) {
        const float seconds = each.fly();
        EXPECT_GE(seconds, each.least - 1e-4) << each.what;
        EXPECT_LE(seconds, each.most + 1e-4) << each.what;
        app.play(each.first + 0.04);
        ASSERT_FALSE(flying().empty()) << each.what;
        EXPECT_LT((flying().front()->position() - from).length(), 350) << each.what;
        // With the time played above, this stops 0.05 seconds before the promised end: first +
        // 0.04 + seconds - first - 0.09. The last coin must still be in the air, close to its
        // goal.
        app.play(seconds - each.first - 0.09);
        ASSERT_FALSE(flying().empty()) << each.what;
        EXPECT_LT((flying().back()->position() - to).length(), 60) << each.what;
        // Now 0.05 seconds past the promised end, when the coins must have removed themselves.
        app.play(0.1);
        EXPECT_TRUE(air->children().empty()) << each.what;
    }
    // Without coins the result is the plain flight time that was passed in.
    EXPECT_EQ(ANIMATE::bezier(*air, from, to, 0, 1), 1);
}

TEST_F(FlightsTest, OneNodeFliesAndStays) {
    Node* prize = box({10, 10});
    bool landed = false;
    // The result holds the wait as well: 0.5 + 1 seconds. The node is put at the start at once,
    // yet stays hidden until the wait is over.
    EXPECT_FLOAT_EQ(ANIMATE::bezierAction(prize, from, to, {.beginInterval = 0.5f, .callFunc = [&] { landed = true; }}),
                    1.5f);
    EXPECT_EQ(prize->position(), from);
    app.play(0.4);
    EXPECT_FALSE(prize->visible());
    // At 1.3 seconds the prize is still flying; the next step, to 1.6, goes past the landing at
    // 1.5.
    app.play(0.9);
    EXPECT_TRUE(prize->visible() && !landed);
    app.play(0.3);
    EXPECT_TRUE(landed);
    EXPECT_EQ(prize->position(), to);
}

TEST_F(FlightsTest, AGlideFadesInTravelsEvenlyAndFadesOut) {
    std::vector<Vec2> points{{0, 0}, {100, 0}};
    Node* light = box({10, 10}, {});
    light->setOpacity(0);
    // The call also changes its argument: two points are added for the ends of the fades, which
    // the size check shows.
    light->run(action::sequence(getMoveActions(points, 0, 1)));
    EXPECT_EQ(points.size(), 4);
    for (const auto& [x, opacity] : {std::pair(10.0, 128), {20.0, 255}, {50.0, 255}, {90.0, 128}}) {
        // Plays just the time that is missing to x, at 100 units a second, so that frame rounding
        // does not build up from one check to the next.
        app.play(x / 100 - light->position().x / 100);
        EXPECT_NEAR(light->position().x, x, 1.7);
        EXPECT_NEAR(light->opacity(), opacity, 22) << x;
    }
    app.play(0.2);
    EXPECT_FALSE(light->visible());
}

TEST_F(FlightsTest, ANumberDropsInEvenSteps) {
    // A ninth of 1000, rounded up, is 112. Eight such steps reach -896 and the last one takes the
    // rest, so the end is exact. A drop of 99 and a rise give no steps.
    EXPECT_EQ(getSubSteps(-1000), (std::vector<double>{-112, -224, -336, -448, -560, -672, -784, -896, -1000}));
    EXPECT_TRUE(getSubSteps(-99).empty());
    EXPECT_TRUE(getSubSteps(5).empty());
}

TEST_F(FlightsTest, AShakenSceneComesToRestWhereItStood) {
    // Not the origin, so that a scene put back to {0, 0} would fail.
    const Vec2 rest{3, 4};
    stage().setPosition(rest);
    const auto distance = [&] { return (stage().position() - rest).length(); };
    shakeScene(0.5f);
    float farthest = 0;
    for (int i = 0; i < 20; ++i) app.frame(), farthest = std::max(farthest, distance());
    EXPECT_NEAR(farthest, 14, 3);
    while (distance() < 3) app.frame();
    // The loop above waits until the scene is at least 3 away from its rest. Shaking anew from
    // there must not take that spot for the new resting place.
    stopShakeScene();
    shakeScene(1);  // anew, in the middle of its last jump
    app.play(0.9);
    EXPECT_GT(stage().actionCount(), 0);
    app.play(0.3);
    EXPECT_EQ(stage().position(), rest);
    EXPECT_EQ(stage().actionCount(), 0);
}

TEST_F(FlightsTest, APrizeIsCreditedWithAndWithoutAHeader) {
    User& user = User::getInstance();
    loadPlayerReplies();
    user.oncmd("login", json::parse(R"({"user_id": 7, "coins": 1000, "chips": 3})"));
    // Without a header nothing can fly, so the time is 0, but the coins are credited all the same:
    // 1000 + 50.
    EXPECT_EQ(flyCoinsOnButton(nullptr, 50), 0);
    EXPECT_EQ(user.getCoins(), 1050);
    TestHeader header;
    user.header = &header;
    flyCoinsOnButton(nullptr, 50);
    EXPECT_EQ(header.coins, 1100);
    EXPECT_EQ(user.getCoins(), 1100);
    // With false as the last argument the coins are for show and the balance stays at 1100.
    flyCoinsOnButton(nullptr, 50, false);
    EXPECT_EQ(user.getCoins(), 1100);
    // Chips work the other way round from coins: they are credited only on request, which takes
    // them from 3 to 8.
    flyChipsOnButton(nullptr, 5);
    EXPECT_EQ(user.getChips(), 3);
    flyChipsOnButton(nullptr, 5, true);
    EXPECT_EQ(user.getChips(), 8);
    EXPECT_EQ(header.chipUpdates, 0);
}

}
}

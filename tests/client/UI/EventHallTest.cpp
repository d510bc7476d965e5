/*
 * Checks the hall that shows one activity's page at a time, and its weekly box. The activities
 * handed to it write down when their page is made, shown and left, and the closing callback writes
 * to the same list. A test opens the hall, selects or presses something, then compares what was
 * written since it last looked, so both order and repetition count.
 */
#include "src/UI/Dialog/EventHall.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Event/EventCenter.h"
#include "src/UI/PopupController.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/client/UI/GameFixture.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

struct EventHallTest : GameFixture {
    // The callbacks hold their own copy of the name, as they outlive this call. "show" is written
    // only if the page is really visible when told; a hall that tells it too early would yield
    // "leave" instead.
    HallActivity activity(int id, HallActivity::Category category, int news = 0) {
        const std::string name = std::to_string(id);
        return {
            .id = id,
            .category = category,
            .news = news,
            .page = [this, name]() -> Own<Node> {
                said.push_back("make " + name);
                return hasPages ? Node::create() : nullptr;
            },
            .focus = [this, name](Node& page,
                                  bool shown) { said.push_back((shown && page.shown() ? "show " : "leave ") + name); }};
    }
    // The second of play lets the dialog finish opening before a test touches it.
    EventHall& open(HallContent content) {
        hall =
            openDialog(makeCreatorNode<EventHall>(std::move(content)), 0, [this] { said.emplace_back("handed on"); });
        app.play(1);
        return *hall;
    }
    // Hands the list over and leaves it empty, so each check sees only what is new.
    std::vector<std::string> heard() { return std::exchange(said, {}); }
    // Sends a real touch to the middle of the button instead of calling it, so whatever blocks
    // touches blocks this too.
    void press(std::string_view path) {
        auto* button = hall->root()->item<Button>(path);
        ASSERT_TRUE(button) << path;
        const Size size = button->size();
        tap(button->worldPoint({size.width / 2, size.height / 2}));
    }
    bool shown(std::string_view path) const { return hall->root()->item(path)->shown(); }

    Handle<EventHall> hall;
    std::vector<std::string> said;
    bool hasPages = true;
};

TEST_F(EventHallTest, ShowsOnePageAtATimeAndTellsIt) {
    open({.activities = {activity(3, HallActivity::Events, 4), activity(-2, HallActivity::Special),
                         activity(5, HallActivity::Events)}});
    EXPECT_THAT(heard(), ElementsAre("make 3", "show 3"));
    EXPECT_FALSE(shown("nd_buttons.btn_hot")) << "holds nothing";
    press("nd_buttons.btn_special");
    EXPECT_THAT(heard(), ElementsAre("leave 3", "make -2", "show -2"));
    hall->select(5);
    // Page 3 was made at the start and is kept: it is shown again without "make". Selecting the
    // page already on show does nothing.
    hall->select(3);
    hall->select(3);
    EXPECT_THAT(heard(), ElementsAre("leave -2", "make 5", "show 5", "leave 5", "show 3"));
    press("close_btn");
    app.play(2);
    EXPECT_FALSE(hall);
    // The page hears that it is left before the opener is called back.
    EXPECT_THAT(heard(), ElementsAre("leave 3", "handed on"));
    EXPECT_FALSE(log.has("/ui/")) << "a layout has faults";
}

TEST_F(EventHallTest, AsksAgainForAPageThatIsStillToCome) {
    hasPages = false;
    open({.activities = {activity(1, HallActivity::Hot), activity(2, HallActivity::Hot)}});
    hall->select(2);
    hasPages = true;
    hall->select(2);
    // A page that did not come is not remembered, so the next select asks for it once more.
    // Without a page nobody is told "show" or "leave".
    EXPECT_THAT(heard(), ElementsAre("make 1", "make 2", "make 2", "show 2"));
}

TEST_F(EventHallTest, TakesNoTouchWhileAPageCollects) {
    open({.activities = {activity(1, HallActivity::Hot), activity(2, HallActivity::Events)}});
    heard();
    const auto enable = [](bool enabled) {
        EventCenter::getInstance().pushEvent(EVENTNAMES::EVENT_AND_OFFER::SET_EVENTOFFER_TOUCH_ENABLED,
                                             Value::map({{"enabled", enabled}}));
    };
    enable(false);
    press("nd_buttons.btn_events");
    press("close_btn");
    // The lock must hold for the Back key as well as for the tab and the close button.
    app.input().keyReleased(Key::Back);
    app.play(2);
    ASSERT_TRUE(hall);
    EXPECT_THAT(heard(), ElementsAre());
    enable(true);
    press("nd_buttons.btn_events");
    EXPECT_THAT(heard(), ElementsAre("leave 1", "make 2", "show 2"));
    app.input().keyReleased(Key::Back);
    app.play(2);
    EXPECT_FALSE(hall);
}

TEST_F(EventHallTest, TheWeeklyBoxOpensOnceAWeek) {
    TestHeader header;
    User::getInstance().header = &header;
    // Sets the server's time, from which the week's end below is 60 seconds away.
    User::getInstance().oncmd("login", Value::map({{"user_id", 7}, {"server_time", 1'800'000'000}}));
    int opened = 0;
    const auto week = [&](bool collected) {
        return HallContent{
            .weekCollected = collected, .weekEnd = 1'800'000'000 + 60, .openBox = [&opened] { ++opened; }};
    };
    open(week(true));
    EXPECT_TRUE(shown("cd_disable_node.time_label"));
    press("box_btn");
    EXPECT_EQ(opened, 0);
    EXPECT_TRUE(shown("tip_node")) << "says why it stays closed";
    press("info_node.info_btn");
    EXPECT_FALSE(shown("tip_node"));
    // Carries the clock past those 60 seconds: the countdown goes and the box opens without a new
    // hall.
    app.play(70);
    EXPECT_FALSE(shown("cd_disable_node"));
    press("box_btn");
    EXPECT_EQ(opened, 1);
}

}
}

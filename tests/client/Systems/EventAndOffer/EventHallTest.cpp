/*
 * Opens the event hall with made-up activities and checks which pages it makes, shows and leaves,
 * and how its tabs, bars, touch lock and weekly box behave. The activities' callbacks write short
 * lines into a shared list, and heard() hands that list over and empties it, so a check sees just
 * what happened since the last one. Tests drive the hall through its own methods, through taps on
 * its buttons and through events, and then let time pass before they look.
 */
#include "src/Entrance/FeatureLists.h"
#include "src/Systems/EventAndOffer/EventHall.h"

#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/storage/Files.h"
#include "src/Event/EventCenter.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/client/UI/GameFixture.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>

#include <fstream>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

struct EventHallTest : GameFixture {
    // The callbacks keep a pointer to the fixture and their own copy of the name, so they stay
    // usable after this function returns. The id doubles as the name in the log: activity 3 writes
    // "make 3", "show 3" and "leave 3".
    HallActivity activity(int id, HallActivity::Category category, int news = 0) {
        const std::string name = std::to_string(id);
        return {.id = id,
                .category = category,
                .news = news,
                .page = [this, name]() -> Own<Node> {
                    said.push_back("make " + name);
                    // A null page stands for one whose content has not arrived yet.
                    return hasPages ? Node::create() : nullptr;
                },
                .focus = [this, name](
                             Node& page,
                             bool shown) { said.push_back((shown && page.visible() ? "show " : "leave ") + name); }};
    }
    // Lets a second pass so the hall has settled. The callback logs "handed on" when the dialog
    // gives way to what comes next.
    EventHall& open(HallContent content) {
        hall =
            openDialog(makeCreatorNode<EventHall>(std::move(content)), 0, [this] { said.emplace_back("handed on"); });
        app.play(1);
        return *hall;
    }
    std::vector<std::string> heard() { return std::exchange(said, {}); }
    void press(std::string_view path) {
        auto* button = hall->root()->item<Button>(path);
        // A missing button fails here, but the assertion leaves only this helper and the calling
        // test runs on.
        ASSERT_TRUE(button) << path;
        tap(button->worldPoint(button->size().center()));
    }
    bool shown(std::string_view path) const { return hall->root()->item(path)->shown(); }

    // Turns empty once the dialog is gone, which is how tests see that the hall has closed.
    Handle<EventHall> hall;
    std::vector<std::string> said;
    bool hasPages = true;
};

// A page is made on its first selection and kept: coming back to 3 logs no second "make 3". The
// old page is told to leave before the next is made or shown, and closing tells the last one too.
TEST_F(EventHallTest, ShowsOnePageAtATimeAndTellsIt) {
    open({.activities = {activity(3, HallActivity::Events, 4), activity(-2, HallActivity::Special),
                         activity(5, HallActivity::Events)}});
    EXPECT_THAT(heard(), ElementsAre("make 3", "show 3"));
    EXPECT_FALSE(shown("nd_buttons.btn_hot")) << "holds nothing";
    press("nd_buttons.btn_special");
    EXPECT_THAT(heard(), ElementsAre("leave 3", "make -2", "show -2"));
    hall->select(5);
    hall->select(3);
    // Selecting the page that is already shown must do nothing.
    hall->select(3);
    EXPECT_THAT(heard(), ElementsAre("leave -2", "make 5", "show 5", "leave 5", "show 3"));
    press("close_btn");
    app.play(2);
    EXPECT_FALSE(hall);
    EXPECT_THAT(heard(), ElementsAre("leave 3", "handed on"));
    EXPECT_FALSE(log.has("/ui/")) << "a layout has faults";
}

TEST_F(EventHallTest, AsksAgainForAPageThatIsStillToCome) {
    hasPages = false;
    open({.activities = {activity(1, HallActivity::Hot), activity(2, HallActivity::Hot)}});
    hall->select(2);
    hasPages = true;
    // Tab 2 is already selected, yet its page was null, so the hall must ask again instead of
    // ignoring the repeat.
    hall->select(2);
    EXPECT_THAT(heard(), ElementsAre("make 1", "make 2", "make 2", "show 2"));
}

TEST_F(EventHallTest, BringsTheSelectedTabIntoView) {
    HallContent content;
    // Each tab carries its own id as its news count, so the numbers on the dots tell which tabs
    // are in view.
    for (int id = 1; id <= 12; ++id) content.activities.push_back(activity(id, HallActivity::Hot, id));
    open(std::move(content));
    Node* list = hall->root()->item("left_tab_node.list_node");
    const auto numbers = [&] {  // on the red dots that can be seen
        std::vector<std::string> seen;
        // A std::function, because the lambda has to call itself for the children.
        const std::function<void(const Node&)> look = [&](const Node& node) {
            // Measured in the list's own space, where a dot counts as seen strictly between 0 and
            // the list's height.
            const float y = list->localPoint(node.worldPoint()).y;
            if (node.name() == "bfl_num" && y > 0 && y < list->size().height)
                seen.push_back(dynamic_cast<const Label&>(node).text());
            for (const auto& child : node.children()) look(*child);
        };
        look(*list);
        return seen;
    };
    EXPECT_THAT(numbers(), UnorderedElementsAre("1", "2", "3", "4", "5"));
    hall->select(12);
    // Five tabs fit, so bringing the twelfth into view leaves 8 to 12.
    EXPECT_THAT(numbers(), UnorderedElementsAre("8", "9", "10", "11", "12"));
    hall->setNews(12, 0);
    press("left_tab_node.arrow_top_btn");
    app.play(1);
    EXPECT_THAT(numbers(), UnorderedElementsAre("7", "8", "9", "10", "11"));
    hall->select(6);
    // Tab 6 lay just above the view of 7 to 11. The list moves by that one tab and no further.
    EXPECT_THAT(numbers(), UnorderedElementsAre("6", "7", "8", "9", "10"));
}

TEST_F(EventHallTest, ATabIsNamedByItsActivity) {
    const TempFolder folder;
    const std::string texts = folder / "language_english/src/English_EAO/";
    std::filesystem::create_directories(texts);
    // The stream is a temporary, so the file is written and closed at the end of this statement,
    // before the hall looks for it.
    std::ofstream(texts + "EAO_English_Language.json")
        << R"({"c_2": ["LUCKY", "WHEEL"], "c_2_9": ["XMAS"], "c_a2": ["MAIL"]})";
    app.files().addSearchPath(folder.path());

    // Id 2 with tid 1 has no c_2_1 and falls back to c_2, while tid 9 finds its own c_2_9. Id -2
    // is looked up as c_a2, with an a in place of the minus sign.
    open({.activities = {{.id = 2, .tid = 1}, {.id = 2, .tid = 9}, {.id = -2}}});
    std::vector<std::string> lines;
    const std::function<void(const Node&)> read = [&](const Node& node) {
        if (node.name().starts_with("label"))
            lines.push_back(node.name() + " " + dynamic_cast<const Label&>(node).text());
        for (const auto& child : node.children()) read(*child);
    };
    read(*hall->root()->item("left_tab_node.list_node"));
    // A name of one word must empty the second label, or the layout's own text would remain.
    EXPECT_THAT(lines, UnorderedElementsAre("label1 LUCKY", "label2 WHEEL", "label1 XMAS", "label2 ", "label1 MAIL",
                                            "label2 "));
}

TEST_F(EventHallTest, TakesNoTouchWhileAPageCollects) {
    open({.activities = {activity(1, HallActivity::Hot), activity(2, HallActivity::Events)}});
    // Drops the lines from opening the hall, so the check below can demand silence.
    heard();
    const auto enable = [](bool enabled) {
        EventCenter::getInstance().pushEvent(EVENTNAMES::EVENT_AND_OFFER::SET_EVENTOFFER_TOUCH_ENABLED,
                                             Value::map({{"enabled", enabled}}));
    };
    enable(false);
    press("nd_buttons.btn_events");
    press("close_btn");
    // The back key is a third way out beside tab and close button, and the lock has to cover it as
    // well.
    app.input().keyReleased(Key::Back);
    app.play(2);
    // Asserted, because the presses that follow reach through the handle.
    ASSERT_TRUE(hall);
    EXPECT_THAT(heard(), ElementsAre());
    enable(true);
    press("nd_buttons.btn_events");
    EXPECT_THAT(heard(), ElementsAre("leave 1", "make 2", "show 2"));
    app.input().keyReleased(Key::Back);
    app.play(2);
    EXPECT_FALSE(hall);
}

TEST_F(EventHallTest, TurnsTheDeviceBeforeItsPagesAreMade) {
    ScreenControl::getInstance().setScreenOrientation(true);
    HallActivity upright = activity(3, HallActivity::Events);
    upright.page = [this] {
        // Notes how the screen stands at the moment the page is made; a page made before the turn
        // would log "upright page". The namespace is spelled out because the fixture's member app
        // hides the function.
        said.emplace_back(ravo::app().view().portrait() ? "upright page" : "page");
        return Node::create();
    };
    open({.activities = {upright}});
    EXPECT_THAT(heard(), ElementsAre("page", "show 3"));
    hall->hide();
    // Hiding the hall gives the device back the way it was held before.
    EXPECT_TRUE(ravo::app().view().portrait());
}

TEST_F(EventHallTest, ItsBarsKeepToTheEdgesOfTheWindow) {
    open({.activities = {activity(3, HallActivity::Events)}});
    const auto fromTop = [this] {
        // Dividing by the hall's scale gives the distance in the hall's own units, so one number
        // can be compared across window sizes.
        return (ravo::app().view().size().height - hall->root()->item("close_btn")->worldPoint().y) /
               hall->node().scale().x;
    };
    const float drawn = fromTop();
    // Three window shapes, 4:3, 16:10 and 16:9; the button must keep its distance in each.
    for (const auto& [width, height] : {std::pair(1024, 768), {1280, 800}, {1280, 720}}) {
        ravo::app().view().setPixels(width, height);
        app.play(0.1);
        EXPECT_NEAR(fromTop(), drawn, 0.1f) << width << " x " << height;
    }
}

TEST_F(EventHallTest, TheWeeklyBoxOpensOnceAWeek) {
    TestHeader header;
    User::getInstance().header = &header;
    loadPlayerReplies();
    // The login's server time is the point from which the week's end, 60 seconds later, is counted
    // down.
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
    // 70 seconds carry the clock past the week's end. The collected mark then no longer holds the
    // box shut.
    app.play(70);
    EXPECT_FALSE(shown("cd_disable_node"));
    press("box_btn");
    EXPECT_EQ(opened, 1);
    // A new collected week with its end seven days after the login closes the box again, so the
    // count stays at 1.
    hall->setWeek(true, 1'800'000'000 + 7 * 86400);
    press("box_btn");
    EXPECT_EQ(opened, 1);
}

}
}

// Walks every entry of the registry: each rule answers, the card builds and does not grow, and its tap leads somewhere.
// The fixture fails on an exception, an unknown popup key and an unknown language key.

#include "engine/scene/Label.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"
#include "tests/client/Model/Mangler.h"

namespace ravo {
namespace {

struct AllCardsTest : LiveGame {
    static const auto& entries() { return ActivityRegistry::getInstance().entries(); }

    void logInWithEveryActivity() {
        logIn();
        std::vector<std::string> orders{"on all", "off calendar", "level 30"};
        // Entries whose id is zero or negative, such as the display ones, get no order.
        for (const ActivityConfigEntry& entry : entries())
            if (entry.id() > 0) orders.push_back("activity on " + entry.name + " tid=102 final_day=1 store_bonus=150");
        logIn(orders);
        play(5);
        // Closes what the login opened, so that tapAllCards does not count it as the answer to its
        // first card.
        closeDialogs();
    }

    // Calls the node itself before its children. The call should leave the tree as it is, since
    // the walk is still going through it; closeDialogs therefore collects first and hides later.
    static void visit(Node& node, const std::function<void(Node&)>& call) {
        call(node);
        for (const auto& child : node.children()) visit(*child, call);
    }

    static size_t countNodes(Node& node) {
        size_t count = 0;
        visit(node, [&count](Node&) { ++count; });
        return count;
    }

    static void askRules(const ActivityConfigEntry& entry) {
        // Rules are optional and empty when not given, so each is tested before it is asked.
        if (entry.enable_func) entry.enable_func();
        if (entry.end_time) entry.end_time();
        if (entry.show_lock) entry.show_lock();
        if (entry.no_show_lobby) entry.no_show_lobby();
        if (entry.ratio_handler) entry.ratio_handler(150, true, false);
        entry.popupDialog();
        for (const Package& package : entry.relatedPackages()) EXPECT_TRUE(isPackageKey(package.key)) << package.key;

        // An entry without a background adds an empty path, which passes the checks below.
        std::vector<std::string> paths{entry.bgFunc ? entry.bgFunc() : ""};
        if (entry.spineConfigFunc)
            for (const LobbyCardSpine& skeleton : entry.spineConfigFunc()) paths.push_back(skeleton.path);
        if (entry.showSpriteFunc)
            for (const LobbyCardSprite& sprite : entry.showSpriteFunc()) paths.push_back(sprite.path);
        for (const std::string& written : paths) {
            const std::string path = fillActivityPath(entry, written);
            // No placeholder may be left once the path is filled in. Nor may a step upwards get in
            // from a record, which WithNonsenseInTheRecords tries with "../x".
            EXPECT_TRUE(path.find("..") == path.npos && path.find('{') == path.npos) << path;
        }
    }

    static void buildCard(const ActivityConfigEntry& entry, LobbyCard::Form form) {
        LobbyCard& card = *scene()->addChild(std::make_unique<LobbyCard>(entry.id(), form));
        for (const LobbyCardRefresh& event : entry.eventList) {
            card.refresh(event);
            const size_t once = countNodes(card);
            // The first refresh may add nodes; the same event again must replace them. A card with
            // 12 nodes after the first must still have 12 after the second.
            card.refresh(event);
            EXPECT_EQ(countNodes(card), once) << event.name;
        }
        visit(card, [](Node& node) {
            const auto* label = dynamic_cast<const Label*>(&node);
            // Picks the labels that share a parent with a node named "button", which is how a
            // button's text is found here.
            if (label && label->parent()->childByName("button")) EXPECT_NE(label->text(), "") << "an empty button";
        });
        card.removeFromParent();
    }

    void buildAllCards() {
        for (const ActivityConfigEntry& entry : entries()) {
            SCOPED_TRACE(entry.name);
            askRules(entry);
            buildCard(entry, LobbyCard::Form::Display);
            // Only entries with a customized_func are built in the second form as well.
            if (entry.customized_func) buildCard(entry, LobbyCard::Form::AdSlot);
            play(0.001);
        }
    }

    /// Returns how many there were.
    int closeDialogs() {
        // Handles rather than pointers, because hiding one dialog may end another in the list; the
        // loop below skips those that are gone.
        std::vector<Handle<Dialog>> open;
        visit(*scene(), [&open](Node& node) {
            // A dialog already on its way out is not counted, so it can't pass for the answer to
            // the next tap.
            if (auto* dialog = dynamic_cast<Dialog*>(&node); dialog && !dialog->isHiding()) open.emplace_back(dialog);
        });
        for (const Handle<Dialog>& dialog : open)
            if (dialog) dialog->hide();
        popups().clear();
        if (!open.empty()) play(0.5);
        return static_cast<int>(open.size());
    }

    /// Of the cards that do more than open their own popup. Returns how many led to a dialog or into a slot.
    int tapAllCards() {
        // Gathered before the first tap, since a tap may lead to a new login in the middle of the
        // second loop.
        std::vector<int> ids;
        for (const ActivityConfigEntry& entry : entries())
            if (entry.touchFunc || activityWays().lobbyDisplayAction(entry.id())) ids.push_back(entry.id());
        int answered = 0;
        for (const int id : ids) {
            SCOPED_TRACE(activityCenter().getActivityName(id));
            LobbyCard& card = *scene()->addChild(std::make_unique<LobbyCard>(id));
            card.touch();
            // The card goes before time moves on, so whatever its tap started has to finish
            // without it.
            card.removeFromParent();
            play(0.6);
            const bool hasLeft = !isInLobby();
            if (hasLeft) logIn();
            // closeDialogs stands first so that it runs even when the lobby was left; the other
            // way round, || would skip it and leave dialogs open for the next card. Each card adds
            // at most one.
            answered += closeDialogs() > 0 || hasLeft;
        }
        return answered;
    }
};

TEST_F(AllCardsTest, WithoutData) {
    logIn();
    buildAllCards();
    // The count is ignored: without running activities a tap may lead nowhere, but it must not
    // fail.
    tapAllCards();
}

TEST_F(AllCardsTest, WithEveryActivityRunning) {
    logInWithEveryActivity();
    buildAllCards();
    // A lower bound, so that the test can't pass when most taps silently do nothing.
    EXPECT_GT(tapAllCards(), 40);
}

TEST_F(AllCardsTest, WithNonsenseInTheRecords) {
    logInWithEveryActivity();
    // Shared with the route's handler, which may outlive this test's body.
    const auto truth = std::make_shared<Value>();
    systems().addRoutes({{"keepalive", [truth](const Value& reply) {
                              // Keeps the first reply only, so the altered replies sent below
                              // under the same command can't take its place.
                              if (!*truth) *truth = reply;
                          }}});
    step("server clock 0");
    play(1);
    ASSERT_TRUE(truth->has("store_info"));
    // Taken out before the mangling and set anew for each record, so the handwritten activity
    // records arrive exactly as written.
    truth->erase("daily_config");

    Mangler mangle;
    // The first has an end time of the wrong type. The other two end far in the future, so their
    // activities count as running and the odd values in the other fields get read.
    for (const char* record :
         {R"({"end_time": "x"})",
          R"({"end_time": 4e9, "tid": "../x", "final_day": [], "prize_type": {}, "activity_name": "../x"})",
          R"({"end_time": 4e9, "tid": -1e300, "final_day": 1, "prize_type": "../x"})"}) {
        SCOPED_TRACE(record);
        Value records = Value::list();
        // Every entry gets the same record under its own id, so each card meets the nonsense.
        for (const ActivityConfigEntry& entry : entries()) records.push(json::parse(record).set("type", entry.id()));
        systems().oncmd("keepalive", mangle(*truth).set("daily_config", Value::map({{"activity", records}})));
        buildAllCards();
    }
    tapAllCards();
}

}
}

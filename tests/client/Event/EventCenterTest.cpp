/*
 * Checks who is called, in what order and for how long, when a named event is pushed to its
 * observers. Most tests register handlers under a tag or for a node in a fresh EventCenter; the
 * handlers append words to one shared list, which push clears before sending and returns
 * afterwards. Several tests change the registrations or end a node while a push is still running.
 * The last two look at the text of the event names and at EventWrapper, whose listeners hear other
 * wrappers but not the center.
 */
#include "src/Event/EventCenter.h"

#include "src/Event/EventWrapper.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

struct EventCenterTest : testing::Test {
    EventCenter center;
    // Held by pointer so that a test can end a node early with reset(), even from inside a
    // handler.
    std::unique_ptr<Tracked> node = std::make_unique<Tracked>(), other = std::make_unique<Tracked>();
    std::vector<std::string> calls;
    EventCall say(std::string word) {
        // The data's text follows the word without a space: "tag" pushed with 5 gives "tag5", and
        // a push without data leaves just the word.
        return [this, word](const Value& data) { calls.push_back(word + data.asText()); };
    }
    std::vector<std::string> push(std::string_view name = "E", Value data = {}) {
        calls.clear();
        center.pushEvent(name, std::move(data));
        return calls;
    }
};

TEST_F(EventCenterTest, ReachesEachObserverOfTheNameOnce) {
    center.registerEvent("E", "tag", say("replaced"));
    center.registerEvent("E", "tag", say("tag"));
    center.registerEvent("E", "tag 2", say("tag 2 "));
    center.registerEvent("F", "tag", say("another event"));
    center.registerObjectEvent("E", say("replaced"), node.get());
    center.registerObjectEvent("E", say("node"), node.get());
    // The order among tags is left open, so only the set is compared here; the next check fixes
    // that the node's observer comes after them.
    EXPECT_THAT(push("E", 5), UnorderedElementsAre("tag5", "tag 2 5", "node5"));
    EXPECT_EQ(calls.back(), "node5");
    EXPECT_THAT(push("nobody observes it"), IsEmpty());
}

TEST_F(EventCenterTest, IgnoresWhatIsIncomplete) {
    center.registerEvent("", "tag", say("x"));
    center.registerEvent("E", "", say("x"));
    center.registerEvent("E", "tag", nullptr);
    center.registerObjectEvent("E", say("x"), nullptr);
    // Taken while the node lives, so after the reset it refers to something that is gone, which is
    // a different case from the null above.
    const Owner gone = node.get();
    node.reset();
    center.registerObjectEvent("E", say("x"), gone);
    center.removeEvent("E", "unknown");
    EXPECT_THAT(push(), IsEmpty());
    EXPECT_THAT(push(""), IsEmpty());
}

TEST_F(EventCenterTest, RemovesByNameTagAndNode) {
    const auto fill = [this] {
        for (const char* name : {"E", "F"}) {
            center.registerEvent(name, "tag", say("tag"));
            center.registerObjectEvent(name, say("node"), node.get());
        }
    };
    fill();
    center.removeEvent("E", "tag");
    EXPECT_THAT(push("E"), ElementsAre("node"));
    center.removeObjectEvent("E", node.get());
    EXPECT_THAT(push("E"), IsEmpty());
    EXPECT_THAT(push("F"), ElementsAre("tag", "node"));
    // F still has both observers at this point. Registering them again replaces them, so nothing
    // is called twice.
    fill();
    // Takes no event name: the tag goes from E and F alike, which the last check on F depends on.
    center.removeTag("tag");
    EXPECT_THAT(push("E"), ElementsAre("node"));
    center.removeObject(node.get());
    EXPECT_THAT(push("E"), IsEmpty());
    EXPECT_THAT(push("F"), IsEmpty());
}

TEST_F(EventCenterTest, ObserversChangeWhoIsCalledWhileAPushRuns) {
    // Whichever tag comes first: it removes one of the others, replaces one, and adds some.
    const auto first = [&](const std::string& itself, const std::string& removed, const std::string& replaced) {
        // The strings are captured by copy, because the parameters are references that end before
        // the handler runs.
        return [=, this] {
            if (!calls.empty()) return;
            calls.push_back(itself);
            center.removeEvent("E", removed);
            center.registerEvent("E", replaced, say("replacement"));
            center.registerEvent("E", itself, say("itself, from the next push on"));
            center.registerEvent("E", "new", say("new"));
            center.registerObjectEvent("E", say("node"), node.get());
        };
    };
    center.registerEvent("E", "a", first("a", "b", "c"));
    center.registerEvent("E", "b", first("b", "c", "a"));
    center.registerEvent("E", "c", first("c", "a", "b"));
    // If "a" runs first, "b" is gone before its turn, "c" already answers as "replacement", and
    // "new" waits for the next push. The node's observer is still reached although it was added
    // during this one.
    EXPECT_THAT(push(), ElementsAre(testing::AnyOf("a", "b", "c"), "replacement", "node"));
    EXPECT_THAT(push(), UnorderedElementsAre("itself, from the next push on", "replacement", "new", "node"));
}

TEST_F(EventCenterTest, ANodeThatGoesTakesItsObserverAlong) {
    // Its use count shows how many handlers are still kept: one for the test's own pointer and one
    // for each handler that captured it.
    const auto shared = std::make_shared<int>();
    center.registerObjectEvent(
        "E",
        [this, shared] {
            other.reset();
            calls.push_back("node");
        },
        node.get());
    center.registerObjectEvent(
        "E",
        [this, shared] {
            node.reset();
            calls.push_back("other");
        },
        other.get());
    EXPECT_EQ(push().size(), 1u);  // the first one ended the other
    // The test's pointer and the surviving observer's. The handler whose node went has been
    // released.
    EXPECT_EQ(shared.use_count(), 2);
    node.reset();
    other.reset();
    EXPECT_THAT(push(), IsEmpty());
    EXPECT_EQ(shared.use_count(), 1);

    // Also where the event is never pushed.
    for (int i = 0; i < 1000; ++i) {
        const Tracked shortLived;
        center.registerObjectEvent(
            "F", [shared] {}, &shortLived);
    }
    // All 1000 nodes are dead by now. Registering has to clear away old observers as it goes,
    // though a few may remain until cleanObjectEvent.
    EXPECT_LT(shared.use_count(), 10);
    center.cleanObjectEvent("F");
    EXPECT_EQ(shared.use_count(), 1);
}

TEST_F(EventCenterTest, APushInsideAPushEndsFirst) {
    center.registerEvent("E", "outer", [this] {
        calls.push_back("outer");
        // True only in the outermost run, which keeps the nesting at one level.
        if (calls.size() == 1) center.pushEvent("E");
        center.removeTag("outer");  // while it runs, twice over
        calls.push_back("end");
    });
    center.registerObjectEvent("E", say("node"), node.get());
    // The inner push runs through to its node before the outer handler reaches "end". Its handler
    // has removed the tag by then, yet the outer run finishes and goes on to the node as well.
    EXPECT_THAT(push(), ElementsAre("outer", "outer", "end", "node", "end", "node"));
    EXPECT_THAT(push(), ElementsAre("node"));
}

TEST_F(EventCenterTest, AFailureLeavesThePushAndNothingElse) {
    center.registerEvent("E", "tag", [] { throw std::runtime_error("no coins"); });
    center.registerObjectEvent("E", say("node"), node.get());
    // The exception passes out of pushEvent before the node's turn, so the list stays empty. The
    // later push shows that the center still works after it.
    EXPECT_THROW(push(), std::runtime_error);
    EXPECT_THAT(calls, IsEmpty());
    center.removeTag("tag");
    EXPECT_THAT(push(), ElementsAre("node"));
}

TEST_F(EventCenterTest, ATagWhoseHandlerIsGoneFallsSilent) {
    // The optional last argument ties a tagged observer to the life of a node, as
    // registerObjectEvent does.
    center.registerEvent("E", "tag", say("tag"), node.get());
    EXPECT_THAT(push(), ElementsAre("tag"));
    node.reset();
    EXPECT_THAT(push(), IsEmpty());
}

TEST(EventNames, AreTheirGroupADotAndTheirName) {
    EXPECT_EQ(EVENTNAMES::WELCOME_UPGRADE::PURCHASE, "WELCOME_UPGRADE.PURCHASE");
    EXPECT_EQ(EVENTNAMES::ACTIVITY_THEME::WT_SIDE_SHOW, "ACTIVITY_THEME.WT_SIDE_SHOW");
}

TEST(EventWrapper, HasListenersOfItsOwn) {
    App app({.draws = false});
    std::vector<std::string> calls;
    EventWrapper first, second;
    first.addEventListener("E", [&] { calls.push_back("replaced"); });
    first.addEventListener("E", [&] { calls.push_back("first"); });
    second.addEventListener("E", [&](const Value& data) { calls.push_back("second" + data.asText()); });
    EventCenter::getInstance().registerEvent("E", "tag", [&] { calls.push_back("center"); });
    first.dispatchEvent("E", 3);
    // A dispatch reaches the other wrapper's listener too, but not the center's observer of the
    // same name. Registering twice replaces only within one wrapper.
    EXPECT_THAT(calls, UnorderedElementsAre("first", "second3"));
    first.removeAllEventListeners();
    second.removeEventListenerbyName("E");
    second.dispatchEvent("E");
    EXPECT_EQ(calls.size(), 2u);
}

}
}

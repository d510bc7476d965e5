/*
 * Pins the life cycle, lookup and message rules of view components on small trees without a game.
 * NotingComponent writes down its hooks as words, so a whole order of calls is compared as one
 * string. Components added to a running view catch up inside addComponent, which is why the
 * message test clears all notes before it sends.
 */
#include "src/Systems/ChallengePage/ViewComponent.h"

#include <gtest/gtest.h>

namespace ravo {

namespace {

struct NotingComponent : ComponentBase {
    std::string notes;
    void enter() {
        setComType(ComponentType::MAIN);
        runHook(Hook::Init);
        runHook(Hook::Start);
    }
    void update() { runHook(Hook::Update, 0.1); }
    void onInit() override { notes += "init "; }
    void onStart() override { notes += "start "; }
    void onEnable() override { notes += "enable "; }
    void onDisable() override { notes += "disable "; }
    void onLastUpdate() override { notes += "first "; }
    void onUpdate(double) override { notes += "update "; }
    void onMessage(ViewMessage& message) override { notes += message.getID() + " "; }
};
// Empty, but a class of its own: lookup goes by the exact class, so a WantedComponent is not found
// as a NotingComponent.
struct WantedComponent : NotingComponent {};
struct MissingComponent : NotingComponent {};

struct CountedComponent : ComponentBase {
    explicit CountedComponent(int& destroyed) : destroyed(destroyed) {}
    void onDestory() override { ++destroyed; }
    int& destroyed;
};

}

TEST(ChallengeViewComponent, ALateComponentCatchesUp) {
    NotingComponent view;
    auto& early = view.addComponent<NotingComponent>();
    view.enter();
    view.setEnable(true);
    // The repeated call must leave no second enable in the notes.
    view.setEnable(true);
    view.setEnable(false);
    view.update();
    view.update();
    EXPECT_EQ(view.notes, "init start enable disable first update update ");
    EXPECT_EQ(early.notes, "init start first update update ");
    EXPECT_EQ(view.addComponent<NotingComponent>().notes, "init start disable enable first update ");
}

TEST(ChallengeViewComponent, ComponentsAreFoundAndRemovedByClass) {
    ComponentBase view;
    int first = 0, others = 0;
    view.addComponent<CountedComponent>(first);
    view.addComponent<CountedComponent>(others);
    auto& last = view.addComponent<CountedComponent>(others);
    view.addComponent<WantedComponent>();
    EXPECT_EQ(view.getComponent<CountedComponent>(), &last);
    EXPECT_EQ(view.getComponent<NotingComponent>(), nullptr);
    // Without the flag the oldest match goes, so first is counted; with true the two others go as
    // well.
    view.removeComponent<CountedComponent>();
    EXPECT_EQ(std::pair(first, others), std::pair(1, 0));
    view.removeComponent<CountedComponent>(true);
    EXPECT_EQ(others, 2);
    EXPECT_NE(view.getComponent<WantedComponent>(), nullptr);
}

TEST(ChallengeViewComponent, MessagesFindTheirReceivers) {
    NotingComponent view;
    view.enter();
    auto& sender = view.addComponent<NotingComponent>();
    auto& deep = sender.addComponent<WantedComponent>();
    auto& near = view.addComponent<WantedComponent>();
    for (NotingComponent* each : std::initializer_list<NotingComponent*>{&view, &sender, &deep, &near})
        each->notes.clear();
    int unread = 0;
    const auto count = [&](const ViewMessage& message) { unread += !message.isReaded(); };
    sender.sendOneToOneMsg<WantedComponent>("one", count);
    // Nobody receives this, as the notes below show, yet it does not count as unread; a message to
    // a class missing from the tree does.
    sender.sendOneToOneMsg<NotingComponent>("own class", count);
    EXPECT_EQ(unread, 0);
    sender.sendOneToOneMsg<MissingComponent>("lost", count);
    EXPECT_EQ(unread, 1);
    sender.sendOneToAllMsg("all");
    // deep's direct parent is sender, also a NotingComponent, but the message passes it by and
    // reaches view.
    deep.sendOneToOneMsg<NotingComponent>("up");
    EXPECT_EQ(near.notes, "one all ");
    EXPECT_EQ(deep.notes, "all ");
    EXPECT_EQ(view.notes, "up ");
    EXPECT_EQ(sender.notes, "");
}

}

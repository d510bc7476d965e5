#include "src/Systems/ChallengePage/ViewComponent.h"

#include <gtest/gtest.h>

namespace ravo {

namespace {

struct NotingComponent : ComponentBase {
    std::string notes;
    void enter() {
        runHook(Hook::Init);
        runHook(Hook::Start);
    }
    void onInit() override { notes += "init "; }
    void onStart() override { notes += "start "; }
    void onMessage(ViewMessage& message) override { notes += message.id + " "; }
};
struct WantedComponent : NotingComponent {};
struct MissingComponent : NotingComponent {};

}

TEST(ChallengeViewComponent, ALateComponentCatchesUp) {
    NotingComponent view;
    view.enter();
    EXPECT_EQ(view.addComponent<NotingComponent>().notes, "init start ");
}

TEST(ChallengeViewComponent, MessagesFindTheirReceivers) {
    NotingComponent view;
    auto& sender = view.addComponent<NotingComponent>();
    auto& deep = sender.addComponent<WantedComponent>();
    auto& near = view.addComponent<WantedComponent>();
    int done = 0;
    sender.sendOneToOneMsg<WantedComponent>({"one", {}, [&] { ++done; }});
    EXPECT_EQ(done, 0);
    sender.sendOneToOneMsg<MissingComponent>({"lost", {}, [&] { ++done; }});
    EXPECT_EQ(done, 1);
    sender.sendOneToAllMsg({"all"});
    EXPECT_EQ(near.notes, "one all ");
    EXPECT_EQ(deep.notes, "all ");
    EXPECT_EQ(view.notes + sender.notes, "");
}

}

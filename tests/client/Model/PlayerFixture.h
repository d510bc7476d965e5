/*
 * Sets up one App that does not draw, the shared User, a header that keeps the last values it was
 * told, and two lists that the tests read back. Replies go into User::oncmd as parsed JSON. What
 * follows from them lands in calls once noteCalls() has put the noting modules in place, and in
 * events for the names given to noteEvents(). Both have to be called before the reply whose
 * effects are to be seen.
 */
#pragma once
// A player in an App of his own, a header that only remembers, and modules that note what they are handed.

#include "engine/base/Log.h"
#include "src/Controllers/SystemController.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "tests/client/Model/NotingModules.h"
#include "tests/client/NoFaults.h"

#include <gmock/gmock.h>

namespace ravo {

struct TestHeader : HeaderWidget {
    // Begins at -1, so that a balance nobody has set can be told from one that was set to 0.
    double coins = -1, chips = -1;
    int level = 0, vipLevel = 0, chipUpdates = 0;
    Exp exp;
    void setCoins(double balance) override { coins = balance; }
    void addCoins(double oldBalance, double delta) override { coins = oldBalance + delta; }
    void updateChipsCount() override { ++chipUpdates; }
    void setLevel(int next) override { level = next; }
    void setVipLevel(int next) override { vipLevel = next; }
    void setExp(const Exp& next) override { exp = next; }
    float flyCoins(Vec2, double balanceBefore, double amount, Node*, Vec2) override {
        coins = balanceBefore + amount;
        return 0;
    }
    float flyChips(Vec2, double, double, Node*, Vec2) override { return 0; }
};

class PlayerFixture : public testing::Test {
protected:
    // The body runs after the members are built, so the replies are loaded when the App already
    // exists.
    PlayerFixture() { loadPlayerReplies(); }
    App app{{.draws = false}};
    log::Capture log;
    NoFaults faults;
    User& user = User::getInstance();
    TestHeader header;

    void login(const char* reply = R"({"user_id": 7, "coins": 1000, "level": 5, "experience": 13800, "chips": 3})") {
        user.oncmd("login", json::parse(reply));
    }
    void reply(std::string_view cmd, const char* text) { user.oncmd(cmd, json::parse(text)); }

    /// Every call from here on, as "Controller.operation[arguments]", in order.
    std::vector<std::string>& noteCalls() {
        noting::replaceAll();
        // These routes mark the place in the order at which the systems get a reply, between the
        // calls of the modules.
        for (const std::string command : {"login", "keepalive", "collect_store"})
            systems().addRoutes({{command, [this, command](const Value&) { calls.push_back("systems " + command); }}});
        return calls;
    }
    std::vector<std::string> callsOf(std::string_view name) const {
        std::vector<std::string> some;
        for (const std::string& call : calls)
            if (call.starts_with(name)) some.push_back(call);
        return some;
    }
    // A reference to the list that the noting modules write to: clearing it here empties it for
    // them too.
    std::vector<std::string>& calls = noting::Calls::getInstance().all;

    std::vector<std::string>& noteEvents(std::initializer_list<std::string_view> names) {
        // The receivers keep the view and not a copy of the text, so a name has to outlive them.
        for (const std::string_view name : names)
            EventCenter::getInstance().registerEvent(name, "test", [this, name](const Value& data) {
                events.push_back(std::string(name) + (data ? " " + data.asText() : ""));
            });
        return events;
    }
    std::vector<std::string> events;
};

}

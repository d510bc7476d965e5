/*
 * Checks what the client posts to its log collector: the fields of a record, what is removed from
 * it, and how floods are held back. The local server parses each post into a list under a lock,
 * and next() runs frames until one is there. The limits depend on time, so the tests jump ahead
 * with a single frame of 61 seconds.
 */
#include "src/Common/Reports.h"

#include "engine/base/Guard.h"
#include "src/Common/RavoState.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Model/User.h"
#include "tests/client/Network/HttpFixture.h"

namespace ravo {
namespace {

struct ReportsTest : HttpFixture {
    std::mutex lock;
    std::vector<Value> posts;

    ReportsTest() {
        server.handle("POST", "/send_qd_log", [this](const HttpServer::Request& request) {
            const std::lock_guard holding(lock);
            posts.push_back(json::parse(request.body));
            return HttpServer::Answer{};
        });
        state().logCollector = server.url("");
        // Called for its effect alone: the faults below are reported without naming it.
        Reports::getInstance();
    }
    size_t count() {
        const std::lock_guard holding(lock);
        return posts.size();
    }
    // Returns the first post and drops the others that arrived with it. If none comes in time, the
    // check fails and the result is an empty value.
    Value next() {
        EXPECT_TRUE(framesUntil([this] { return count() > 0; }));
        const std::lock_guard holding(lock);
        const Value first = posts.empty() ? Value() : posts.front();
        posts.clear();
        return first;
    }
};

TEST_F(ReportsTest, AFaultOfAnyThreadIsOneRecordAboutThePlayer) {
    faults.expect("lobby: no such node");
    faults.expect("worker: can't read");
    // Joined at once, so the fault is already reported when next() starts to run frames.
    std::thread([] { guard("worker", [] { throw std::runtime_error("can't read 'x'"); }); }).join();
    const Value early = next();
    EXPECT_EQ(early["sourcetype"].text(), "client");
    EXPECT_EQ(early["mode"].asInt(), 1);
    const Value& msg = early["msg"];
    EXPECT_EQ(msg["step"].text(), "scriptError");
    // Single quotes become double ones, the apostrophe in "can't" included.
    EXPECT_EQ(msg["bug"].text(), "[ (Hot_version=400)\nSCRIPT ERROR: worker: can\"t read \"x\"\n]");
    // Before the login there is no player, so the record carries these defaults.
    EXPECT_EQ(json::write(Value::list({msg["id"], msg["c"], msg["lv"], msg["rt"], msg["_ts"], msg["p"]})),
              R"(["0",0,0,1,0,1])");

    loadPlayerReplies();
    // The login supplies the fields: register_time becomes "rt" and server_time becomes "_ts".
    User::getInstance().oncmd("login",
                              json::parse(R"({"user_id": 7, "coins": 1000, "level": 5, "server_time": 1800000000,
                                                       "register_time": 1700000000})"));
    reportFault("lobby", "no such node");
    const Value later = next()["msg"];
    EXPECT_EQ(json::write(Value::list({later["id"], later["c"], later["lv"], later["rt"], later["_ts"]})),
              R"(["7",1000,5,1700000000,1800000000])");
}

TEST_F(ReportsTest, NeitherSecretsNorFloodsReachTheCollector) {
    send_codeInfo(Splunk_Type::ACTION,
                  json::parse(R"({"current": "login", "credential": "x", "more": {"token": "y"}})"));
    const Value action = next()["msg"];
    EXPECT_EQ(action["step"].text(), "action");
    EXPECT_FALSE(action.contains("credential"));
    // The token is removed inside the nested map too, which stays behind empty.
    EXPECT_EQ(json::write(action["more"]), "{}");

    // The same in every frame: once, then with the number of those left out.
    const auto report = [] {
        libDebug::reportClientError(REPORT_CLIENT_ERROR::DATA_ERROR, Value::map({{"msg", "bad"}}));
    };
    for (int i = 0; i < 500; ++i) report();
    EXPECT_EQ(next()["msg"]["kind"].text(), "DATA_ERROR");
    // The first of the 500 was sent; the next one after the pause carries the 499 held back.
    app.frame(61);
    report();
    EXPECT_EQ(next()["msg"]["repeated"].asInt(), 499);

    // Starts a new period, so the records sent above do not count against the limit.
    app.frame(61);
    // These all differ, so it is their number that is limited: 60 go out, and the first record
    // after the pause reports the other 440.
    for (int i = 0; i < 500; ++i) send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", i}}));
    ASSERT_TRUE(framesUntil([this] { return count() >= 60; }));
    app.frame(61);
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", "last"}}));
    ASSERT_TRUE(framesUntil([this] { return count() >= 61; }));
    EXPECT_EQ(posts.size(), 61);
    EXPECT_EQ(posts.back()["msg"]["left_out"].asInt(), 440);
}

TEST_F(ReportsTest, SeveralRecordsGoInOnePost) {
    send_muti_logs(json::parse(R"([{"step": "action", "current": "a"}, {"step": "record", "pid": 3}])"));
    const Value both = next()["msg"];
    ASSERT_EQ(both.size(), 2);
    EXPECT_EQ(both[1]["step"].text(), "record");
    // Records sent together share one uuid.
    EXPECT_EQ(both[1]["uuid"], both[0]["uuid"]);
}

}
}

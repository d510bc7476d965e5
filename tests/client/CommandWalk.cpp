/*
 * Walks commands through a live client and server and checks what comes back. For each row,
 * walkCommands has exchange log in and send the command, first on a good line and then under three
 * faults, and expectSettled checks the outcome; pushNonsense ends the row with spoiled replies.
 * The good exchange must come first, since its payload and reply are used by the later steps.
 */
#include "tests/client/CommandWalk.h"

#include "server/GameServer.h"
#include "src/Controllers/SystemController.h"
#include "src/UI/PopupController.h"

#include <gmock/gmock.h>

#include <memory>

namespace ravo {

void CommandWalk::walkCommands(const std::vector<CommandRow>& rows) {
    for (const CommandRow& row : rows) {
        SCOPED_TRACE(row.command);
        const std::vector<Value> replies = exchange(row, "");
        // Ends the whole walk, because the payload below and the nonsense at the end need a
        // command that got through.
        ASSERT_FALSE(replies.empty()) << "no reply reached the routes: not sent, or refused";
        std::vector<std::string> fields;
        const Value payload = sent(row.command).back();
        for (const auto& [name, value] : payload.fields()) fields.emplace_back(name);
        EXPECT_THAT(fields, testing::UnorderedElementsAreArray(row.fields));
        expectSettled(row, replies);

        for (const std::string fault : {"repeat", "cut before", "cut after"}) {
            SCOPED_TRACE(fault);
            const std::vector<Value> heard = exchange(row, fault);
            // A repeated command still gets its answer, so it must settle even where resend is
            // false; only the two cuts may lose it.
            if (row.resend || fault == "repeat")
                expectSettled(row, heard);
            else
                EXPECT_TRUE(heard.empty()) << "it was sent again";
        }
        pushNonsense(row.command, replies.front());
    }
}

std::vector<Value> CommandWalk::exchange(const CommandRow& row, const std::string& fault) {
    constexpr double kPatience = 8;  // seconds for a flight and a reconnect
    logIn(row.orders);
    // Shared with the route, which can outlive this function and would otherwise write into a dead
    // vector.
    const auto heard = std::make_shared<std::vector<Value>>();
    systems().addRoutes({{row.command, [heard](const Value& reply) { heard->push_back(reply); }}});
    // Given after the login, right before the command that it is meant to hit.
    if (!fault.empty()) order(fault + " " + row.command);
    row.send();
    for (double waited = 0; waited < kPatience && heard->empty(); waited += 0.5) play(0.5);
    // Leaves time for a second reply to show up, which the count in expectSettled then catches.
    play(0.5);
    return *heard;
}

void CommandWalk::expectSettled(const CommandRow& row, const std::vector<Value>& replies) {
    constexpr int kMostPopups = 5;
    EXPECT_EQ(replies.size(), 1) << "replies that reached the routes";
    if (row.finish) row.finish();
    // Five back keys at most, so a popup that refuses to close cannot hang the test.
    for (int i = 0; i < kMostPopups && !popups().isFree(); ++i) {
        step("back");
        play(3);
    }
    step("expect ledger");
}

/// A handler that throws is a fault, which fails the test.
void CommandWalk::pushNonsense(const std::string& command, const Value& reply) {
    // Each kind of nonsense is pushed twice: in place of the whole reply, then as the value of
    // each field under its right name, which gets past a check of the names alone.
    for (const Value& nonsense : {Value(), Value("soon"), Value(-1), Value::list({Value::list()}), Value::map()}) {
        Value spoiled = Value::map();
        for (const auto& [name, value] : reply.fields()) spoiled.set(name, nonsense);
        gameServer().push(command, nonsense);
        gameServer().push(command, spoiled);
        play(0.2);
    }
}

}

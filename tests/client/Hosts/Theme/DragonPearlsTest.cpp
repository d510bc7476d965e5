// Dragon Pearls: pearls hold and are paid once, and the wheel stops where the server says.

#include "rig/Journey.h"
#include "src/UI/LuckyWheel.h"
#include "tests/client/Hosts/Theme/MachineRig.h"

namespace ravo {
namespace {

using testing::ElementsAre;

// Columns and rows count from one, the column from the left of the list that the server would
// send.
struct Pearl {
    int col, row, coins;
};
using Pearls = std::vector<Pearl>;

/// Pearls among symbols that win nothing.
Value withPearls(const Pearls& pearls) {
    Value columns = Value::list(), up = Value::list(), places = Value::list();
    for (int col = 1; col <= 5; ++col) {
        Value column = Value::list();
        for (int row = 1; row <= 4; ++row) {
            const bool isPearl =
                std::ranges::any_of(pearls, [&](const Pearl& at) { return at.col == col && at.row == row; });
            // The other cells carry their column's number. With a pearl in row 4, column 2 reads
            // 2, 2, 2, 11, so no symbol but the pearl appears in two columns.
            column.push(isPearl ? 11 : col);
        }
        columns.push(column);
        up.push(Value::list({1}));
    }
    for (const Pearl& pearl : pearls) places.push(Value::list({pearl.col, pearl.row, pearl.coins}));
    return Value::map({{"item_list", columns}, {"item_list_up", up}, {"pearls", places}});
}

struct DragonPearlsTest : MachineRig {
    DragonPearlsTest() : MachineRig(103) {}

    void begin(Value result) {
        ctl->spin().toSpin();
        // The request has to go out before it can be answered.
        frames();
        reply(BATCH_SPIN, Value::map({{"list", Value::list({std::move(result)})}}));
    }
    /// What the sign above the reels says, one after the other, until the spin is over.
    std::vector<std::string> readSign() {
        std::vector<std::string> texts;
        // Looks every tenth of a second and gives up after 60, so a spin that hangs fails the test
        // instead of blocking it. A text is noted only when it differs from the last one.
        for (double left = 60; left > 0 && ctl->spin().inSpinProcessing(); left -= 0.1) {
            play(0.1);
            const Node* sign = findShown("sign");
            const std::string text = sign ? sign->item<Label>("text")->text() : "";
            if (!text.empty() && (texts.empty() || texts.back() != text)) {
                // Marks in the notes when the sign first spoke, which places the respins among the
                // wins that roll up.
                if (texts.empty()) said("respins");
                texts.push_back(text);
            }
        }
        return texts;
    }
};

TEST_F(DragonPearlsTest, PearlsHoldUntilNothingNewComesAndAreThenPaid) {
    const Pearls first{{1, 1, 50}, {1, 2, 100}, {2, 4, 50}, {3, 1, 200}, {4, 4, 50}, {5, 2, 50}};
    Pearls more = first;
    more.push_back({5, 4, 400});
    Value result = withPearls(first);
    result.set("theme_info", Value::map({{"pearls", result["pearls"]}}))
        .set("theme_respin", Value::map({{"boards", Value::list({withPearls(first), withPearls(more), withPearls(more),
                                                                 withPearls(more), withPearls(more)})},
                                         {"win", 900}}))
        .set("spin_wheel", Value::map({{"slices", Value::list({200, 300})}, {"stop", 1}, {"win", 300}}))
        .set("base_win", 100)
        .set("total_win", 1300);
    begin(result);
    // The count falls to 1, the new pearl sets it back to 3, and three boards without news bring
    // it to 0. The payment then adds up pearl by pearl, column by column: 50, then 150 with the
    // 100, and so on to 500, and the late pearl's 400 makes 900.
    EXPECT_THAT(readSign(), ElementsAre("RESPINS 3", "RESPINS 2", "RESPINS 1", "RESPINS 3", "RESPINS 2", "RESPINS 1",
                                        "RESPINS 0", "50", "150", "200", "400", "450", "500", "900"));
    std::erase_if(said, [](const std::string& what) { return !what.starts_with("r"); });
    // The base win of 100 and the wheel's 300 are counted before the respins, whose 900 start from
    // 400. Together they are the total of 1300.
    EXPECT_THAT(said, ElementsAre("roll 0+100", "roll 100+300", "respins", "roll 400+900"));
    EXPECT_EQ(user.coins, 10000 - 100 + 1300);
    EXPECT_EQ(board(), readBoard(withPearls(more)["item_list"]));
    EXPECT_FALSE(findShown("sign"));
}

// Each record lacks something or points outside its range: no boards, boards that are no maps,
// pearls off the grid, a wheel without slices or a stop beyond them. The spin must still end
// within 40 seconds and pay the 300 of total_win.
TEST_F(DragonPearlsTest, ABrokenFeatureEndsAndIsPaid) {
    for (const char* feature :
         {R"({"theme_respin": {"win": 300}})", R"({"theme_respin": {"boards": [{}, 7], "win": 300}})",
          R"({"theme_info": {"pearls": [[9, 9, 5], [0, 0, 5], "x"]},
              "theme_respin": {"boards": [{"pearls": [[-1, 3]], "item_list": [[1], [2]]}], "win": 300}})",
          R"({"spin_wheel": {"win": 300}})", R"({"spin_wheel": {"slices": [100, 300], "stop": 99, "win": 300}})"}) {
        SCOPED_TRACE(feature);
        user.coins = 10000;
        Value result = withPearls({});
        const Value record = json::parse(feature);
        // The broken fields are laid over a valid result, so only the feature itself is at fault.
        for (const auto& [key, field] : record.fields()) result.set(key, field);
        result.set("total_win", 300);
        begin(result);
        play(40);
        EXPECT_FALSE(ctl->spin().inSpinProcessing());
        EXPECT_EQ(user.coins, 10000 - 100 + 300);
    }
}

TEST_F(DragonPearlsTest, TheWheelStopsWhereTheServerSays) {
    int ticks = 0;
    LuckyWheel* wheel = scene()->layer().addChild(std::make_unique<LuckyWheel>(
        machine->getPic("textures/wheel"), std::vector<double>(12, 100), [&ticks] { ++ticks; }));
    for (int slice = 0; slice < 12; ++slice) {
        bool stands = false;
        // The flag is captured by reference, so the spin must finish within this round of the
        // loop. It does so after more than one second and at most nine.
        wheel->spin(slice, Once<>([&] { stands = true; }));
        play(1);
        EXPECT_FALSE(stands);
        play(8);
        EXPECT_TRUE(stands);
        // Slices count from zero, and each of the twelve is tried from where the last spin
        // stopped.
        EXPECT_EQ(wheel->pointed(), slice);
    }
    // On average at least 60 ticks a spin, 720 in all, so the wheel does not simply jump to its
    // place.
    EXPECT_GE(ticks, 12 * 60);
}

}
}

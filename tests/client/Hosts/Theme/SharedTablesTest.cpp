// Client and server each hold a part of what both must know.

#include "server/Tables.h"
#include "server/slots/Machine.h"
#include "src/Hosts/Theme/View/MachineData.h"
#include "src/Model/Levels.h"
#include "tests/client/Model/PlayerFixture.h"

#include <fmt/format.h>

namespace ravo {
namespace {

class SharedTablesTest : public PlayerFixture {};

TEST_F(SharedTablesTest, ASlotHasTheSameBoardAndLinesOnBothSides) {
    for (const server::Machine& machine : server::machines()) {
        SCOPED_TRACE(machine.theme);
        // Theme 101, for example, is read from "theme_loading/theme101/".
        const MachineData shown = MachineData::load(fmt::format("theme_loading/theme{}/", machine.theme));
        EXPECT_EQ(shown.columns, static_cast<int>(machine.reels.size()));
        EXPECT_EQ(shown.rows, machine.rows);
        // `pays` has one entry more than the client counts symbols: 13 entries go with 12 symbols.
        EXPECT_EQ(shown.symbols, static_cast<int>(machine.pays.size()) - 1);
        std::vector<std::string> lines;
        for (const std::vector<int>& line : shown.lines) {
            lines.emplace_back();
            // The client keeps a line as row numbers, the server as digits: {1, 2, 3} becomes
            // "123". This holds for rows up to 9.
            for (const int row : line) lines.back() += static_cast<char>('0' + row);
        }
        EXPECT_TRUE(std::ranges::equal(lines, machine.lines));
        for (const auto& [name, trigger] : {std::pair{"free", machine.freeTrigger},
                                            {"bonus", machine.bonusTrigger},
                                            {"pearls", machine.pearlTrigger},
                                            {"wheel", machine.wheelTrigger}}) {
            const auto found = shown.features.find(name);
            // A trigger with symbol 0 means that the server has no such feature, and then the
            // client must not name it either. The ASSERT and the `continue` below keep `found`
            // from being read when it is end().
            ASSERT_EQ(found != shown.features.end(), trigger.symbol != 0) << name;
            if (trigger.symbol == 0) continue;
            EXPECT_EQ(found->second.symbol, trigger.symbol) << name;
            EXPECT_EQ(found->second.count, trigger.count) << name;
        }
    }
}

/// Also above the tables, where each goes on by its own formulas.
TEST_F(SharedTablesTest, LevelsTakeAndGiveTheSameOnBothSides) {
    const server::Tables tables("");
    const Levels& levels = Levels::getInstance();
    for (int level = 1; level <= 3000; ++level) {
        // ASSERT leaves at the first level that differs instead of reporting up to 3000 of them.
        ASSERT_EQ(tables.experienceAt(level), levels.threshold(level)) << level;
        // Checks the edge: whoever has exactly the threshold is already on that level.
        ASSERT_EQ(tables.levelAt(levels.threshold(level)), level);
        ASSERT_EQ(static_cast<double>(tables.levelUpCoins(level)), levels.coins(level)) << level;
    }
}

}
}

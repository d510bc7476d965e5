/*
 * Builds a table with one row per value, holding the client's number and the server's, and walks
 * it until a row differs. Within a row the player model is compared first, so the header's label
 * is judged only against a server value that the model already matches.
 */
#include "rig/Balances.h"

#include "engine/scene/Label.h"
#include "server/GameServer.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Model/User.h"

namespace ravo {

std::string balanceDifference(server::GameServer& server) {
    const User& user = User::getInstance();
    const server::Account* player = server.accounts().find(user.user_id);
    if (!player) return "nobody has logged in";
    // The account's experience serves two rows: as it is, and turned into a level through the
    // server's tables.
    const double experience = (*player)["experience"].asNumber();
    const struct {
        const char* name;
        double client, server;
        const char* counter;  // in the header
        bool isGrouped = true;
    } rows[] = {
        {"coins", user.coins, static_cast<double>(player->balance()), "root.coins.label"},
        {"chips", user.chips, static_cast<double>(player->balance(server::Money::Chips)), "root.chips.label"},
        {"experience", user.exp, experience, nullptr},
        {"levels", static_cast<double>(user.level), static_cast<double>(server.tables().levelAt(experience)),
         "root.level.star.label", false},
        {"VIP points", user.vip_points, (*player)["vip_points"].asNumber(), nullptr},
        {"VIP levels", static_cast<double>(user.vip_level), (*player)["vip_level"].asNumber(1), nullptr},
    };
    const HeaderWidget* header = getHeader();
    for (const auto& row : rows) {
        if (row.client != row.server)
            return fmt::format("the client has {:.0f} {}, the server {:.0f}", row.client, row.name, row.server);
        // A row without a counter, a missing header or a label that is not found leaves only the
        // model compared.
        const Label* counter = header && row.counter ? header->item<Label>(row.counter) : nullptr;
        // The expected text is formatted from the server's value, ungrouped for the level alone.
        if (counter && counter->text() != (row.isGrouped ? parseValueWithoutKB(row.server) : int2String(row.server)))
            return fmt::format("the header shows {} {} instead of {:.0f}", counter->text(), row.name, row.server);
    }
    return {};
}

}

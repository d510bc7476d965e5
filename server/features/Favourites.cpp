// The player's favourite slots, the latest first.

#include "server/Feature.h"

namespace ravo::server {

namespace {

// When the list is full, a new favourite pushes out the one at the end, which was added longest
// ago.
constexpr int64_t kMostFavourites = 200;

Value selectFavouriteTheme(Request& request) {
    Value& record = request.record("favourites");
    // Changes are applied in order, each to the list that the one before left.
    for (const Value& change : request.data["cmd_list"].items()) {
        const int64_t tid = change["tid"].asInt();
        const bool add = change["act"].asText() == "add";
        if (tid <= 0 || (!add && change["act"].asText() != "remove")) return request.refuse("no such change");
        // The list is built anew: adding 7 to 5, 7, 9 gives 7, 5, 9. Skipping the old entry moves
        // a favourite to the front without doubling it, and is all that "remove" needs.
        Value themes = Value::list();
        if (add) themes.push(tid);
        for (const Value& other : record["themes"].items())
            if (other.asInt() != tid && std::ssize(themes) < kMostFavourites) themes.push(other);
        record.set("themes", themes);
    }
    return Value::map({{"favourite_themes", record["themes"]}});
}

}

void loadFavourites(Commands& commands) {
    commands.add("select_favourite_theme", selectFavouriteTheme);
    commands.join("login", [](Request& request, Value& reply) {
        if (const Value themes = request.record("favourites")["themes"]) reply.set("favourite_themes", themes);
    });
}

}

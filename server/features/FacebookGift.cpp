// Coins for an account's first connection with Facebook. The record "facebook_gift": {paid: 1}.

#include "server/Feature.h"

namespace ravo::server {

namespace {

constexpr int64_t kFacebookCoins = 50'000;

bool isFacebookGiftOpen(const Account& player) { return player["facebook_id"] && !player["facebook_gift"]["paid"]; }

/// Asked again it gives nothing.
Value collectFacebookGift(Request& request) {
    if (!isFacebookGiftOpen(request.player())) return request.grant({});
    request.record("facebook_gift").set("paid", 1);
    return request.grant(Value::map({{"coins", kFacebookCoins}}));
}

}

void loadFacebookGift(Commands& commands) {
    Feature gift(commands, "facebook_gift");
    gift.add("collect_fb_login_coins", collectFacebookGift);
    gift.join("login", [](Request& request, Value& reply) {
        if (isFacebookGiftOpen(request.player())) reply.set("fb_login_coins", kFacebookCoins);
    });
}

}

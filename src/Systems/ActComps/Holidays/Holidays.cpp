#include "src/Systems/ActComps/Holidays/Holidays.h"

#include "engine/base/Clock.h"
#include "src/Common/GameScene.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityCenter/ActivityLobby.h"
#include "src/Systems/ActivityCenter/ActivityPopups.h"
#include "src/Systems/Reward/CommonReward.h"

namespace ravo {

bool RequestThrottle::pass() {
    const auto now = static_cast<int64_t>(app().clock().now());
    if (_last && now - *_last <= _seconds) return false;
    _last = now;
    return true;
}

bool PlayerWatch::isNewPlayer(std::string_view from) {
    if (from != FROM::LOGIN) return false;
    const int64_t userId = User::getInstance().getUserId();
    return std::exchange(_userId, userId) != userId;
}

namespace holidays {

void creditAndShow(const Value& prize, std::string_view collectedEvent) {
    if (prize.has("win")) User::getInstance().addCoins(amount(prize["win"]), 1);
    collectCommonReward(prize, {.update_chips = true, .coinsAdded = true}, [collectedEvent] {
        User::getInstance().refreshHeaderCoins();
        activities::pushEvent(collectedEvent);
    });
}

bool showScreen(std::string_view name, std::string_view key, Once<> callback, bool overlap) {
    if (!activities::canPlay(name) || !activityPopups().checkRelatedRes(name)) {
        callback();
        return false;
    }
    activities::openPopup(key, overlap, Value::map({{"delay", 0}}), std::move(callback));
    return true;
}

void showSlotNotice(std::string_view name, std::string_view picture, std::string_view textKey) {
    if (inTheme() && activities::canPlay(name))
        activities::pushThemeATipData(name, Value::map({{"picture", picture}, {"text", textKey}}));
}

}

}

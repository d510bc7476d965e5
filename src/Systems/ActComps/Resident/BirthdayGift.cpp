#include "src/Controllers/Reward/CommonReward.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/Resident/ActivityComponent_Resident.h"

namespace ravo {

void ActivityComponent_Resident::sendCollectBirthdayIcon(std::function<void()> callback) {
    _collectBirthdayIconCallBack = std::move(callback);
    // The popup does not come again, so the request must survive a broken line.
    sendRequest("collect_facebook_birthday_gift", Value::map(), {.resend = true, .modalForTap = true});
}

void ActivityComponent_Resident::onCollectFacebookBirthdayGift(const Value& data) {
    collectCommonReward(data, {.update_chips = true, .mute_dialog = true});
    if (const auto callback = _collectBirthdayIconCallBack) callback();
}

}

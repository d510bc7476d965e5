#pragma once
// What the client tells the game server of itself when it logs in, and what the device is good for.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string>

namespace ravo {

Value preLoginPayload();
Value loginPayload(const Value& extra);  ///< takes the push message that opened the app: it is sent once
Value reconnectPayload();                ///< with the slot that is open

/// Facts of the device, as records name them.
struct DeviceFacts {
    std::string sysModel, sysVersion;
    double sysMemory = 0;  ///< in units of 1,050,000 bytes; 0: can't be read
    double availMemory = 0;
};
DeviceFacts deviceFacts();
int deviceType(std::string_view model);  ///< 1 iPhone, 2 iPad, 3 anything else
std::string advertisingId();             ///< empty while the attribution service does not know it
bool needLowQualityDirectly();           ///< too weak for the full picture

/// What was in the link that opened the app.
struct DeepLink {
    std::string deep_link, gift_id, invite_link;
};
DeepLink classified(const std::string& parameter);

/// The push messages for this part of the world come to the device from now on.
void registerTimeZone();
/// A curtain over all scenes; `callback` comes when it has closed.
void showLoading(std::function<void()> callback = {});

}

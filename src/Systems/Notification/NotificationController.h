#pragma once
// Asks the player to allow notifications, and rewards him for it.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

class NotificationController : public Single<NotificationController> {
public:
    virtual ~NotificationController() = default;
    virtual void reset() {}

    virtual bool canShowOocNotificationDialog() const { return false; }
    virtual bool canShowAfterNewUserFirstNotification() const { return false; }
    virtual void storeOocNotificationInThemePopupFirstMark() {}
    /// Options: {delay, from}.
    virtual void showOocNotificationDialog(const Value& /*options*/ = {}, Once<> closed = {}) { closed(); }
};

}

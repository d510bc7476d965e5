/*
 * Tells a player whose account is frozen about it when he comes in. load() registers the popup and
 * an enter handler under one key, and setData() queues that key at login.
 */
#include "src/Systems/ActComps/Resident/ActivityComponent_Resident.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr const char* kLockAccount = "lock_account";

}

ActivityComponent& components::Resident() { return activity<ActivityComponent_Resident>(); }

void ActivityComponent_Resident::load() {
    // A negative time left is shown as 0, and fractions are cut: 59.9 becomes 59.
    addPlainPopup(
        {.key = kLockAccount,
         .look = ActivityLook{"PLAIN_POPUP.title_locked", "blue", "rays", "letter"},
         .fill = [](PlainPage& page) { page.text = {"LINKED_ACTIVITY.account_frozen"}; },
         .timeLeft = [] { return static_cast<int64_t>(std::max(0.0, User::getInstance().getUserFrozenLeftTime())); }});
    activities::addEnterHandler(kLockAccount, [](const Value&, Once<> next) {
        // The freeze can end between login and this step, so it is checked again, and next runs at
        // once if it has.
        if (!User::getInstance().isUserFrozen()) return next();
        activities::openPopup(kLockAccount, true, {}, std::move(next));
    });
}

void ActivityComponent_Resident::setData(const Value&, std::string_view from) {
    if (from != FROM::LOGIN || !User::getInstance().isUserFrozen()) return;
    activities::addEnterHandleData(kLockAccount);
    downloads().forceEntranceDownload({DOWNLOAD_TYPE::SINGLE, kLockAccount});
}

}

#include "src/Systems/Notification/Notification.h"

namespace ravo {

void loadNotification() {}

}

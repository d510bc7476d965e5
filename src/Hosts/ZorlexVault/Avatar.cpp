/*
 * Keeps the picture in OwnHead in step with the server's replies. Sending a change does not touch
 * the picture itself; the route set up by loadAvatar does that when the reply carries an icon id.
 */
#include "src/Hosts/ZorlexVault/Avatar.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Network/Requests.h"
#include "src/UI/UIComponent/OwnHead.h"

namespace ravo {

void ZorlexVaultControl::sendSetUserExtraInfo(Value info, std::function<void()> onReply) {
    sendRequest("set_user_extra_info", std::move(info), {.resend = true},
                [onReply = std::move(onReply)](const Answer& answer) {
                    if (answer && onReply) onReply();
                });
}

void loadAvatar() {
    const auto takeAvatar = [](const Value& reply) {
        OwnHead::getInstance().setUserIconId(reply["user_icon_id"].asInt());
    };
    systems().addRoutes({{"login", takeAvatar}, {"set_user_extra_info", [takeAvatar](const Value& reply) {
                                                     // This reply may lack the icon id, and taking it
                                                     // then would set the picture from a missing value.
                                                     if (reply.has("user_icon_id")) takeAvatar(reply);
                                                 }}});
}

}

/*
 * Helpers that the festival components share for handling replies, crediting prizes and building
 * icons, popup lines and token pictures. A usual path starts with a reply that `route` hands to a
 * component's handler and ends in `collectCreditedPrize`, which adds the coins before it shows the
 * prize. The builders return finished settings or nodes and keep nothing themselves. Only the
 * account watch has state: the user id that it saw last.
 */
#include "src/Systems/ActComps/Festival/FestivalKit.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

namespace ravo::festival {

void route(std::string_view command, std::function<void(const Value&)> call) {
    systems().addRoutes({{std::string(command), std::move(call)}});
}

void collectCreditedPrize(const Value& prize, Once<> callback, Header header) {
    if (const double win = amount(prize["win"]); win > 0)
        User::getInstance().addCoins(win, header == Header::Waits ? 1 : 0);
    // The caller's callback runs last, after the header has been refreshed, so whatever it opens
    // meets the final balance. `.coinsAdded` passes on that the win is already credited.
    collectCommonReward(prize, {.update_chips = true, .coinsAdded = true}, [callback = std::move(callback)] {
        User::getInstance().refreshHeaderCoins();
        callback();
    });
}

void updateSideIcon(std::string_view activity) {
    // When the sidebar has no such icon, or a node of another kind, the cast gives null and
    // nothing is redrawn.
    if (auto* icon = dynamic_cast<ActivityThemeEntryNode*>(sideIcons().getNode(activity))) icon->updateNode();
}

Own<Node> makeSideIcon(const std::string& activity, std::string picture, std::function<int64_t()> count,
                       std::function<void()> open, std::vector<std::string_view> events,
                       std::function<int64_t()> timeLeft) {
    // The id is captured by copy because the icon keeps the lambda after this call has returned.
    // An activity without a shown time counts as 0 seconds.
    if (!timeLeft) timeLeft = [activity] { return activityCenter().getShownLeftTime(activity).value_or(0); };
    return std::make_unique<PlainSidebarIcon>(PlainIconSettings{.id = activity,
                                                                .picture = std::move(picture),
                                                                .count = std::move(count),
                                                                .timeLeft = std::move(timeLeft),
                                                                .onTimeUp = [activity] { refreshThemeIcons(activity); },
                                                                .onTap = std::move(open),
                                                                .events = std::move(events)});
}

PlainLine missionLine(const Value& mission_type, const Value& current, const Value& target) {
    // Any type other than `spin` and `win` is worded as a total to reach.
    const char* words = mission_type == "spin"  ? "PLAIN_POPUP.spin_x_times"
                        : mission_type == "win" ? "FESTIVAL.win_x_times"
                                                : "FESTIVAL.reach_x";
    // Reaching the target exactly is enough: 5 of 5 is done, and so is 7 of 5.
    return {.text = {words, {target.asInt()}},
            .progress = {current.asNumber(), target.asNumber()},
            .done = current.asNumber() >= target.asNumber()};
}

PlainLine upgradePrizeLine(const Value& prize, bool isBought, PlainCall collect) {
    return {.text = {"FESTIVAL.with_upgrade"},
            .prize = prize,
            .button = plain::collect(std::move(collect)),
            .locked = !isBought,
            .lit = true};
}

Node* addTipPicture(Node& parent, std::string_view picture) {
    constexpr float kSide = 70;
    Node* root = parent.addChild(Node::create());
    root->setName("root");
    addPlainPicture(*root, picture, kSide);
    return root;
}

Own<Node> makeTipNode(std::string_view picture) {
    Own<Node> node = Node::create();
    addTipPicture(*node, picture);
    return node;
}

bool AccountWatch::hasChanged() {
    const int64_t userId = User::getInstance().getUserId();
    // The exchange stores the new id and compares the old one in a single step, so each change is
    // reported once. The id starts at 0: asked under users 7, 7 and 9, it answers true, false,
    // true.
    return std::exchange(_userId, userId) != userId;
}

}

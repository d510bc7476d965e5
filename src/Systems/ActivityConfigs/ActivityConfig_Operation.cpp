/*
 * Decides which of the account, survey and social cards may appear. Nearly all of them carry just
 * a condition that queries the operation component or the platform when it is run; the email card
 * also has a tap of its own.
 */
#include "src/Common/Native.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

ActivityComponent_Operation& operationRecords() { return activity<ActivityComponent_Operation>(); }

void showEmailBindingFromCard() {
    activityPopups().showActivityDialog("collect_user_email", 0, {}, false, Value::map({{"status", 4}}));
}

ActivityRules dailySocialTask(const Value& (SocialTasks::*record)() const) {
    // The new user check comes first, so the record is not read for a new user. The getter is a
    // member pointer, which lets the ins and fb cards share this rule.
    return {.enable_func = [record] { return cards::isPastNewUser() && (operationRecords().social.*record)(); }};
}

}

ActivityRuleTable rulesOfOperation() {
    // One rule for two cards, which are left out on PC.
    const ActivityRules notOnDesktop{.enable_func = [] { return !isPCType(); }};
    // no_show_lobby hides the card when true, so collect_user_email is left for new users whose
    // email flag is not 1.
    return {
        {"collect_user_email",
         {.no_show_lobby = [] { return cards::isPastNewUser() || operationRecords().getUserBindedEmailFlag() == 1; },
          .touchFunc = showEmailBindingFromCard}},
        {"comeback_user", {.enable_func = [] { return operationRecords().survey.canShowComebackUserLobby(); }}},
        {"share_bonus", {.enable_func = [] { return static_cast<bool>(operationRecords().social.getFbShareData()); }}},
        {"daily_coins_ins", dailySocialTask(&SocialTasks::getDailyInsData)},
        {"daily_coins_ins2", dailySocialTask(&SocialTasks::getDailyInsData)},
        {"daily_coins_fb", dailySocialTask(&SocialTasks::getDailyFbData)},
        {"daily_coins_fb2", dailySocialTask(&SocialTasks::getDailyFbData)},
        {"rate_us_and_feedback", notOnDesktop},
        {"live_lottery_tickets", {.enable_func = [] { return operationRecords().isShowWheel(); }}},
        {"bind_phone_number_common", {.enable_func = [] { return operationRecords().phone.canShow50014(); }}},
        {"gift_push", notOnDesktop},
    };
}

}

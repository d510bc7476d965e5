/*
 * One component fronts several independent parts: it receives the activity hooks and forwards
 * them, and a few getters pass questions on. The parts are public members, so other code can also
 * use them directly. Each must be default-constructible and assignable, because reset() assigns a
 * fresh one.
 */
#pragma once
// What keeps in touch with the players: e-mail and phone binding, surveys, social pages, the lucky draw, the PC deal
// and the spin-up's farewell prize. docs/protocol/operations.md.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/Operation/ComebackSurvey.h"
#include "src/Systems/ActComps/Operation/EmailBinding.h"
#include "src/Systems/ActComps/Operation/InboxSurvey.h"
#include "src/Systems/ActComps/Operation/LuckyDraw.h"
#include "src/Systems/ActComps/Operation/PhoneBinding.h"
#include "src/Systems/ActComps/Operation/SocialTasks.h"
#include "src/Systems/ActComps/Operation/SurveyAdverts.h"

namespace ravo {

class ActivityComponent_Operation : public ActivityComponent, public Single<ActivityComponent_Operation> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void afterLoginSchedule(const Value& data) override;
    void onBatchSpin(const Value& data) override;
    // Handled like a batch spin, so collecting coins can also bring up the survey dialog.
    void onCollectCoins(const Value& data) override { onBatchSpin(data); }
    // Stores a status that comes along but ignores the result, so entering the lobby opens no
    // survey dialog from here.
    void onEnterLobby(const Value& data) override { takeSurveyStatus(data); }
    void onCollectRewardCoins(const Value& data) override { social.onCollectRewardCoins(data); }

    int getUserBindedEmailFlag() const { return email.getUserBindedEmailFlag(); }
    // Not a mere question: an unforced call that returns true marks today as used, and the next
    // one today returns false.
    bool checkShouldShowEmailDialog(bool force = false) { return email.checkShouldShowEmailDialog(force); }
    bool isShowWheel() const { return luckyDraw.isShowWheel(); }
    int64_t getSpinupCloseCoinData() const { return _spinupClose["coins"].asInt(); }
    bool isSpinupCloseCollected() const { return _spinupClose["collected"] == 1; }

    EmailBinding email;
    PhoneBinding phone;
    ComebackSurvey survey;
    InboxSurvey inboxSurvey;
    SurveyAdverts adverts;
    SocialTasks social;
    LuckyDraw luckyDraw;

private:
    // Stores the status in all the survey parts as well as reporting whether there was one.
    bool takeSurveyStatus(const Value& data);  ///< false when the reply has none
    void setComebackUserData(const Value& survey_status);
    void onCollectSurveyReward(const Value& data);
    void onCollectSurveyStatus(const Value& data);
    void fillSpinupClose(PlainPage& page) const;
    void onCollectSpinupCloseReward(const Value& data);

    // Filled by setData and by the collect reply; the two getters above read it.
    Value _spinupClose;
};

}

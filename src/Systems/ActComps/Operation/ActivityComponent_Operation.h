#pragma once
// E-mail and phone binding, a survey, the lucky draw, and the spin-up's farewell prize.

#include "src/Systems/ActComps/Operation/Bindings.h"
#include "src/Systems/ActComps/Operation/Surveys.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Operation : public ActivityComponent, public Single<ActivityComponent_Operation> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void onBatchSpin(const Value& data) override;
    void onCollectCoins(const Value& data) override { onBatchSpin(data); }
    void onEnterLobby(const Value& data) override { survey.setComebackUserData(data["survey_status"]); }

    int getUserBindedEmailFlag() const { return email.flag(); }  ///< 1 when an address is bound
    /// True at most once a day.
    bool checkShouldShowEmailDialog(bool force = false) { return email.checkShouldShowEmailDialog(force); }
    bool isSpinupCloseCollected() const { return _spinupClose["collected"] == 1; }
    bool isShowWheel() const { return activities::leftUntil(_luckyDraw["end_ts"]) > 0; }
    int64_t getWhellDisconnect() const;  ///< the wedge, from 1, whose prize waits; 0: none

    EmailBinding email;
    PhoneBinding phone;
    ComebackSurvey survey;

private:
    void setLuckyDrawData(const Value& data) { keepBlock(data["lucky_draw"], _luckyDraw); }
    void onLuckyDrawSpin(const Value& data);
    void onCollectLuckyDraw(const Value& data);
    void fillLuckyDraw(PlainPage& page) const;
    void onCollectSpinupCloseReward(const Value& data);

    Value _luckyDraw, _spinupClose;
};

}

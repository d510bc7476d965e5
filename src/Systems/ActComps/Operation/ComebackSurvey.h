#pragma once
// The survey for players who came back: its card, its popup and its reward.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class ComebackSurvey {
public:
    void load();
    void setStatus(const Value& survey_status);  ///< a flag that it lacks stays as it was

    bool canShowComebackUserLobby() const;
    bool canShowComebackUserPopup() const;
    bool canRewardComebackUser() const { return _flags["rewardStatus"] == 0; }
    void checkShowComebackUserDialog(Once<> callback = {});
    void showComebackUserDialog(Value data, Once<> callback = {}, bool overlap = false);

private:
    void fillPage(PlainPage& page) const;

    Value _flags;
};

}

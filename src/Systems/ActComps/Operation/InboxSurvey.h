#pragma once
// The survey that is answered in the inbox. Its answers stay on the device until the last one is given.

#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class InboxSurvey {
public:
    void load();
    void setStatus(const Value& survey_status);  ///< a field that it lacks is cleared

    const Value& getInboxSurveyData() const { return _record; }  ///< {collect_flg, end_ts, prize}
    void setInboxSurveyCollected() { _record.set("collect_flg", 1); }
    bool isInboxSurveyCanShow() const;
    void mergeInboxSurveyDataToNews(Value& list) const;

    static void saveInboxSurveyRecord(const Value& record);  ///< the answers so far
    static Value getInboxSurveyRecord();
    static void saveInboxSurveyState(int64_t state = 1);  ///< the question that comes next, from 1
    static int64_t getInboxSurveyState();

private:
    void fillPage(PlainPage& page);
    void answer(int64_t question, int choice);
    void handIn();

    Value _record;
};

}

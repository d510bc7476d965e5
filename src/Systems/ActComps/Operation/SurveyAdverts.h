#pragma once
// The inbox's invitations to surveys on the web: a plain one, the same for the app, and one for a festival.

#include "engine/base/Value.h"

#include <set>
#include <string>
#include <vector>

namespace ravo {

struct PlainLine;

class SurveyAdverts {
public:
    void load();
    /// A field that it lacks is cleared. Without a status only the user id stays.
    void setStatus(const Value& survey_status);

    bool inboxAdvertisementDataNotShow() const { return !_plain.shows(); }
    bool inboxAdvertisementAppDataNotShow() const { return !_plain.shows(); }
    bool inboxAdvertisementFestivalDataNotShow() const { return !_festival.shows(); }
    bool showSurveyCountDown() const { return static_cast<bool>(_plain.endTS); }
    bool showAppSurveyCountDown() const { return false; }
    int64_t inboxAdvertisementDataLeftTime() const { return _plain.leftTime(); }
    int64_t inboxAdvertisementAppDataLeftTime() const { return _plain.leftTime(); }
    Value inboxAdvertisementAppDataUid() const { return _uid ? _uid : Value(-1); }

private:
    struct Advert {
        bool isJoined = false;
        Value endTS;
        bool shows() const { return isJoined && (!endTS || leftTime() > 0); }
        int64_t leftTime() const;  ///< -1 without an end, and from the end on
    };

    std::vector<PlainLine> lines();
    PlainLine line(const std::string& type, const std::string& query, int64_t countDown);

    Advert _plain, _festival;  // the server describes the plain and the app variant by the same fields
    Value _uid;
    std::set<std::string> _visited;  // by survey type
};

}

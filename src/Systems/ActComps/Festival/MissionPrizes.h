#pragma once
// The festivals' prizes for missions.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

/// One prize for the dashboard's challenge.
class BirthdayMission {
public:
    void load();
    void setBirthdayMissionData(const Value& data) { keepBlock(data["birthday_mission_activity"], _record); }
    void queueLoginPopup() const;

    bool canShowBirthdayMission() const;  ///< its prize is due: for today's missions, or an earlier day's
    void showBirthdayMissionCollectDialog(Once<> callback) const;
    static void sendCollectBirthdayMissionPrize();

private:
    void onCollectBirthdayMissionPrize(const Value& reply);
    void fill(PlainPage& page) const;

    Value _record;
};

/// Missions give points, which lead along a map of prizes. The record is in the centre's store, under 21083.
class IndependencePush {
public:
    void load();
    static void take(const Value& record, std::string_view from);
    void sendCollectIndependecePushPrize(const Value& data = Value::map(), Once<> callback = {});

private:
    void onCollectIndependecePushPrize(const Value& reply);
    void fill(PlainPage& page);

    ParkedCallback _collected;
};

/// What the server says of the turkey missions.
class TurkeyCounters {
public:
    void setTurkeyData(const Value& record);
    bool prizeCanCollect() const { return static_cast<bool>(_prizes); }
    const Value& getPrizeData() const { return _prizes; }
    void resetPrizeData() { _prizes = {}; }

private:
    Value _prizes;
};

}

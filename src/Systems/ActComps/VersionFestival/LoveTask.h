#pragma once
// The love tasks (60042), with a booster for chips. Their red dot comes once a day, and when a booster ends.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class LoveTask : public Tracked {
public:
    void load();
    void forget();  ///< the player before

    void set60042Data(const Value& record, std::string_view from = {});
    const Value& get60042Data() const { return _record; }
    int64_t get60042BoosterTime() const;  ///< seconds left
    void set60042TaskType(Value type) { _taskType = std::move(type); }
    const Value& get60042TaskType() const { return _taskType; }  ///< of the reward that is being collected

    static bool canShow();
    void show60042Dialog(double delay, Once<> callback, bool overlap, const Value& data = {}) const;
    bool hasRedNode60042() const;
    void setRedNode60042(std::optional<int64_t> time = {}) const;  ///< left out: seen today

    void collect60042Reward(const Value& data);
    void sendBuy60042Booster(const Value& data);

private:
    void watchBooster();
    void onCollect60042Reward(const Value& reply);

    Value _record = Value::map();
    Value _taskType;
};

}

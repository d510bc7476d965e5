#pragma once
// What the funds share: the record, the tick towards its end, collecting, and the popups' pages.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/UserGuide/Fund.h"

namespace ravo {

struct LanguageText;
struct PlainPage;

class FundActivity {
public:
    struct Names {
        Fund::Kind kind;
        std::string_view status;  ///< of the record in a reply
        std::string_view timerGroup, collectFree, collectPaid, collectedEvent, endedEvent;
    };
    explicit FundActivity(const Names& names) : _names(names), _fund(names.kind) {}
    virtual ~FundActivity() = default;

    virtual void reset();
    const Fund& fund() const { return _fund; }
    int uncollectedCount() const;
    /// Returns whether the reply had the record. Only a login starts the tick.
    bool takeRecord(const Value& reply, bool is_login = false);
    /// What it pays may have changed. The spin that unlocks it announces it, so its first record comes with that.
    void onKeepAlive(const Value& reply);
    void sendReward(int step = 1, bool isPaid = false) const;

protected:
    virtual void onLastDayOrHour() = 0;
    virtual void onEnd() = 0;
    virtual void showComplete() = 0;
    virtual bool isFirstVisit() const { return false; }  ///< the main popup begins with the rules then
    virtual void onMainPopupClosed() {}

    void addRoutes();
    /// The popups "<activity>_popup", "_buy_popup", "_info_popup" and "_complete_popup".
    void addPopups(const std::string& activity);
    void fillOffer(PlainPage& page) const;
    /// At the front of the queue. The callback is dropped while the activity can't play.
    static void openIfPlayable(std::string_view activity, std::string_view key, const Value& data, Once<> callback);

private:
    void tick();
    void onCollect(const Value& reply);
    LanguageText rules() const;
    void fillSteps(PlainPage& page) const;

    Names _names;
    Fund _fund;
    int64_t _leftAtLastTick = 0;
};

}

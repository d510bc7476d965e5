#pragma once
// A player's coupons: those of the activities that run, once a run, and those that he has won.
// The record "coupons": {used: {<cid>: {run, count}}, won: {<prize kind>: count}}.

#include "server/Request.h"

#include <optional>
#include <span>

namespace ravo::server {

enum class CouponGoods { Coins, Chips, MoneyBank, EmeraldBank };

class CouponBook {
public:
    /// A kind of prize that is a coupon.
    struct Prize {
        const char* field;
        std::string_view kind;
        int type;
    };
    static std::span<const Prize> prizes();

    /// The coupon of an activity that has no name and no card: the player finds it in his inbox.
    struct Unnamed {
        int activityId;
        std::string_view kind;
        int type, ratio;
    };
    static int unnamedRatio(int activityId);

    /// As he has them now, or had them when he paid for an order: Sale::time.
    explicit CouponBook(Request& request, std::optional<double> time = {}) : _request(request), _time(time) {}

    Value list() const;  ///< by kind; none for a player who never had one
    /// Uses up the coupon that came with the receipt, and returns its percent; 0 when he holds none such for these
    /// goods.
    int redeem(CouponGoods goods);
    void addWon(const std::string& field, int64_t count);

    // An activity's coupons of one kind, which are used one after another.
    static std::vector<int> ratios(std::string_view activity, std::string_view kind = {});
    int64_t usedCount(std::string_view activity) const;  ///< of its first kind, in this run

private:
    struct Held;
    std::vector<Held> held() const;
    int64_t usedCount(int64_t cid, int64_t run) const;

    Request& _request;
    std::optional<double> _time;
};

}

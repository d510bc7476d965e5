#pragma once
// What the client tells the log collector. Every call may be made from anywhere on the game thread, never fails and
// never stops its caller. Secrets are taken out first; a debug build and one without a collector only write to the log.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <map>
#include <string>
#include <string_view>

namespace ravo {

/// Kinds of analytics records.
namespace Splunk_Type {
inline constexpr std::string_view ACTION = "action";  ///< something happened, or the player did it
inline constexpr std::string_view RECORD = "record";  ///< a page or button, by the ids of PID and BID
inline constexpr std::string_view CoinError = "CoinError";
inline constexpr std::string_view Guide = "guide";
}

/// What went wrong.
namespace REPORT_CLIENT_ERROR {
inline constexpr std::string_view ACTIVITY_B_ERROR = "ACTIVITY_B_ERROR";
inline constexpr std::string_view ACTIVITY_C_ERROR = "ACTIVITY_C_ERROR";
inline constexpr std::string_view ATW_ERROR = "ATW_ERROR";
inline constexpr std::string_view BADGE_ERROR = "BADGE_ERROR";
inline constexpr std::string_view DATA_ERROR = "DATA_ERROR";
inline constexpr std::string_view DOWNLOAD_ERROR = "DOWNLOAD_ERROR";
inline constexpr std::string_view DOWNLOAD_TYPE_ERROR = "DOWNLOAD_TYPE_ERROR";
inline constexpr std::string_view INVALID_NODE = "INVALID_NODE";
inline constexpr std::string_view LOGIN_ERROR = "LOGIN_ERROR";
inline constexpr std::string_view MISS_FILE = "MISS_FILE";
inline constexpr std::string_view NOT_FORMAT = "NOT_FORMAT";
inline constexpr std::string_view SPIN_ERROR = "SPIN_ERROR";
inline constexpr std::string_view THEME_ERROR = "THEME_ERROR";
}

namespace REPORT_CLIENT_ACTION {
inline constexpr std::string_view CHECK_RES = "CHECK_RES";
inline constexpr std::string_view CLEAR_ERROR_RES = "CLEAR_ERROR_RES";
inline constexpr std::string_view NET_STATUS = "NET_STATUS";
inline constexpr std::string_view NORMAL_ACTION = "NORMAL_ACTION";
inline constexpr std::string_view RES_TIME_OUT = "RES_TIME_OUT";
}

namespace REPORT_CLIENT_WARN {
inline constexpr std::string_view DOWNLOAD_CONFIG = "DOWNLOAD_CONFIG";
}

namespace libDebug {
void reportClientError(std::string_view kind, Value fields = {});
void reportClientAction(std::string_view kind, Value fields = {});
void reportClientWarn(std::string_view kind, Value fields = {});
}

/// One analytics record: send_codeInfo(Splunk_Type::ACTION, Value::map({{"current", "socket_open"}}));
void send_codeInfo(std::string_view kind, Value fields = {});
/// Several in one post; each names its kind in its field `step`.
void send_muti_logs(const Value& records);

/// Sends the records. It also takes the faults that the guard catches, from any thread.
class Reports : public Single<Reports> {
public:
    Reports();
    ~Reports();

    enum class Mode { Everywhere = 0, LogSearch = 1, Warehouse = 2 };  ///< where the collector keeps it
    void post(Value message, Mode mode);
    /// The same for what may come in every frame: an equal `text` goes out once a minute, and says how often it came.
    void postOnce(std::string_view text, Value message, Mode mode);

    /// Who and when: fields of every record.
    static Value player();

private:
    struct Faults;
    struct Seen {
        double until = 0;
        int left = 0;  ///< out, since the last post
    };
    void takeFaults();
    bool mayPost();

    std::shared_ptr<Faults> _faults;
    std::map<std::string, Seen, std::less<>> _seen;
    double _allowance, _allowedAt = 0;
    int _leftOut = 0;
};

}

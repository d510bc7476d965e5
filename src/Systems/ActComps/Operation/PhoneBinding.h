#pragma once
// A prize for confirming a phone number by a code. Neither must reach a log or a report.

#include "engine/base/Value.h"

#include <string>

namespace ravo {

struct PlainPage;

class PhoneBinding {
public:
    void load();
    void setData(const Value& data);

    std::string getPhoneNum() const { return _phone["phone_num"].asText("0"); }
    bool isBindPhone() const { return getPhoneNum() != "0"; }
    std::string getBindPhoneUrl() const;
    int64_t getBindPhoneTime() const;  ///< while it is above 0, the code that was sent holds
    bool canShow50014Inbox() const { return !(_status["is_show"] == 0 && _status["coins"] == 0); }
    bool canShow50014() const { return _hasCollected || canShow50014Inbox(); }

    void requestVerificationCode(const std::string& phone_num);
    void sendBindPhone(const std::string& code);
    void sendCollectBindPhoneCoins();

private:
    void onRequestVerificationCode(const Value& data);
    void onSendBindPhone(const Value& data);
    void recvCollectBindPhoneCoins(const Value& data);
    void fillPage(PlainPage& page);

    Value _phone, _verification, _status;
    std::string _complaint;  // the language key of what went wrong last
    bool _hasCollected = false;
};

}

#pragma once
// A prize for leaving an e-mail address or a phone number. Neither, nor a code, may reach a log or a report.

#include "engine/base/Value.h"

#include <string>

namespace ravo {

struct PlainPage;

bool checkRightEmail(std::string_view text);
std::string refreshStringToAdapt(std::string_view text);  ///< keeps the characters that an address may hold

class EmailBinding {
public:
    void load();
    void setData(const Value& user_info);
    int flag() const { return _flag; }
    bool checkShouldShowEmailDialog(bool force);

private:
    void sendUserEmail();
    void onUserBindingEmail(const Value& data);
    void sendUserBindPrizeCollect();
    void fillPage(PlainPage& page);

    int _flag = 0;
    Value _prize;
    std::string _typed;
    bool _wasRefused = false;
};

class PhoneBinding {
public:
    void load();
    void setData(const Value& data);
    bool isBindPhone() const { return _phone["phone_num"].asText("0") != "0"; }
    bool canShow50014() const { return _hasCollected || !(_status["is_show"] == 0 && _status["coins"] == 0); }

private:
    int64_t getBindPhoneTime() const;  ///< while it is above 0, the code that was sent holds
    void onRequestVerificationCode(const Value& data);
    void onSendBindPhone(const Value& data);
    void recvCollectBindPhoneCoins(const Value& data);
    void fillPage(PlainPage& page);

    Value _phone, _verification, _status;
    std::string _typed;
    bool _wasRefused = false;
    bool _hasCollected = false;
};

}

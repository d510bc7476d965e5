#pragma once
// A prize for leaving an e-mail address. The address must not reach a log or a report.

#include "engine/base/Value.h"

#include <string>

namespace ravo {

struct PlainPage;

class EmailBinding {
public:
    void load();
    void setData(const Value& user_info);

    int getUserBindedEmailFlag() const { return _flag; }  ///< 1 when an address is bound
    const Value& getUserBindedEmailWin() const { return _prize; }
    int64_t getEmailPrizeNum() const;             ///< the coins that the store advertises for it
    bool checkShouldShowEmailDialog(bool force);  ///< without `force` true once a day

private:
    void sendUserEmail(const std::string& address);
    void onUserBindingEmail(const Value& data);
    void sendUserBindPrizeCollect();
    void fillPage(PlainPage& page);

    int _flag = 0;
    Value _prize;
    bool _wasRefused = false;
};

}

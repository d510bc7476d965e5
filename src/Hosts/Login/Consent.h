#pragma once
// Whether the player has agreed to the terms and the privacy policy. Some of the older players are asked in a dialog; a
// new player agrees with his first tap on the loading screen.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <optional>
#include <string_view>

namespace ravo {

class Consent {
public:
    enum Policy { NotAsked = -1, Disagreed = 0, Agreed = 1 };

    void setPolicyStatus(const Value& reply, bool isLogin = false);
    bool hasAgreePrivacyPolicy() const { return !_status || *_status == Agreed; }
    bool isPolicyOldUser() const;  ///< one of the players who are asked
    bool canShowPolicyDialog() const { return isPolicyOldUser() && !hasAgreePrivacyPolicy(); }
    void showPrivacyPolicy();

    void agreePolicy();         ///< a new player does, by his first tap
    void agreePolicyOldUser();  ///< the others in the dialog
    void sendUpdatePolicyInfo(int status = Agreed);
    void onUpdatePolicyInfo(const Value& reply);
    // The record that a service outside keeps.
    void onPrivacyPolicy(bool agreed, int64_t userId);
    void onTermOfService(bool agreed, int64_t userId);

    // The pages themselves.
    void openTermsOfServiceUrl();
    void openPrivacyPolicyUrl();
    void openResponsibleGamingUrl();
    void openExclusionsUrl();

private:
    void agree();

    std::optional<int64_t> _status;
    int64_t _user = 0;  ///< whose status it is
    NodeHandle _dialog;
    bool _isFetching = false;
};

}

/*
 * Plays the part of a sign-in service with a popup and a local setting in place of an outside
 * platform. If the player agrees, a flag is stored for the provider and a made-up account is
 * handed back; account() reads that flag and signOut() removes it.
 */
#include "src/Hosts/Login/PracticeSignIn.h"

#include "engine/App.h"
#include "engine/storage/Settings.h"
#include "src/Common/Native.h"
#include "src/UI/CommonPopController.h"

namespace ravo {

namespace {

std::string settingOf(SignIn::Provider provider) {
    // The key holds the provider's number, so renumbering the enum would assign stored sign-ins to
    // other providers.
    return "practice_sign_in_" + std::to_string(static_cast<int>(provider));
}

SignIn::Account practiceAccount() {
    // Made from the device id alone, so all providers give the same account on one device.
    return {.id = "practice-" + hash(getDeviceId()), .name = "Practice", .token = "practice"};
}

}

void PracticeSignIn::signIn(Provider provider, Function<void(Outcome, const Account&)> done) {
    const auto agreed = std::make_shared<bool>(false);
    // The popup's callback comes before that of its button.
    auto answer = [provider, agreed, done = std::move(done)]() mutable {
        // Posted so that the button can set the shared flag first; read right away, it would still
        // be false and a consent would count as cancelled.
        app().post([provider, agreed, done = std::move(done)] {
            // Stored before done runs, so that account() already knows the player inside the
            // callback.
            if (*agreed) app().settings().setInteger(settingOf(provider), 1);
            done(*agreed ? Outcome::Done : Outcome::Cancelled, *agreed ? practiceAccount() : Account());
        });
    };
    CommonPopController::getInstance().showCommonPop(CommonPopDialog::Frame::Small,
                                                     {.title = {"COMMON_POP.title_please_note"},
                                                      .content = {"LOGIN.practice"},
                                                      .btnLabel = {"COMMON_BUTTON.cancel"},
                                                      .btnLabel2 = {"COMMON_BUTTON.connect"},
                                                      .btnFunc2 = [agreed] { *agreed = true; }},
                                                     std::move(answer));
}

void PracticeSignIn::signOut(Provider provider) { app().settings().remove(settingOf(provider)); }

std::optional<SignIn::Account> PracticeSignIn::account(Provider provider) const {
    if (!app().settings().integer(settingOf(provider))) return {};
    return practiceAccount();
}

}

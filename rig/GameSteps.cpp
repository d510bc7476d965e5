/*
 * Adds the steps for login, accounts, popups, sign-in, window and language to a journey. Each
 * receives the words of its line and returns an empty text or what went wrong. Steps that change
 * what is on the screen play some game time before they return, so that the next line finds the
 * result in place.
 */
#include "rig/GameSteps.h"

#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "engine/render/View.h"
#include "rig/Journey.h"
#include "rig/PopupSteps.h"
#include "src/Common/GameScene.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/PracticeSignIn.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr double kSettleSeconds = 1;  // for opening motions, and for the replies and packages that they ask for

// Returns at once in the lobby or a theme. Otherwise the first wait ends with either the lobby or
// the guest button, because the game may get in by itself; the button is tapped only if the lobby
// is not there yet.
std::string loginStep(Journey& journey) {
    if (isInLobby() || inTheme()) return {};
    std::string fault = journey.waitFor(30, "the lobby", [] { return isInLobby() || findShown("btn_guest"); });
    if (fault.empty() && !isInLobby()) fault = journey.step("tap btn_guest");
    if (fault.empty()) fault = journey.waitFor(30, "the lobby", isInLobby);
    app().play(kSettleSeconds);
    return fault;
}

std::string popupStep(Journey& journey, const StepWords& words) {
    // Here and in the steps below, a wrong number of words returns the usage as the fault.
    if (words.size() < 2 || words.size() > 3) return "popup KEY [JSON]";
    const std::string& key = words[1];
    std::string fault;
    // The journey passes JSON that begins with { or [ as one word, blanks included. Without it the
    // dialog gets an empty Value, and text that does not parse ends the step before anything
    // opens.
    const Value data = words.size() == 3 ? json::parse(words[2], &fault) : Value();
    if (!fault.empty()) return fault;
    popups().popupDialogDirectly(key, data);
    fault = journey.waitFor(10, "popup " + key, [&] { return popups().getDialog(key) != nullptr; });
    app().play(kSettleSeconds);
    return fault;
}

std::string practiceSignInStep(const StepWords&) {
    app().device().services().signIn = std::make_unique<PracticeSignIn>();
    return {};
}

std::string signInStep(Outcome outcome) {
    // The cast is to a reference, so it throws std::bad_cast when another kind of sign-in service
    // is in place.
    auto& signIn = dynamic_cast<ScriptedSignIn&>(*app().device().services().signIn);
    // The outcome is captured by value because the script is called after this step has returned.
    signIn.script = [outcome](SignIn::Provider) { return outcome; };
    signIn.accounts[SignIn::Provider::Facebook] = {.id = "ann", .name = "Ann", .token = "secret"};
    return {};
}

// Toggles the orientation, so a second turn restores the first.
std::string turnStep(const StepWords&) {
    ScreenControl& screen = ScreenControl::getInstance();
    screen.setScreenOrientation(!screen.isPortrait);
    app().play(0.1);
    return {};
}

std::string windowStep(const StepWords& words) {
    if (words.size() != 3) return "window WIDTH HEIGHT";
    app().view().setPixels(static_cast<int>(Value(words[1]).asInt()), static_cast<int>(Value(words[2]).asInt()));
    app().play(0.1);
    return {};
}

std::string languageStep(const StepWords& words) {
    // The name must match an entry exactly, capitals included; otherwise the language stays as it
    // is.
    if (words.size() != 2 || std::ranges::find(LANGUAGE::ALL, words[1]) == std::end(LANGUAGE::ALL))
        return "language English|German|Chinese|Japanese";
    LanguageController::getInstance().setLanguageKey(words[1]);
    app().play(kSettleSeconds);
    return {};
}

}

// The stored functions refer to the journey itself, so it must stay at the same address while they
// are in use.
void addGameSteps(Journey& journey) {
    journey.addStep("login", [&journey](const StepWords&) { return loginStep(journey); });
    journey.addStep("relogin", [&journey](const StepWords&) {
        const std::string fault = journey.step("restart");
        return fault.empty() ? loginStep(journey) : fault;
    });
    // Both the saved credential and the device id are emptied before the restart, so that the game
    // comes up with neither and cannot find the former account by them.
    journey.addStep("account new", [&journey](const StepWords&) {
        saveCredentialToCache("");
        libMM::setStringForKey("device_id", "");
        return journey.step("relogin");
    });
    journey.addStep("popup", [&journey](const StepWords& words) { return popupStep(journey, words); });
    // Two-word names are looked up before single verbs, so this one is found ahead of the
    // journey's built-in "expect".
    journey.addStep("expect popup", [](const StepWords& words) -> std::string {
        return popups().getDialog(words.back()) ? "" : "that popup is not open";
    });
    journey.addStep("close popups", [&journey](const StepWords& words) { return closePopupsStep(journey, words); });
    journey.addStep("sign-in fails", [](const StepWords&) { return signInStep(Outcome::Failed); });
    journey.addStep("sign-in works", [](const StepWords&) { return signInStep(Outcome::Done); });
    journey.addStep("sign-in practice", practiceSignInStep);
    journey.addStep("turn", turnStep);
    journey.addStep("window", windowStep);
    journey.addStep("language", languageStep);
}

}

/*
 * Turns a number of seconds into display text and keeps a label showing it. A repeating action
 * asks for the time left, formats it and writes it to the label, through its LanguageLabel
 * component where there is one. The action and the display step share one heap record with the
 * time source, the end callback and the format, so these outlive the set-up call. Once the time is
 * no longer above zero, the action stops itself and calls the end callback.
 */
#include "src/UI/CountDown.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <fmt/core.h>

#include <memory>

namespace ravo {

namespace {
constexpr int kDay = 86400, kCountDown = 0xC0DD;

// Fractions are dropped, so 59.9 gives 59. Negative values and NaN give 0, and the cap keeps the
// cast within the range of int64_t.
int64_t whole(double seconds) { return seconds > 0 ? static_cast<int64_t>(std::min(seconds, 1e12)) : 0; }

std::string languageText(const std::string& key, std::vector<Value> values) { return LanguageText{key, values}.text(); }
}

std::string clockText(double seconds) {
    const int64_t left = whole(seconds);
    return fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60);
}

std::string CountDown::text(double seconds) const {
    // 190800 seconds give 2 days and, from the remaining 18000, 5 hours.
    const int64_t left = whole(seconds), inDays = left / kDay, inHours = left % kDay / 3600;
    std::string time = clockText(seconds);
    // "01:02:05" becomes "01:02", and "00:02:05" becomes "02:05". Cutting at the last colon keeps
    // hours of three digits whole.
    if (shortClock) time = left >= 3600 ? time.substr(0, time.rfind(':')) : time.substr(3);
    if (inDays > 0 && !dayHourKey.empty())
        time = languageText(dayHourKey, {inDays, inHours});
    else if (inDays > 0 && !daysKey.empty())
        time = languageText(inDays == 1 ? dayKey : daysKey, {inDays});
    else if (inDays > 0 && !days.empty())
        time = fmt::format("{}{}", inDays, inDays == 1 ? day : days) +
               (hours.empty() ? std::string() : fmt::format("{}{}", inHours, hours));
    return prefix + (textKey.empty() ? time : languageText(textKey, {time})) + suffix;
}

void libUI::configCountDown(Node* node, TimeLeft left, Function<void()> end, CountDown format) {
    const Handle<Label> label(dynamic_cast<Label*>(node));
    if (!label || !left) return;
    struct Running {
        TimeLeft left;
        Function<void()> end;
        CountDown format;
    };
    const auto running = std::make_shared<Running>(Running{std::move(left), std::move(end), std::move(format)});
    const auto show = [label, running] {
        const double seconds = running->left();
        std::string text = running->format.text(seconds);
        if (auto* language = label->component<LanguageLabel>())
            language->setStringConfig({.string_base = std::move(text)});
        else
            label->setText(text);
        // With 0.4 seconds left the text already reads zero, but the count-down still runs until a
        // later tick.
        return seconds > 0;
    };
    // The end is told in a later frame at the earliest: whoever sets this up may not be ready yet to be closed by it.
    const float firstTick = show() ? 1 : 0;
    label->run(action::forever(action::sequence(action::wait(firstTick), action::call([label, running, show] {
                                                    if (show()) return;
                                                    // Stopped before the callback, so that a count-down
                                                    // which the callback starts on the same label is not
                                                    // stopped here.
                                                    label->stopAction(kCountDown);
                                                    if (const auto end = std::exchange(running->end, {})) end();
                                                }))),
               kCountDown);
}

}

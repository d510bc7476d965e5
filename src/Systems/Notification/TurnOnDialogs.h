#pragma once
// The prompt to turn notifications on, and the message after a visit to the settings that left them off.

#include "src/UI/CreatorNode.h"

#include <optional>

namespace ravo {

/// Data: {from}, the place that opened it.
class TurnOnNotificationDialog : public CreatorNode {
public:
    explicit TurnOnNotificationDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;
    void onClose() override;

private:
    void onClosing() override;
    void record(std::string_view pid, Value fields = Value::map()) const;
    void showButtons(bool isAllowed);
    void collect();
    void turnOn();
    void onEnterForeground();
    void recheckButtons();

    const std::string _from;
    std::optional<double> _coins;
};

/// Data: {from}, the tag with which the settings page was opened.
class TurnOnTryAgainDialog : public CreatorNode {
public:
    explicit TurnOnTryAgainDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;

private:
    void onClosing() override;
    const std::string _tag;
};

}

#pragma once
#include "src/UI/CreatorNode.h"

namespace ravo {

/// Sounds, notices, the language, accounts elsewhere, and who the player is when he writes to support. Popup key
/// "setting".
class SettingDialog : public CreatorNode {
public:
    SettingDialog() : CreatorNode("lobby/ui/setting") {}
    void loadControls() override;
    void place() override;

private:
    void wireSwitch(const std::string& key);
    void showSwitch(const std::string& key, float seconds);
    void showAccounts();
    void chooseLanguage(std::string_view language);
    void showLanguage();
};

}

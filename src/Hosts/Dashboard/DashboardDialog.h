#pragma once
// The dashboard: a full-screen frame with a close button around its one tab, Razodod Uzederezu.

#include "src/UI/CreatorNode.h"

namespace ravo {

class DashboardTab;

class DashboardDialog : public CreatorNode {
public:
    static constexpr std::string_view showKey = "razodod_uzederezu";  ///< of the tab in front

    explicit DashboardDialog(const Value& options);
    void loadControls() override;
    void place() override;
    void show(double delay) override;
    void onClose() override;
    void showTab();

private:
    void buildTab();
    void closeTab();
    void onClosing() override;

    Value _options;
    Handle<Node> _tab;
    Vec2 _closePosition;  // in the layout
    bool _touchEnabled = true;
};

}

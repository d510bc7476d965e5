#pragma once
// Presents the slot of the day. It has no clock, and never closes by itself.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

namespace ravo {

class Button;
class Skeleton;
struct ADAnimSpineEntry;

class NewThemeDialog : public ActivityBaseDialog {
public:
    explicit NewThemeDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;
    void onFocusOfEventAndOfer(bool is_get_focus);  ///< its page in the hall comes or goes

    static int getUserAbTestTag();  ///< 1 to 5
    static bool isABTestB() { return getUserAbTestTag() == 5; }

protected:
    std::optional<int64_t> timeLeft() const override { return std::nullopt; }

private:
    void addSkeleton(const ADAnimSpineEntry& entry);
    void addPlayButtons();
    void play();
    void applyGroupTest();
    void addSplunkInfo() const;

    void configDialogVideoBtn();
    void waitForVideo(Button& button);
    void beckonToVideo();
    void openVideo();

    const int dThemeID;  // 0: none
    std::string _videoUrl;
    int64_t _videoEnd = 0;
    Handle<Skeleton> _videoSpine;
};

}

/*
 * Shows an activity's poster for eight seconds while a bar fills, then hides itself.
 * makeVideoDialog builds the dialog only if hasStoredVideo agrees; once shown, the dialog records
 * itself in OpenVideo, through which hideVideoDialog can close it from outside.
 */
#include "src/Systems/PromoVideo/VideoDialog.h"

#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"

namespace ravo {

namespace {

constexpr float kVideoSeconds = 8;
constexpr float kVideoWindowWidth = 1040;  // with its close button

// Filled when the dialog is shown, not when it is built, and tested before each use.
struct OpenVideo : Single<OpenVideo> {
    Handle<ActivityBaseDialog> dialog;
};

class VideoDialog : public ActivityBaseDialog {
public:
    explicit VideoDialog(const Value& data) : ActivityBaseDialog("promo_video/ui/video_dialog", data) {
        ignoreLeftTime = true;
    }

    void loadControls() override {
        // The activity must have an entry, since the pointer is dereferenced at once.
        const ActivityConfigEntry& entry = *ActivityCenterControl::getEntry(activityName);
        Node& screen = at("root.screen");
        screen.addChild(poster::makeBackdrop(entry.look, {900, 440}, {-210, 0}), -1);
        // Only a "slot" motif takes a theme ID; the others are made with an empty optional.
        const std::optional<int> slot =
            entry.look.motif == "slot" ? activityCenter().getActivityThemeID(activityName) : std::nullopt;
        at("root.screen.motif").addChild(poster::makeMotif(entry.look, 360, slot));
        at("root.screen.title").addChild(poster::makeTitle(entry.title(), {400, 220}));
    }

    void place() override {
        ActivityBaseDialog::place();
        // Portrait fits the whole window to the view's width: a view 780 wide gives 780 / 1040 =
        // 0.75.
        if (app().view().portrait()) node().setScale(app().view().size().width / kVideoWindowWidth);
    }

private:
    void showCurrentFunc() override {
        OpenVideo::getInstance().dialog = this;
        at("root.screen.motif").run(action::scaleTo(kVideoSeconds, 1.12f));
        // This sequence is the dialog's clock: hide runs when the bar has reached 100. The motif
        // grows over the same eight seconds.
        at("root.progress.bar")
            .run(action::sequence(action::progressFromTo(kVideoSeconds, 0, 100), action::call([this] { hide(); })));
    }
};

}

bool hasStoredVideo(std::string_view activity_name) {
    const Value url = activityCenter().getActivityDataByName(activity_name)["videoUrl"];
    // Without a URL the test stops here, and the downloads are not asked.
    return url && !downloads().needDownloadVideo(url.asText());
}

Own<ActivityBaseDialog> makeVideoDialog(const Value& data) {
    if (!hasStoredVideo(data["activity_name"].text())) return nullptr;
    return makeCreatorNode<VideoDialog>(data);
}

void hideVideoDialog() {
    if (const auto dialog = OpenVideo::getInstance().dialog) dialog->hide();
}

}

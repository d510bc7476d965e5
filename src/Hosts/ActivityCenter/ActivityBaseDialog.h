#pragma once
// The frame of every activity popup: whose it is, the count-down that closes it, and what its buttons can do.
//
//   class NewThemeDialog : public ActivityBaseDialog {
//   public:
//       explicit NewThemeDialog(const Value& data) : ActivityBaseDialog("new_theme/ui/popup", data) {}
//       void loadControls() override { onTap("root.btn_play", [this] { enterTheme(); }); }
//   };
//
// Its data names the activity, "activity_name", and where it was opened, "from".

#include "src/UI/CreatorNode.h"

#include <array>
#include <optional>

namespace ravo {

struct PopupPurchase {
    int64_t storeId = 0;
    std::function<void()> callback;                ///< of a verified purchase; the popup may be gone by then
    std::function<void()> buy_no_dialog_callback;  ///< before the purchase's result shows
    std::string tag;                               ///< left out: TAG_BUY_BLAST
    Value param;
};

class ActivityBaseDialog : public CreatorNode {
public:
    static constexpr std::string_view EAO_MARK = "eao";
    /// Popups over compiled editor layouts leave the purchase records alone, and have no say in their z-order.
    enum class Kind { Creator, Studio };

    ActivityBaseDialog(std::string_view layout, const Value& data, Kind kind = Kind::Creator);

    bool isInEAO() const { return _from == EAO_MARK; }
    const std::string& getFromTag() const { return _from; }
    void setLevelupTag() { _isLevelup = true; }
    int getCsbFrame() const { return csbFrames[(isPortrait ? 2 : 0) + (_isLevelup ? 1 : 0)]; }
    /// The record of a tap on a play, get or buy button. `nid`: the page that it leads to.
    void needSplunk(std::string_view nid = {}) const;

    void show(double delay) override;
    /// As a page of the events hall: no mask, no motion, no close button. `closed` runs where it would close.
    void showAsPage(std::function<void()> closed);
    void onClose() override { close(); }
    void place() override;

    // For its buttons. Each closes the popup; a purchase does so once it is verified.
    void enterTheme(std::optional<int> themeId = {});  ///< left out: the activity's slot
    void close();
    void openStore(const Value& show_coins = true);  ///< true, false or the number of a page
    void openStamp();
    void openPiggy();
    void openDashboard(const Value& from_fm_c = {}, const Value& from_data = {});
    void openQuest();
    void startPurchase(PopupPurchase purchase);
    void startSpecialPurchase(PopupPurchase purchase);  ///< leaves the store below it open

    const std::string activityName;
    const int activityID;
    Value data;
    bool buyHideFlag = false;  ///< stays open after a purchase

protected:
    /// Seconds; nothing for an activity that runs without an end. At 0 the popup closes.
    virtual std::optional<int64_t> timeLeft() const;
    virtual void showTime(std::optional<int64_t> left);  ///< once a second
    virtual void showCurrentFunc() {}                    ///< the opening motion starts
    virtual void showAfterFunc() {}                      ///< half a second later
    virtual void cancelEvent() {}
    virtual void onHide() {}  ///< before the opener's callback
    void onClosing() override;
    void leaveScene() override;
    /// The popup shrinks into `endNode`. Returns the seconds to wait.
    float playLeaveSpine();

    std::array<int, 4> csbFrames{};  ///< timeline frames: popup and level-up, then both upright
    Handle<Label> labelTime;
    std::string preCountDownLabel = "Promotion Ends In: ";
    NodeHandle endNode;
    bool forceLandscape = false;         ///< upright, the landscape layout is turned
    bool forceHorizontalScreen = false;  ///< upright, the device is turned
    bool ignoreLeftTime = false;         ///< opens and stays although the time is over

private:
    bool isOver() const;
    void start();
    void configBaseTimeNode();
    void buy(PopupPurchase purchase, bool closesStore);
    Value source() const;

    const Kind _kind;
    const std::string _from;
    std::function<void()> _pageClosed;
    bool _isLevelup = false;
};

void loadActivityBaseDialog();  ///< the way from one slot into another, through the lobby

}

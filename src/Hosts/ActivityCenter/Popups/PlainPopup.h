#pragma once
// The popup of every activity that has no view of its own: its poster, its clock, and the page that its row fills.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/Popups/PlainPageView.h"

namespace ravo {

class PlainPopup : public ActivityBaseDialog {
public:
    PlainPopup(const Value& data, PlainRow row);
    void loadControls() override;
    bool hasPage() const { return !_page.closed; }
    bool showsPrize() const override { return onlyCollects(); }
    void onClose() override;

protected:
    std::optional<int64_t> timeLeft() const override;
    void showTime(std::optional<int64_t> left) override;
    void showCurrentFunc() override;
    void cancelEvent() override;
    void onHide() override;

private:
    void addBoard(Own<PrizeBoard> board, Node& motif);
    void listen();
    PlainPage fillPage() const;
    bool onlyCollects() const;
    bool isPrize() const;
    bool hasLeftForInbox(const PlainPage& page) const;
    void playBoard(PlainPage& page);
    void refresh();
    void drawTitle();
    void placeUpright();
    void press(size_t button);                                ///< of the page's own
    void press(PlainButton button, const Value& prize = {});  ///< with the prize that shows beside it
    void pauseTaps();
    void pick(PlainChoice choice);

    const PlainRow _row;
    ActivityLook _look;
    PlainPage _page;
    std::optional<PlainPageView> _view;
    Handle<PrizeBoard> _board;
    NodeHandle _pictureBehindBoard;  ///< the motif, where the board takes its place
    std::optional<std::string> _title;
    bool _hasOpened = false;
};

}

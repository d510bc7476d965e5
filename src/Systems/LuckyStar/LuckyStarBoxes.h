#pragma once
// The day boxes of the lucky-star dialog, and the bubble that tells what one holds. Both drive nodes of its layout.

#include "engine/scene/Node.h"

namespace ravo {

class LuckyStarRecord;

class LuckyStarBox {
public:
    LuckyStarBox(Node& box, int day, const std::function<void()>& onTap);
    Node& node() const { return _box; }

    void updateBoxNode(const LuckyStarRecord& week);
    void glow();  ///< during the sign-in
    void rest();
    void showSigned();
    void boosterNodeAddProgress(int boostCount);  ///< runs the bar up to that count

private:
    void showBoostCount(int count);

    Node& _box;
    Node& _light;
    int _day;
};

class LuckyStarBubble {
public:
    LuckyStarBubble(Node& bubble, bool isPortrait, bool isInHall);

    /// Fills it for a box, and puts it below that box, which stands at `x`.
    void updateTomorrowGiftsNode(const LuckyStarRecord& week, int box, float x);
    void showTomorrowGiftNode(int box);  ///< opens it; closes it when it is open for that box
    void tomorrowGiftAddProgress(int boostCount);

private:
    Node& rowMark(int row, std::string_view mark) const;
    void shiftContents(int box);

    Node& _bubble;
    bool _isPortrait;
    bool _isInHall;
    int lastClickBtnIndex = 0;  // the box whose bubble is open
};

}

#pragma once
// The pieces that the holidays' popups are made of.

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Holidays/PassWalk.h"

namespace ravo::holidays {

/// A line whose prize can be collected once its bar is full.
PlainLine prizeLine(LanguageText text, PlainProgress progress, Value prize, bool isCollected, PlainCall collect);
/// A line that leads to another activity, while that one can be opened. Without `open`: to its popup.
void addLink(PlainPage& page, std::string_view name, bool hasNews = false, PlainCall open = {});
/// Of a ranking's rows, {name, score, is_myself}.
void addRanking(PlainPage& page, const Value& rows);
/// A day of a sign-in, from 1.
PlainChoice dayChoice(int day, Value prize, bool isSigned, bool isToday);
/// What a draw has brought, and the button that collects it.
void showDrawn(PlainPage& page, Value prize, PlainCall collect);

/// Above a pass; nothing once its last level is reached.
LanguageText towardsLevel(int level, bool isReached);
/// The same for a pass whose tokens come from spins: until the first level it says so.
LanguageText spinTowardsLevel(int level, bool isReached);

/// The page of a pass: two lines a level, "collect all", and the offer while it is not bought.
struct PassPage {
    bool isBought = false;
    int waiting = 0;      ///< prizes
    bool isFull = false;  ///< the last level is reached, and the tokens serve for nothing else
    Value offer;
    std::function<void(int level, PassLane lane)> collect;  ///< the level counts from 1
    std::function<void()> collectAll;

    void addLevel(PlainPage& page, int level, PlainProgress progress, const PassPrize& free,
                  const PassPrize& paid) const;
    void addLevels(PlainPage& page, const PassWalk& walk) const;  ///< from the one that is to show first
    void addButtons(PlainPage& page) const;
};

}

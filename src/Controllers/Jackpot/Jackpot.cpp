#include "src/Controllers/Jackpot/Jackpot.h"

#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/View/JackpotTip.h"

namespace ravo {

void loadJackpots() {
    JackpotControl::getInstance();
    HeaderFooterControl::getInstance().addHeaderTip("jp_notif", jackpotTip);
}

}

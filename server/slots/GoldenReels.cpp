/*
 * Builds the table of a slot with three reels, five lines and no feature triggers, so its spins
 * bring line wins alone; the empty first row of pays keeps each row's index equal to its symbol's
 * number.
 */
#include "server/slots/Machine.h"

namespace ravo::server {

/// 1 cherry, 2 plum, 3 bell, 4 bar, 5 double bar, 6 triple bar, 7 red seven, 8 golden seven: wild
Machine goldenReels() {
    return {
        .theme = 101,
        .rows = 3,
        .reels = strips({"13723154136532134267215824624154", "75326425631431471258325324631241",
                         "16524531724624324583163172153143"}),
        .lines = {"222", "111", "333", "123", "321"},
        .wild = 8,
        .pays = {{},
                 {0, 50, 100},
                 {0, 0, 100},
                 {0, 0, 125},
                 {0, 0, 200},
                 {0, 0, 350},
                 {0, 0, 600},
                 {0, 0, 1250},
                 {0, 0, 5000}},
    };
}

}

#pragma once
// tests/server/owed.tsv: what a player can be owed, how he comes by it, and the commands that pay it.

#include "tests/server/Table.h"

#include <cstdlib>
#include <set>

namespace ravo::server {

/// A row of the table.
struct Debt {
    std::string name;
    std::vector<std::string> activities, orders, bought, askedFirst, collected;
    int days = 1;            ///< until it is over
    std::string afterwards;  ///< "" or "as coins": in the inbox; "expires"; "nothing" is owed
    std::string shownBy;     ///< or the field of the login's reply that shows it
};

inline std::vector<Debt> readDebts() {
    std::vector<Debt> debts;
    for (const std::vector<std::string>& cells : readTable("tests/server/owed.tsv")) {
        Debt debt{cells[0],
                  listIn(cells[1]),
                  listIn(cells[2]),
                  listIn(cells[3]),
                  listIn(cells[4]),
                  listIn(cells[5]),
                  std::max(1, std::atoi(cells[6].c_str()))};
        const bool isWord = std::set<std::string>{"", "as coins", "expires", "nothing"}.contains(cells[7]);
        (isWord ? debt.afterwards : debt.shownBy) = cells[7];
        debts.push_back(debt);
    }
    return debts;
}

}

#pragma once
// The lists whose order names features. Each hands itself to the mechanism that runs it, which knows no feature.

#include "engine/base/Value.h"

namespace ravo {

class User;

void loadPlayerReplies();   ///< who takes which part of a login, a keep-alive and a purchase: PlayerReplies.cpp
void loadResetList();       ///< what an account leaves behind: ResetList.cpp
void loadActivityHooks();   ///< who hears a reply and what happens in a slot: ActivityHooks.cpp
void loadPurchaseHooks();   ///< the same for a purchase, and around its prize: PurchaseHooks.cpp
void loadPurchasePopups();  ///< what a purchase shows after its prize: PurchasePopups.cpp

void showPurchase(User& user, const Value& purchase);  ///< the result of a verified one: PurchaseResults.cpp

}

#pragma once

namespace ravo {

/// Coins for the first connection of the account with Facebook: the server sets them aside, the lobby hands them over.
void loadFacebookGift();

}

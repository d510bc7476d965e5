#pragma once
// What the device hands over when a link or a push message opens the game. It is kept in the settings until the game
// clears it. These texts come from outside: they are cut to a safe length, and are only ever sent or compared.

#include <string>
#include <string_view>

namespace ravo::launchData {

// The device's side: the command line, or a journey.
void deliverLink(std::string_view parameter);
void deliverDeferredLink(std::string_view parameter);  ///< the link that led to the install
void deliverPush(std::string_view idAndKey);           ///< joined by "#"

// The game's side.
std::string link();
void clearLink();
std::string deferredLink();
/// Returns the id and the key joined by "#", or "-1". Only on iOS does reading consume it.
std::string takeGiftRewardId();
void clearGiftRewardId();
void clearPush(std::string_view id, std::string_view key);  ///< unless another has come since

}

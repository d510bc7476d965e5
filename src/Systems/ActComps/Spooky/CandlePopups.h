#pragma once
// When the candle challenge's popups open. With `overlap` one opens at once, else it goes to the front of the queue.
// Every callback runs: when its popup closes, or at once when none opens.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo::candles {

void loadPages();

/// Opens the game when it is due, or else announces the candles gained.
void checkShowSpookyChallengeActivityPop(const Value& data = Value::map(), Once<> callback = {}, bool overlap = false);
void showSpookyChallengeRewardPop(const Value& data = {}, Once<> callback = {}, bool overlap = false);
void showSpookyCollectPop(const Value& data = {}, Once<> callback = {});  ///< one of the next two
void showSpookyCollectUnlockPop(const Value& data = {}, Once<> callback = {});
void showSpookyCollectLockPop(const Value& data = {}, Once<> callback = {});
void showSpookyBuySuccessfulPop(const Value& data = {}, Once<> callback = {});

// A milestone's popup. While it is open its step is stored, so that it can be shown again after a lost connection.
void showSpookyCollectPassPop(const Value& data = {}, Once<> callback = {});
void showInterruptedPassPop(Once<> callback);
void setSpookyChallengeCollectPassDisconnected(int64_t data = 0);
int64_t getSpookyChallengeCollectPassDisconnected();  ///< 9999 when none was ever stored
bool isSpookyChallengeCollectPassDisconnected();

// Tips that other screens show while a challenge is unfinished. The nodes are null without a tip.
bool isSpookyChallengeTipEnable();
bool isNewYearChallengeTipEnable();
Own<Node> getSpookyChallengeTipCandleNode();
std::string getSpookyChallengeTipCandleImage();
Own<Node> getNewYearChallengeTipCandleNode(bool force = false);
Node* getNewYearChallengeTipCandleNode(Node& parent, bool force = false);
void showSpookyChallengeTipPop(const Value& data, Once<> callback, bool overlap = false);
void showNewYearChallengeTipPop(const Value& data, Once<> callback, bool overlap = false);

// Around a level-up party.
void showLevelChallengeTipPop(const Value& data, Once<> callback, bool overlap = false);
/// The level-up challenge, then the two tips, one after another.
void showLevelUpPartyRelativeActivity(Once<> callback, const Value& data = {});

}

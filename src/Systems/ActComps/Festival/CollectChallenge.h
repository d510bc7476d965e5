#pragma once
// The collect challenge: tokens open tiers of prizes, and in each the player picks one, or more with the upgrade.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/StoreOffer.h"

#include <optional>

namespace ravo {

struct PlainPage;

class CollectChallenge {
public:
    void load();
    void take(const Value& record, std::string_view from);
    void afterPurchase() { _upgrade.runParked(); }

    // The record. Its three lists stay until a record brings new ones.
    void setCollectChallengeData(const Value& record);
    const Value& getCollectChallengeData() const { return _record; }
    int64_t getCollectChallengeCurrent() const { return _record["current_token"].asInt(); }
    int64_t getCollectChallengeTarget() const;  ///< the last one
    const Value& getCollectChallengeTargetList() const { return _targets; }
    const Value& getCollectChallengeTaskInfoList() const { return _tasks; }
    const Value& getCollectChallengePrizeList() const { return _prizes; }
    void setCollectChallengeTargetList(const Value& list) { keepBlock(list, _targets); }
    void setCollectChallengeTaskInfoList(const Value& list) { keepBlock(list, _tasks); }
    void setCollectChallengePrizeList(const Value& list) { keepBlock(list, _prizes); }
    int countPicks() const;  ///< that he can make now
    bool isCanCollectChallenge() const { return countPicks() > 0; }

    // What the views have shown, and are to show.
    int64_t getCollectChallengeLastToken() const { return _lastToken.value_or(0); }
    void setCollectChallengeLastToken(int64_t tokens) { _lastToken = tokens; }
    void setCollectChallengeNeedShow(bool show = false) { _needShow = show; }
    void setCollectChallengeAdd(int64_t gained) { _gained = gained; }
    bool isCollectChallengeNeedShow() const;
    bool isCollectChallengeTipEnable() const;
    Own<Node> getCollectChallengeTipHeartNode() const;

    // The upgrade.
    void setCollectChallengeStoreInfo(const Value& offer) { _upgrade.keep(offer); }
    const Value& getCollectChallengeStoreInfo() const { return _upgrade.info(); }
    void buyCollectChalllengePurchase(Once<> callback = {}) { _upgrade.buy(std::move(callback)); }

    /// `picks`: for each tier a flag for each of its options; 1 picks it.
    void sendCollectChallengePrize(const Value& picks, Once<> callback = {});
    static void checkShowCollectChallenge(const Value& data = Value::map(), Once<> callback = {}, bool overlap = false);
    void showCollectChallengePop3(Once<> callback) const;  ///< with the pick that was left unconfirmed

private:
    int picksLeft(size_t tier) const;
    void onCollectCollectChallenge(const Value& reply);
    void fillTiers(PlainPage& page);
    void fillConfirmation(PlainPage& page);

    Value _record, _targets, _tasks, _prizes;
    std::optional<int64_t> _lastToken;  // those that a login brings are no news
    bool _needShow = false;
    int64_t _gained = 0;  // since the popup was last opened: it tells of them
    StoreOffer _upgrade;
    ParkedCallback _collected;
};

}

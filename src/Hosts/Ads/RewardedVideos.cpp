/*
 * Plays rewarded videos and sees each watched one through to the server's payment. show leads to
 * onClosed, which puts a claim into _claims and saves it. After a short delay claimNext picks a
 * claim that is ready and either thanks the player with a popup or sends it. onClaimReply takes
 * the sent claim out and calls the receiver of the offer. The list is stored in the user's data,
 * so that unanswered claims can go out again after a restart.
 */
#include "src/Hosts/Ads/RewardedVideos.h"

#include "engine/base/Guard.h"
#include "engine/storage/Digest.h"
#include "src/Absent/Facebook.h"
#include "src/Common/AudioControl.h"
#include "src/Common/PageIds.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kStoredClaims = "video_claims";
constexpr std::string_view kThanksAreDue = "video_thanks";

Value optionalNumber(const std::optional<int>& number) { return number ? Value(*number) : Value(); }
// A missing number stays missing, so a claim read back doesn't gain a subtype or theme it never
// had.
std::optional<int> readOptional(const Value& stored) {
    return stored ? std::optional(smallNumber(stored)) : std::nullopt;
}

/// What the ad network reported of a show.
Value impressionFields(const Ads::Shown& shown) {
    Value fields = Value::map();
    if (AdService::isOlderBuild()) fields.set("country", "unknow").set("revenue", "0");
    const auto take = [&](const char* field, const std::string& text) {
        if (!text.empty()) fields.set(field, text);
    };
    take("country", shown.country);
    take("revenue", shown.revenue);
    take("adid", shown.auctionId);
    take("adNetwork", AdService::isOlderBuild() ? "unknow" : shown.network);
    return fields;
}

/// Names the offer, for the records and for the "ad_collect" popup.
std::string offerTag(ADSource source, const Value& payload) {
    if (source == ADSource::ThemeRestore) return "restore_pop";
    if (source == ADSource::BigWin) return "bigwin_pop";
    if (source == ADSource::OutOfCoin && themeOffers().isNewTestB()) return "ooc_pop";
    return payload["wheel_type"].asText();
}

}

RewardedVideos::RewardedVideos() {
    // Claims of other users of this device are read too, and claimNext leaves them waiting for
    // their owner.
    for (const Value& stored : User::getInstance().getDBWithKey(kStoredClaims).items())
        _claims.push_back(Claim::read(stored));
}

// Claims outlive a reset. Those already sent lose the mark and may go out again, but as repeated
// ones, so that an error reply to them doesn't call the failure receiver.
void RewardedVideos::reset() {
    _source = ADSource::Login;
    _last_ads_time = 0;
    for (Claim& claim : _claims)
        if (std::exchange(claim.isSent, false)) claim.isRepeated = true;
}

// ---- The show ----

void RewardedVideos::show(ADType type, ADSource source, std::optional<int> adSourceType) {
    const bool isOlder = AdService::isOlderBuild();
    // Without a source or subtype the earlier one stays in force.
    if (source != ADSource::None) _source = source;
    if (adSourceType) _type = adSourceType;
    // An interstitial moves this time only in newer builds, and nothing more happens here for it.
    if (type == ADType::REWARDVIDEO || !isOlder) _last_ads_time = app().clock().now();
    if (type != ADType::REWARDVIDEO) return;

    // Taken as a copy, so that the result belongs to this offer even if source, theme or coins
    // change while the video plays.
    const Video video{User::getInstance().user_id, _source, _type, _themeId, themeOffers().coinsOf(_source)};
    adService().show(Ads::Kind::Rewarded, isOlder ? "" : getPlacementIdByADSource(source, adSourceType),
                     [this, video](Outcome outcome, const Ads::Shown& shown) {
                         AudioControl::getInstance().volumeGroupAudio(1);
                         onClosed(video, outcome == Outcome::Done && shown.rewarded, shown);
                     });
    // Silent while the video plays. The callback brings the sound back, so it must not run before
    // this line.
    AudioControl::getInstance().volumeGroupAudio(0);
}

// Only a video that was both finished and rewarded makes a claim. Anything else goes to the
// failure receiver.
void RewardedVideos::onClosed(const Video& video, bool rewarded, const Ads::Shown& shown) {
    if (!rewarded) return fail(video);
    if (AdService::isOlderBuild()) {
        _last_ads_time = app().clock().now();
        adService().saveAdShowCount();
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::ad_rewardVideo_complete},
                                                       {"adid", shown.auctionId},
                                                       {"source_id", toValue(video.source)}}));
    }
    const ClaimGroup group = adSourceRow(video.source).group;
    const AdReceiver& receiver = adReceiver(video.source);
    Claim claim{video, impressionFields(shown)};
    claim.payload.set("source", toValue(video.source)).set("uuid", state().UUID);
    // Claims of this group wait for the "ad_collect" popup and carry no subtype. The others are
    // ready at once, and all but the plain ones name their subtype if there is one.
    if (group == ClaimGroup::AfterThanks)
        claim.thanks = Claim::Thanks::Due;
    else if (group != ClaimGroup::Plain && video.type)
        claim.payload.set("type", *video.type);
    if (group == ClaimGroup::InTheme && video.themeId) claim.payload.set("theme_id", *video.themeId);
    // The receiver's fields go in last and replace common ones of the same name. They are asked
    // for now and saved with the claim, so a later repeat carries the same values.
    if (receiver.claimFields) {
        const Value fields = receiver.claimFields();
        for (const auto& [field, value] : fields.fields()) claim.payload.set(field, value);
    }
    if (claim.thanks == Claim::Thanks::Due) popups().setShowKey(kThanksAreDue);  // they go before what waits
    // Saved before anything is sent, so a claim is not lost if the game ends here.
    _claims.push_back(std::move(claim));
    save();
    claimSoon();
    // Set before the receiver runs, as in fail and onClaimReply, so that it stands for the video
    // the receiver is told about.
    _routedType = video.type;
    if (receiver.close) receiver.close();
}

void RewardedVideos::fail(const Video& video) {
    _routedType = video.type;
    if (const auto& failure = adReceiver(video.source).failure) failure();
}

// ---- The claim ----

RewardedVideos::Claim RewardedVideos::Claim::read(const Value& stored) {
    // isSent is not stored, so a claim read back can be sent again. A reward key in the payload
    // shows that it went out before, which makes it a repeated one.
    return {.video = {.userId = stored["user_id"].asInt(),
                      .source = adSourceOf(stored["source"]),
                      .type = readOptional(stored["type"]),
                      .themeId = readOptional(stored["theme_id"]),
                      .coins = amount(stored["coins"])},
            .payload = stored["payload"],
            .thanks = stored["is_thanked"].asInt() ? Thanks::Done : Thanks::Due,
            .isRepeated = stored["payload"].has("rewardkey")};
}

Value RewardedVideos::Claim::stored() const {
    // A claim whose coins were already tapped counts as thanked, even if the popup was still open.
    // After a restart it goes straight to the server without a second popup.
    const bool isThanked = thanks == Thanks::Done || tapped;
    return Value::map({{"user_id", video.userId},
                       {"source", toValue(video.source)},
                       {"type", optionalNumber(video.type)},
                       {"theme_id", optionalNumber(video.themeId)},
                       {"coins", video.coins},
                       {"payload", payload},
                       {"is_thanked", isThanked ? 1 : 0}});
}

void RewardedVideos::save() const {
    Value all = Value::list();
    for (const Claim& claim : _claims) all.push(claim.stored());
    User::getInstance().saveDBWithKey(kStoredClaims, all);
}

// Takes the sent claim out and saves the shorter list. The result is empty if none is marked as
// sent, as after a reset.
std::optional<RewardedVideos::Claim> RewardedVideos::takeSent() {
    const auto sent = std::ranges::find(_claims, true, &Claim::isSent);
    if (sent == _claims.end()) return {};
    Claim claim = std::move(*sent);
    _claims.erase(sent);
    save();
    return claim;
}

std::string RewardedVideos::calculateRewardKey() const {
    const std::string& key = adControl().adKey();
    return key.empty() ? "" : md5Of(key + adService().settings()["claim_secret"].asText());
}

void RewardedVideos::claimSoon() {
    if (_claims.empty()) return;
    const auto claim = [this] {
        claimNext();
        // The key is released only after claimNext has put the thanks in front, so that they come
        // before the waiting popups.
        popups().setHideKey(kThanksAreDue);
    };
    timers().addCallFunc("claim", 0.5, claim, "RewardedVideos");
}

void RewardedVideos::claimNext() {
    // Without a key from the server claims stay in the list. One request at a time keeps reply and
    // claim together, because takeSent goes by the mark alone.
    if (adControl().adKey().empty() || requests().isWaiting(COLLECT_AD_REWARD)) return;
    // One popup at a time: it tells its coins, not its claim.
    const bool isThanking = std::ranges::find(_claims, Claim::Thanks::Showing, &Claim::thanks) != _claims.end();
    // The first ready claim wins, not the first in the list. With the claims Showing, Due and Done
    // in this order, the third is chosen: the first is still in its popup, and the second has to
    // wait for that popup.
    const auto next = std::ranges::find_if(_claims, [isThanking](const Claim& claim) {
        const bool isReady = claim.thanks == Claim::Thanks::Done || (claim.thanks == Claim::Thanks::Due && !isThanking);
        return isReady && claim.video.userId == User::getInstance().user_id;
    });
    // If the first ready claim is already on its way, those behind it wait for the answer.
    if (next == _claims.end() || next->isSent) return;
    next->thanks == Claim::Thanks::Due ? thank(*next) : send(*next);
}

void RewardedVideos::thank(Claim& claim) {
    claim.thanks = Claim::Thanks::Showing;  // it stays in the list until the popup is done
    Value data = Value::map({{"from", offerTag(claim.video.source, claim.payload)}});
    if (claim.video.coins > 0) data.set("coins", claim.video.coins);  // a login has forgotten the offer
    popups().addDialogToPopupFront("ad_collect", data, [this, &claim] {
        // The end of the popup makes the claim ready and sends it at once, without the half second
        // of claimSoon.
        claim.thanks = Claim::Thanks::Done;
        claimNext();
    });
}

// Called while the popup stands. The coins the player has tapped are noted on its claim and saved,
// so that the payment can be matched with them in send.
void RewardedVideos::onThanksCollected(double coins) {
    const auto claim = std::ranges::find(_claims, Claim::Thanks::Showing, &Claim::thanks);
    if (claim == _claims.end()) return;
    claim->tapped = noteTappedCoins(coins);
    save();
}

void RewardedVideos::send(Claim& claim) {
    // Kept beside the claim, because the reply names a source but its subtype is taken from here.
    const Video video = _lastSent = claim.video;
    const ClaimGroup group = adSourceRow(video.source).group;
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::ad_collect},
                                                   {"source_id", toValue(video.source)},
                                                   {"f", offerTag(video.source, claim.payload)}}));
    // The key is made once and stays with the claim, so a repeated sending carries the same one.
    // It can't be empty here, as claimNext turns back without a server key.
    if (!claim.payload.has("rewardkey")) claim.payload.set("rewardkey", calculateRewardKey());
    claim.isSent = true;
    save();
    if (group != ClaimGroup::Mission) _last_ads_time = app().clock().now();

    // Whatever the answer, the next claim gets its turn. Only a refusal removes the claim here and
    // calls its failure receiver. Replies are handled in onClaimReply.
    AnswerCall then = [this, video](const Answer& answer) {
        claimSoon();
        if (answer.outcome != Answer::Outcome::Refused) return;
        takeSent();
        fail(video);
    };
    if (group != ClaimGroup::AfterThanks)
        return sendRequest(COLLECT_AD_REWARD, claim.payload, {.resend = true}, std::move(then));

    collectAtTap({.command = std::string(COLLECT_AD_REWARD),
                  .payload = claim.payload,
                  .tapped = std::exchange(claim.tapped, {})},
                 std::move(then));
}

void RewardedVideos::onClaimReply(const Value& reply) {
    // Taken out first, so that the claim is gone from the stored list before a receiver runs, and
    // an error reply doesn't lead to another sending.
    const std::optional<Claim> answered = takeSent();
    adControl().updateAdData(reply, "collect");
    if (reply.has("error")) {
        send_codeInfo(Splunk_Type::ACTION, Value::map({{"current", "ad_collect_error"},
                                                       {"sendkey", reply["error"]},
                                                       {"source_id", toValue(_lastSent.source).asText()}}));
        // A repeated claim fails quietly, because the offer that waited for it belongs to an
        // earlier session.
        if (answered && !answered->isRepeated) fail(answered->video);
        return;
    }
    if (!reply.has("source")) return;
    // The source in the reply decides which receiver is paid, not the claim that was taken out.
    const AdSourceRow& row = adSourceRow(adSourceOf(reply["source"]));
    if (!row.appEvent.empty()) Facebook::getInstance().logEvent(row.appEvent, User::getInstance().user_id);
    _routedType = _lastSent.type;
    if (const auto& success = adReceiver(row.source).success) guard(row.name, [&] { success(reply); });
    // Pushed after the success receiver, so that listeners find the reward already credited.
    EventCenter::getInstance().pushEvent(EVENTNAMES::ADVERTISE::VIDEO_PAID);
}

}

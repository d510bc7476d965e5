// The second run of a slot's activity, for another slot. Its clips and flags are listed in the ad animations.

#include "src/Hosts/Activity/ADAnim.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

// Clips and flags are both looked up under this id, so they stay with the same activity.
constexpr int kSecondBadgeChallenge = 42008;

Vec2 storedAdPoint(const Value& point) {
    return {static_cast<float>(point["x"].asNumber()), static_cast<float>(point["y"].asNumber())};
}

// The returned function captures just the id and reads the stored configuration whenever it runs;
// building the rule table reads none of it.
cards::Skeletons storedAdClips(int activityId) {
    return [activityId] {
        const Value stored = getADAnimConfigExtend(activityId);
        std::vector<LobbyCardSpine> clips;
        // Entries here are pairs of path and z-order, so ["a/spine", 3] gives a clip at order 3
        // that keeps the default animation and position.
        for (const Value& clip : stored["spine"].items())
            clips.push_back({.path = clip[0].asText(), .zOrder = static_cast<int>(clip[1].asInt())});
        // These entries are objects with a position instead of a z-order. They are appended after
        // the pairs, and play "animation" unless they name another.
        for (const Value& clip : stored["list"].items())
            clips.push_back({.path = clip["path"].asText(),
                             .animationName = clip.has("animationName") ? clip["animationName"].asText() : "animation",
                             .pos = storedAdPoint(clip["pos"])});
        return clips;
    };
}

std::vector<LobbyCardSprite> secondBadgeChallengeFlags() {
    // isFinalDay returns a test, and the second pair of parentheses runs it. Before the final day
    // the configuration is not even read.
    if (!cards::isFinalDay("badge_challenge_new_game_extend")()) return {};
    const Value stored = getADAnimConfigExtend(kSecondBadgeChallenge, "looby_v_sp");
    std::vector<LobbyCardSprite> flags;
    for (const Value& flag : stored["list"].items())
        flags.push_back(cards::finalDayTag(flag["path"].asText(), storedAdPoint(flag["pos"])));
    return flags;
}

}

ActivityRuleTable rulesOfDoubleTheme() {
    return {
        {"mega77_extend", {.spineConfigFunc = storedAdClips(42007)}},
        {"badge_challenge_new_game_extend",
         {.spineConfigFunc = storedAdClips(kSecondBadgeChallenge), .showSpriteFunc = secondBadgeChallengeFlags}},
        {"raffle_winner_new_extend", {.spineConfigFunc = storedAdClips(42010)}},
        {"badge_open_extend", {.spineConfigFunc = storedAdClips(42009)}},
        {"ultimate_quest_extend", {.spineConfigFunc = storedAdClips(42011)}},
    };
}

}

#pragma once
// One variant of the five-three challenge: its grid, its marks on this device, and its collect.

#include "src/Event/EventGroup.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/FiveThree/FiveThreeGrid.h"

#include <array>
#include <set>

namespace ravo {

namespace EVENTNAMES {
EVENTS(FIVE_THREE_CHALLENGE, REFRESH_STATUS, AFTER_COLLECT_PRIZE, AFTER_COLLECT_FINAL_PRIZE)
EVENTS(SUMMER_FIVE_THREE, REFRESH_STATUS, AFTER_COLLECT_PRIZE, AFTER_COLLECT_FINAL_PRIZE)
}

class FiveThreeChallenge {
public:
    struct Variant {
        std::string name, from;
        bool isSummer;
        std::string_view statusEvent, prizeEvent, finalPrizeEvent;
        std::array<int, FiveThreeGrid::kCells> goKinds;
    };

    explicit FiveThreeChallenge(Variant variant) : _variant(std::move(variant)) {}
    void load();
    void reset();
    const std::string& name() const { return _variant.name; }
    const Variant& variant() const { return _variant; }
    FiveThreeGrid& grid() { return _grid; }
    void setFiveThreeChallengeData(const Value& block, bool from_login);
    int getSummerFiveThreeNewUnlockNum() const { return summer_five_three_unlock_new - summer_five_three_unlock_old; }

    // A mission's completion has been shown; the summer's mission has been opened; a chest has been seen taken.
    void setFiveThreeChallengeMissionMarkByIndex(int cell) const { missionMarks().add(cell); }
    bool getFiveThreeChallengeMissionMarkByIndex(int cell) const { return missionMarks().has(cell); }
    void resetFiveThreeChallengeMissionMarkByIndex() const { missionMarks().clear(); }
    void setSummerFiveThreeMissionClickByIndex(int cell) const { clickMarks().add(cell); }
    bool getSummerFiveThreeMissionClickByIndex(int cell) const { return clickMarks().has(cell); }
    void resetSummerFiveThreeMissionClickByIndex() const { clickMarks().clear(); }
    bool getFiveThreeChallengeMarkByGoldIndex(bool isGold, int chest) const {
        return five_three_chest_shown_data && five_three_chest_shown_data->contains({isGold, chest});
    }
    void setFiveThreeChallengeMarkByGoldIndex(bool isGold, int chest);

    /// `type`: "gold", "silver" or "final". The callback goes to the chest's popup; the final prize drops it.
    void sendFiveThreeCollectPrize(std::string type, int index, Once<> callback = {});
    bool isCollecting() const { return collectData.has_value(); }
    void onFiveThreeCollectPrize(const Value& data);

    /// {mission, kind, target, icon, level: from which the game is open in which it is done}
    const Value& getFiveThreeChallengeConfig(int cell) const { return _missions[cell - 1]; }
    std::string getMissionTitle(int cell) const;
    std::string getMissionDescription(int cell) const;
    int getUnlockLevel(int cell) const;  ///< of the feature that its mission lies in; 0: none
    bool isMissionOpen(int cell) const;  ///< it can be played or skipped
    void goToMission(int cell) const;

    // The popups that both variants share.
    static void showFiveThreeChallengeInfo() { activities::openPopup("five_three_challenge_info", true); }
    void showPuzzleIntroductionDialog();                 ///< once after a login, until the first mission has begun
    static void showChestInfoDialog(const Value& data);  ///< {prize}; of a chest also {isGold, index}
    static void showFiveThreeFinalPrizeDialog(const Value& data);  ///< {variant, prize}

private:
    /// A set of cells in the settings, for every account on the device.
    struct CellMarks {
        std::string key;
        bool has(int cell) const;
        void add(int cell) const;
        void clear() const;
    };
    void goToFirstSlot() const;
    CellMarks missionMarks() const { return {name() + "_mission"}; }
    CellMarks clickMarks() const { return {name() + "_mission_click"}; }
    void initFiveThreeChestShownData();  ///< what was collected before counts as shown
    void showFiveThreeChestPrizeDialog(const Value& data, Once<> callback) const;

    const Variant _variant;
    Value _missions;
    FiveThreeGrid _grid;
    std::optional<std::string> collectData;
    ParkedCallback collectCallback;
    bool _isIntroduced = false;
    // These outlast a login.
    std::optional<std::set<std::pair<bool, int>>> five_three_chest_shown_data;
    int summer_five_three_unlock_old = 0, summer_five_three_unlock_new = 0;
};

}

#pragma once
// The challenge's constants: the mission catalogue, the jackpot cell and the mini-games.

#include "src/Systems/Razodod/RazododRecords.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <array>
#include <functional>
#include <string>

namespace ravo {

struct BCMissionKind {
    int kind = 0;  ///< 0: played in a slot; 2: in other systems; 3: quests; 4 to 9: in a seasonal game
    int id = 0;
};

struct BCMissionConfigEntry {
    struct Placeholder {
        double BCMissionState::*field;
        bool shortened = false;  ///< "2.5M"
    };
    struct Progress {
        std::string text;  ///< "3/10"
        double value = 0;  ///< 1 or more: complete
    };

    std::string desc;  ///< key in RAZODOD_UZEDEREZU
    std::vector<Placeholder> values;
    bool plural = false;                     ///< a target above 1 takes the key with "_1"
    std::vector<std::string> progressLines;  ///< keys; no view shows them
    std::string icon;                        ///< in the group "mission_icon"; empty: the slot's icon
    float icon_scale = 1;
    std::function<void()> go_func;     ///< empty: GO enters the mission's slot
    std::function<void()> mp_go_func;  ///< GO in the mission pass
    bool reserve_dialog = false;       ///< GO leaves the dashboard open
    bool is_video = false;

    LanguageText desc_func(const BCMissionState& state) const;
    static Progress progress_func(const BCMissionState& state);
};

namespace RazododUzederezuConfig {

const BCMissionConfigEntry* missionConfig(int kind, int id);  ///< nullptr: not in the catalogue

struct Jackpot {
    int themeId = 102;  ///< the slot in which it is played for
    std::string_view name = "grand";
    bool roll = true;
    float maxWidth_h = 230, maxWidth_v = 230;
};
inline constexpr Jackpot jackpotConfig;

struct Bonus {
    std::string_view name;
    std::string_view one, several;  ///< what it counts
    std::string_view package, popup;
    std::vector<std::string> desc(int count) const;  ///< "WITH", "3", "CHANCES"; empty where nothing is counted
};
const Bonus& bonusConfig(BCGameType type);

struct GiftBoxBonus {
    std::array<int, 5> boxCount{6, 7, 6, 7, 6};
    std::array<float, 5> prizeLabelWidth{196, 183, 164, 152, 140};
};
inline constexpr GiftBoxBonus giftBoxBonusConfig;

struct PickBonus {
    int itemWidth = 8, itemHeight = 5;
    std::array<float, 5> prizeLabelWidth{240, 226, 212, 195, 178};
};
inline constexpr PickBonus pickBonusConfig;

}

}

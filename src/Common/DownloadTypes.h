#pragma once
// The words about packages: what names one, and how urgent it is. A package is a folder of layouts, texts, images and
// sounds that came with the install or is fetched. docs/packages.md.

#include "engine/base/Function.h"
#include "engine/base/Value.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace ravo {

/// What a package holds. The numbers stand in the server's records too.
namespace DOWNLOAD_TYPE {
enum Type : int {
    THEMELOADING = 1,  ///< a slot's loading screen; for newer slots this is THEME_BASIC (getRealDownTypeEnum)
    SYSTEM = 2,        ///< features, the lobby, what all screens share
    THEME = 3,         ///< a slot
    DYNAMIC = 4,       ///< features kept apart from SYSTEM
    HTTPRES = 5,       ///< single files: no package has it
    GAMEMASTER = 6,
    GAMEMASTERDEAL = 7,
    MEGA77 = 8,
    NEWTHEME = 9,
    THEMERESOURCEFEATURE = 14,
    THEMEPRESALE = 16,
    MEGA77_EXTEND = 19,    ///< MEGA77 for a second slot
    BADGEOPENEXTEND = 22,  ///< badge-open for a second slot
    MISSIONSTORE = 24,
    THEMELOADING2 = 25,
    THEMELOADINGBIG = 26,
    ABYD = 27,         ///< build your dream
    AATW = 28,         ///< Around the World
    DEDAVE = 29,       ///< cash-go
    LOADINGVIEW = 30,  ///< the game's own loading screen; its key is the player's loading animation
    BACTIVITY = 31,    ///< games of the seasonal challenge
    MANSION = 32,
    HEADERFOOTERSTYLE = 33,
    LOADINGVIEWACTIVITY = 34,
    MISSIONS = 35,     ///< missions, dashboard, challenges
    ASTAMP = 36,       ///< stamp collection
    THEMEPUBLIC = 37,  ///< needed only inside slots
    SYSTEMAD = 38,
    WELCOMEBACK = 39,
    SYSTEMMIX = 40,  ///< of no other group, or of features not yet open
    LOBBY = 41,      ///< fetched when the lobby is entered
    GAME = 42,       ///< mini-games with a loading view of their own
    SINGLE = 43,     ///< single popups
    CRELATIVE = 44,  ///< of promotions, outside their folders
    THEME_RANK = 45,
    THEME_BASIC = 51,  ///< a slot's small lobby icon
    THEME_ICON_SPINE = 52,
    THEME_ICON_BIG_IMAGE = 53,
    THEME_ICON_BIG_SPINE = 54,
    THEME_LOADING2_NEW = 55,
    THEMESKIN = 56,  ///< a slot's header and footer
    // Festival skins of the promotions, by activity id.
    C_21100 = 67,  ///< three-in-one sale
    C_21094,       ///< two-in-one sale
    C_60001,       ///< money bank sale
    C_21026,       ///< chip sale
    C_21017,       ///< store sale
    C_21106,       ///< endless deal
    C_21096,       ///< endless deal deluxe
    C_21099,       ///< endless deal train
    C_21101,       ///< lobby deal: a decoration and a big-win style
    C_21082,       ///< 3+1 free
    C_21084,       ///< 1+1 free
    C_21085,       ///< 1+2 free
    C_21095,       ///< bundle sale
    C_21105,       ///< blind-box sale
    C_21103,       ///< 5x3 poster
    C_21108,       ///< spin-up booster
    C_60007,       ///< a new major version
    C_60017,       ///< the end of a major version
    C_60006,       ///< puzzle mission
    C_60005,       ///< CBO offer
    C_21083,       ///< poster
    C_21086,       ///< exchange store
    C_21088,       ///< paid sign-in
    C_50013,       ///< live-stream poster
    C_21111,       ///< mission accelerator
    C_32002,       ///< super saver
    SOLITAIRE = 93,
};
}

std::span<const int> allDownloadTypes();     ///< those with a name
std::string_view getDownType(int type);      ///< "theme_loading"; empty when it has none
int getDownTypeEnum(std::string_view name);  ///< 0: no type's name
constexpr bool checkIsAcFestival(int type) { return type >= DOWNLOAD_TYPE::C_21100 && type <= DOWNLOAD_TYPE::C_32002; }
/// Of a slot's activity: its folders go when no current activity uses them.
bool isInClearPath(int type);
/// What stands before the key in the package's folder: "theme_loading/theme"; empty when the key is the folder.
std::string getFolderPrefix(int type);

/// One package, {DOWNLOAD_TYPE::SYSTEM, "lobby"} or {DOWNLOAD_TYPE::THEME, 122}.
struct Package {
    Package() = default;
    Package(int type, std::string_view key) : type(type), key(key) {}
    template <WholeLike N>
    Package(int type, N key) : type(type), key(std::to_string(key)) {}

    int type = 0;  ///< a DOWNLOAD_TYPE
    std::string key;
    auto operator<=>(const Package&) const = default;
};
std::string getUniqueName(const Package& package);    ///< "system_lobby"
std::string getDownloadPath(const Package& package);  ///< its folder below the package root, ending in "/"
/// Letters, digits, "_" and "-": what may become part of an address or a folder.
bool isPackageKey(std::string_view key);

/// A smaller value goes first; the next is served when nothing of it waits or loads.
enum class DOWNLOAD_PRIORITY {
    HIGH = 1,
    NORMAL = 2,
    ERROR = 3,     ///< HIGH and NORMAL after their first failure
    LANGUAGE = 4,  ///< never in the way of the game
    PRELOAD = 5,   ///< ahead of need
};
struct PRIORITY_DATA {
    DOWNLOAD_PRIORITY priority = DOWNLOAD_PRIORITY::NORMAL;
    int order = 1;  ///< within the priority; smaller is served first
    bool operator==(const PRIORITY_DATA&) const = default;
};

enum class DOWNLOAD_RES_STATE { WAITING = 1, LOADING = 2, SUCCESS = 3, FAILED = 4 };

/// In place of a version number. Published versions begin at 2.
constexpr int64_t DOWNLOAD_TAG = -1;          ///< published without a number: fetched once in every run
constexpr int64_t DOWNLOAD_TAG_DEVELOP = -2;  ///< the same, in development: that it fails is not reported
constexpr int64_t DOWNLOAD_TAG_FINISH = 1;    ///< what those two become in the run that has fetched them
/// Otherwise the package's files are published without one, also when they are fetched a second time.
constexpr bool isVersionNumber(int64_t version) { return version > DOWNLOAD_TAG_FINISH; }

/// The zips of a package. Those from an older build hold only what changed since.
enum class DOWN_ZIP_TYPE {
    ALL_NO_VER,    ///< whole, of a package without version
    ALL_VER,       ///< whole
    DIFF_ALL_VER,  ///< whole, of a package that has differences too
    DIFF_OLD_VER,  ///< from a build that was fetched before
    DIFF_PKG_VER,  ///< from the build that came with the install
};
struct ZipKind {
    DOWN_ZIP_TYPE type = DOWN_ZIP_TYPE::ALL_VER;
    std::string from;  ///< the older build's content id
    bool operator==(const ZipKind&) const = default;
};

/// Why the lobby has to wait for a package.
namespace DOWN_FORCE_TYPE {
inline constexpr std::string_view DEFAULT = "default", C_ACTIVITY = "c_activity", AC_THEME = "ac_theme",
                                  NEW_USER = "new_user";
}

/// Hears of a package under its name, "system_lobby"; who doesn't need it leaves it out: [this] { open(); }.
class PackageCall : public Function<void(const std::string& name)> {
public:
    using Function::Function;
    template <CallableAs<void> F>
    PackageCall(F call) : Function([call = std::move(call)](const std::string&) mutable { call(); }) {}
};

struct DOWNLOAD_RES_PARAM {
    Package package;
    PackageCall onSuccess;  ///< once, when the package is in place. Without it the other two are not called either
    Function<void(int percent, int64_t received, int64_t total)> onProgress;
    PackageCall onError;            ///< once, when it is given up
    std::string cbKey = "default";  ///< who asks. The same asker's later calls take the place of his earlier ones
    std::optional<PRIORITY_DATA> priority_data;  ///< none: as the package's type and key say
};

}

/*
 * Puts a picture and a progress count on the sidebar's ball for the guide, the quests and the
 * challenge games. Two tables drive it: kFaces says which ids have a face and which event moves
 * their count, and kBands says which artwork fits which season. addBallFaces registers a creator
 * for each face; when the ball runs it, the creator checks availability, builds a scaled
 * container, picks the first artwork that loads and subscribes to the progress event. ballFaceArt
 * and ballProgressEvent read the same tables for callers elsewhere.
 */
#include "src/Systems/ActivityB/BallFaces.h"

#include "engine/storage/Files.h"
#include "src/Absent/MansionQuestController.h"
#include "src/Common/ChallengeTags.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/ActivityThemeConfig.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <limits>

namespace ravo {

namespace {

namespace ball_faces {

namespace B = ACTIVITY_B;
namespace E = EVENTNAMES;
// Stands for no upper limit in the season check, which includes both ends.
constexpr int kLatest = std::numeric_limits<int>::max();

/// In paths, {s} is the season's suffix and {L} the language copy. A band with {L} counts only when there is one.
struct Band {
    // Several rows may share an id. Their order in kBands is the order of preference, so a new row
    // must stand before those it should beat.
    std::string_view id;
    // Both ends count. Cooking changes its paths from season 268 to 269, so one row ends at 268
    // and the next starts at 269, without gap or overlap.
    int firstSeason, lastSeason;
    std::string_view sheet, image;
    // Offset and scale inside the face's container, so the container's own scale is applied on
    // top. The mansion picture ends at 0.9 × 0.8 = 0.72.
    Vec2 position = {};
    float scale = 1;
};

// clang-format off
constexpr Band kBands[] = {
    {"userguide", 0, kLatest, "userguide/plist/task.plist", "userguide/task/images/theme_img_011.png", {-5, 13}},
    {"userguide", 0, kLatest, "userguide/plist/task.plist", "userguide/task/images/theme_img_012.png", {5, 13}},
    {"mansion_quest", 0, kLatest, "mansion_quest/packs/theme_icon.plist",
     "mansion_quest/textures/theme/icon/mansion_icon01.png", {}, 0.9f},
    {"mansion_quest", 0, kLatest, "mansion_quest/packs/theme.plist",
     "mansion_quest/textures/theme/icon/mansion_icon01.png", {}, 0.9f},
    {"userguide_quest", 0, kLatest, "", "{L}/no_pack/newplayer_quest_rules_img01.png", {}, 0.7f},
    {"userguide_quest", 0, kLatest, "", "userguide_quest/images/no_pack/newplayer_quest_rules_img01.png", {}, 0.7f},
    {B::ARCHER, 0, kLatest, "archer_hero_outer{s}/textures/in_theme.plist",
     "archer_hero_outer{s}/textures/in_theme/archer_ingame_img02.png"},
    {B::GOF, 0, kLatest, "game_of_fortune{s}/packs/theme.plist",
     "game_of_fortune{s}/textures/theme/icon/gof_ingame_img03.png"},
    {B::ROCKET, 0, kLatest, "rocket{s}/textures/theme.plist", "rocket{s}/textures/theme/rocket_inslot_img07.png"},
    {B::COIN_MANIA, 0, kLatest, "coin_mania{s}/textures/theme.plist",
     "coin_mania{s}/textures/theme/pusher_common_icon10.png"},
    {B::COOKING, 0, 252, "cookingzorlex{s}/packs/cooking_zorlex_theme.plist",
     "cookingzorlex{s}/textures/theme/cooking_ingame_img01.png"},
    {B::COOKING, 253, 268, "cookingzorlex{s}/textures/theme.plist",
     "cookingzorlex{s}/textures/theme/cooking_ingame_img01.png"},
    {B::COOKING, 269, kLatest, "cookingzorlex_outer{s}/textures/theme.plist",
     "cookingzorlex_outer{s}/textures/theme/cooking_ingame_img01.png"},
    {B::BINGO, 0, kLatest, "{L}/packs/theme_icon.plist", "{L}/textures/theme_icon/bingo_ingame_img01.png"},
    {B::BINGO, 0, kLatest, "bingo{s}/pack/theme.plist", "bingo{s}/textures/theme_icon/bingo_ingame_img01.png"},
    {B::BLAST, 221, 229, "{L}/plist/language.plist",
     "{L}/textures/theme_pack/theme_small_tip/pickzorlex_ingame_img03.png"},
    {B::BLAST, 230, 238, "{L}/packs/theme_small_tip.plist", "{L}/textures/theme_small_tip/pickzorlex_ingame_img03.png"},
    {B::BLAST, 0, 229, "blast{s}/plist/theme_small_tip.plist",
     "blast{s}/textures/theme_pack/theme_small_tip/pickzorlex_ingame_img03.png"},
    {B::BLAST, 230, 247, "blast{s}/plist/theme_small_tip.plist",
     "blast{s}/textures/theme_small_tip/pickzorlex_ingame_img03.png"},
    {B::BLAST, 248, kLatest, "blast{s}/textures/theme_small_tip.plist",
     "blast{s}/textures/theme_small_tip/pickzorlex_ingame_img03.png"},
    {B::JOURNEY, 219, 245, "", "{L}/images/journey_ad_img01.png", {0, -3}, 0.37f},
    {B::JOURNEY, 0, 245, "", "cashjourney{s}/images/journey_ad_img01.png", {0, -3}, 0.37f},
    {B::JOURNEY, 246, kLatest, "cashjourney_outer{s}/textures/journey_theme_sidebar.plist",
     "cashjourney_outer{s}/textures/journey_theme_sidebar/logo.png", {0, -3}},
    {B::MOW, 0, 249, "mow{s}/textures/theme_plist.plist", "mow{s}/textures/theme/lobby_mowzorlex_icon01.png", {-8, 0}},
    {B::MOW, 250, 267, "mow{s}/textures/theme.plist", "mow{s}/textures/theme/lobby_mowzorlex_icon01.png", {-8, 0}},
    {B::MOW, 268, kLatest, "mow_outer{s}/textures/theme.plist",
     "mow_outer{s}/textures/theme/lobby_mowzorlex_icon01.png", {-8, 0}},
    {B::MAKEOVER, 0, kLatest, "makeover_outer{s}/textures/theme_icon.plist",
     "makeover_outer{s}/textures/theme_icon/gof_intheme_img1.png"},
    {B::MAKEOVER, 0, kLatest, "makeover{s}/textures/theme_icon.plist",
     "makeover{s}/textures/theme_icon/gof_intheme_img1.png"},
    {B::MAKEOVER, 0, kLatest, "makeover{s}/textures/theme.plist", "makeover{s}/textures/theme/icon/gof_intheme_img1.png"},
    {B::TOWER, 0, 232, "", "cashtower{s}/images/cashtower_intheme_img4.png", {0, -5}},
    {B::TOWER, 233, kLatest, "", "cashtower{s}/nopack/icon_intheme.png", {0, -5}},
};
// clang-format on

struct Face {
    // Also the tag under which the hub is asked for a config, and the name under which the face is
    // registered.
    std::string_view id;
    std::string_view progressEvent;
    // Scales the whole container, the token picture included, which is why addTokenPicture divides
    // by it.
    float scale = 0.8f;
    int packageType = 0;  // with `package`, less the suffix: what has language copies
    std::string_view package = {};
    bool needsOnlyPackage = false;  // otherwise its game must be playable
    float x = 0;
};

// The creators registered by addBallFaces keep references to these rows, so the table must have
// static storage.
constexpr Face kFaces[] = {
    {"userguide", E::USERGUIDE::UPDATE_B_MOVE_ICON_PROGRESS, 1, DOWNLOAD_TYPE::SYSTEM, "userguide", true},
    {"mansion_quest", E::MANSION_QUEST::UPDATE_THEME_MISSION},
    {"userguide_quest", E::USERGUIDE_QUEST::UPDATE_B_MOVE_ICON_PROGRESS, 0.85f, DOWNLOAD_TYPE::LOBBY, "userguide_quest",
     true},
    {B::ARCHER, E::ARCHER::UPDATE_B_MOVE_ICON_PROGRESS, 1},
    {B::GOF, E::GOF::UPDATE_B_MOVE_ICON_PROGRESS},
    {B::ROCKET, E::ROCKET::UPDATE_B_MOVE_ICON_PROGRESS},
    {B::COIN_MANIA, E::COIN_MANIA::UPDATE_B_MOVE_ICON_PROGRESS},
    {B::COOKING, E::COOKING::UPDATE_B_MOVE_ICON_PROGRESS},
    {B::BINGO, E::BINGO::UPDATE_B_MOVE_ICON_PROGRESS, 0.66f, DOWNLOAD_TYPE::BACTIVITY, "bingo", true},
    {B::BLAST, E::BLAST::UPDATE_B_MOVE_ICON_PROGRESS, 0.8f, DOWNLOAD_TYPE::SYSTEM, "blast", false, 3},
    {B::JOURNEY, E::JOURNEY::UPDATE_B_MOVE_ICON_PROGRESS, 0.9f, DOWNLOAD_TYPE::BACTIVITY, "cashjourney"},
    {B::MOW, E::MOW::UPDATE_B_MOVE_ICON_PROGRESS},
    {B::MAKEOVER, E::MAKEOVER::UPDATE_B_MOVE_ICON_PROGRESS},
    {B::TOWER, E::TOWER::UPDATE_B_MOVE_ICON_PROGRESS},
};

// An id that has no challenge config gets an empty suffix, so its package key is the plain name.
std::string suffixOf(const Face& face) {
    const auto& challenge = ActivityBController::getInstance();
    return challenge.getBTagConfig(face.id) ? challenge.getSeasonSuffixByBTag(face.id) : "";
}

// With the suffix "_s270", "blast" becomes "blast_s270".
std::string packageKey(const Face& face) { return std::string(face.package) + suffixOf(face); }

// The order matters: needsOnlyPackage is tested first, so bingo gets its face as soon as its
// package is installed, without canPlay being asked. The mansion quest is no challenge game and
// asks its own controller.
bool isAvailable(const Face& face) {
    if (face.needsOnlyPackage) return !downloads().needDownload({face.packageType, packageKey(face)});
    if (face.id == "mansion_quest") return MansionQuestController::getInstance().canPlay();
    return ActivityBController::getInstance().canPlay(face.id);
}

// Gives a key only for a copy that needs no download. An empty result, whether from a face without
// a package, a language without a suffix or a copy not yet fetched, makes ballFaceArt leave out
// the {L} rows.
std::string languageCopy(const Face& face) {
    const std::string language = LanguageController::getInstance().getActivityLanguageResSuffix();
    if (face.package.empty() || language.empty()) return {};
    const std::string key = packageKey(face) + language;
    return downloads().needDownload({face.packageType, key}) ? "" : key;
}

// Tests that the file exists before loading the sheet. It does not look for the frame within it,
// so a sheet can load and addPicture still return null.
bool load(const BallFaceArt& art) {
    if (art.sheet.empty()) return app().files().exists(art.image);
    return app().files().exists(art.sheet) && app().frames().loadSheet(art.sheet);
}

Node* addPicture(Node& parent, const BallFaceArt& art) {
    if (!art.sheet.empty() && !app().frames().find(art.image)) return nullptr;
    // The "#" goes only before the name of a frame in a sheet; a plain file keeps its path.
    return libUI::createSprite(parent, (art.sheet.empty() ? "" : "#") + art.image, {art.position, 0, art.scale});
}

/// The guide looks towards the reels from either edge.
void addGuidePictures(Node& parent, const std::vector<BallFaceArt>& pictures) {
    // Loading the first picture is enough for both, since the two userguide rows name the same
    // sheet. They cover all seasons from 0, so front and back are two different pictures.
    if (!load(pictures.front())) return;
    const NodeHandle left = addPicture(parent, pictures.front()), right = addPicture(parent, pictures.back());
    // Shows exactly one of the pair. The handles are captured by value because the event calls
    // this long after the function has returned.
    const auto turn = [left, right](const Value& isLeft) {
        libUI::setNodeVisible(left.get(), isLeft.asBool());
        libUI::setNodeVisible(right.get(), !isLeft.asBool());
    };
    // Sets a definite state before the first CHANGE_SIDE arrives; otherwise both pictures would
    // show at once.
    turn(true);
    EventCenter::getInstance().registerObjectEvent(E::ACTIVITY_THEME::CHANGE_SIDE, turn, &parent);
}

/// A challenge game whose package has no face shows its token.
void addTokenPicture(Node& parent, const Face& face) {
    constexpr float kTokenSize = 84;
    // Faces outside the challenge games have no token, so they stay without a picture.
    if (!ActivityBController::getInstance().getBTagConfig(face.id)) return;
    // The size is divided by the container's scale to cancel it: at 0.8, 84 / 0.8 = 105, which
    // shows as 84 again.
    addPlainPicture(parent, "b_system_common/nopack/token.png", kTokenSize / face.scale);
}

void addPictures(Node& parent, const Face& face) {
    const int season = ActivityBController::getInstance().getCurrentSeason();
    const auto pictures = ballFaceArt(face.id, season, suffixOf(face), languageCopy(face));
    // The guide needs both of its pictures, whereas the search below would keep only the first.
    if (face.id == "userguide") return addGuidePictures(parent, pictures);
    // The search stops at the first artwork that loads, so the sheets of later choices are not
    // loaded.
    const auto art = std::ranges::find_if(pictures, load);
    if (art == pictures.end()) return addTokenPicture(parent, face);
    // A sheet that loaded but lacks the frame leaves the face without a picture; later choices are
    // not tried. Only the makeover game reports it.
    if (addPicture(parent, *art) || face.id != B::MAKEOVER) return;
    libDebug::reportClientError(REPORT_CLIENT_ERROR::ACTIVITY_B_ERROR,
                                Value::map({{"msg", "wgt_not_have_" + art->image}, {"type_b", face.id}}));
}

/// The observers belong to the picture's container, so they end with the face.
void create(const Face& face, SidebarBall& ball, Node& parent) {
    // Leaves before the container exists, so an unavailable face has neither picture nor observer.
    if (!isAvailable(face)) return;
    Node* container = libUI::createNode(parent, {{face.x, 0}, 0, face.scale});
    addPictures(*container, face);
    const bool isMansion = face.id == "mansion_quest";
    // Holds the ball by reference, so the ball must outlive the container that owns the observer.
    // The mansion's event serves only as a signal: its payload is ignored and the progress is read
    // from its controller.
    const auto update = [&ball, isMansion](const Value& payload) {
        if (!isMansion) return ball.updateIconProgress(IconProgressUpdate::from(payload));
        ball.updateIconProgress({.progress = MansionQuestController::getInstance().getThemeMissionTotalProgress()});
    };
    EventCenter::getInstance().registerObjectEvent(face.progressEvent, update, container);
    // The mansion's progress can be read at any time, so it is shown at once. The other faces get
    // their first count from their event.
    if (isMansion) update({});
}

}

}

// Works from the table and its arguments alone and never looks at the disk, so the caller must
// still test what loads. For blast in season 235 with a language copy it gives the copy's picture,
// then the package's own; without a copy, only the second.
std::vector<BallFaceArt> ballFaceArt(std::string_view id, int season, std::string_view suffix,
                                     std::string_view languageCopy) {
    // The patterns come from the table at run time, hence fmt::runtime. Both arguments are always
    // passed, and fmt ignores the one that a pattern does not use.
    const auto path = [&](std::string_view pattern) {
        return fmt::format(fmt::runtime(pattern), fmt::arg("s", suffix), fmt::arg("L", languageCopy));
    };
    std::vector<BallFaceArt> pictures;
    for (const auto& band : ball_faces::kBands) {
        if (band.id != id || season < band.firstSeason || season > band.lastSeason) continue;
        // Testing the image is enough, because each row with {L} in its sheet has it at the start
        // of its image too.
        if (languageCopy.empty() && band.image.starts_with("{L}")) continue;
        pictures.push_back({path(band.sheet), path(band.image), band.position, band.scale});
    }
    return pictures;
}

// An id without a face gives an empty view.
std::string_view ballProgressEvent(std::string_view id) {
    const auto face = std::ranges::find(ball_faces::kFaces, id, &ball_faces::Face::id);
    return face == std::end(ball_faces::kFaces) ? std::string_view() : face->progressEvent;
}

void addBallFaces() {
    for (const auto& face : ball_faces::kFaces) {
        // The local name hides the function of the same name, so the call must be qualified. The
        // reference stays valid after this loop because it points into kFaces.
        const auto create = [&face](SidebarBall& ball, Node& parent) { ball_faces::create(face, ball, parent); };
        ActivityThemeConfig::getInstance().addBallFace(face.id, {.create_func = create});
    }
}

}

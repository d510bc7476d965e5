#pragma once
// What the rows of the activities' rule tables are made of. A builder returns a function and reads nothing itself, so
// the tables can be built while the game loads. ActivityConfig_HolidaySales.cpp shows most of them at work.

#include "src/Hosts/Activity/ActivityModule.h"
#include "src/UI/CountDown.h"

#include <concepts>

namespace ravo::cards {

using Tap = std::function<void()>;
using Test = std::function<bool()>;
using Number = std::function<double()>;
using Labels = std::function<std::vector<LobbyCardLabel>()>;
using Sprites = std::function<std::vector<LobbyCardSprite>()>;
using Skeletons = std::function<std::vector<LobbyCardSpine>()>;
using Content = std::function<void(Node&)>;      ///< for new_node and customized_func
using Extras = std::function<void(LobbyCard&)>;  ///< for spineSpecialFunc

/// A constant text, or a function that gives it each time.
class Text {
public:
    Text(const char* text) : Text(std::string(text)) {}
    Text(std::string text) : _read([text = std::move(text)] { return text; }) {}
    template <class F>
        requires(!std::same_as<F, Text> && std::invocable<const F&>)
    Text(F read) : _read(std::move(read)) {}
    std::string operator()() const { return _read(); }

private:
    std::function<std::string()> _read;
};

inline constexpr const char *kRedeem = "COMMON_BUTTON.redeem", *kGetCoins = "COMMON_BUTTON.get_coins";

// ---- What many rows read. These answer at once: name them in a row, or call them inside its functions.

double salePercent();       ///< the bonus of the store's running sale; 0 without one
double saleFactor();        ///< the same, as it reads before "X"
double cboDeluxePercent();  ///< the bonus of the third coin booster
double emeraldSalePercent();
bool hasNoOfferPromotion();  ///< of the store, to who has bought nothing yet
bool isPastNewUser();
bool hasLevel(int level);
std::string stall(int activityId);  ///< the `prize_type` of its schedule record
/// For a text of the server that becomes part of a path: itself if it has only letters, digits and "_", else empty.
std::string pathWord(std::string_view text);

// ---- Choices

std::string pick(std::string_view key, std::initializer_list<std::pair<std::string_view, std::string_view>> table,
                 std::string_view otherwise = {});
std::string pick(int64_t key, std::initializer_list<std::pair<int64_t, std::string_view>> table,
                 std::string_view otherwise = {});
/// By the player's language; where none is given, the English one.
std::string byLanguage(std::string_view english, std::string_view german, std::string_view japanese,
                       std::string_view chinese = {});
Text choose(Test test, Text yes, Text no);

// ---- Taps

struct StoreTap {
    Value from = "lobby_l";
    Value from_supply;
    double delay = 0;
    std::string enterAs;  ///< first recorded as the activity from which the store is entered
    bool is_chips = false;
};
enum class Open { Tail, Front, AtOnce };

Tap store(StoreTap options = {});
Tap storeAs(const std::string& name);  ///< entered as that activity, and `from` it
Tap moneyBank(Value source, Value from_supply = {});
Tap popupOf(std::string name, std::string from = {});  ///< the activity's own, queued while it can play
Tap popup(std::string key, Open how, Value data = {});
Tap enteringAs(std::string name, Tap tap);  ///< records the activity from which the store is entered, then taps
Tap either(Test test, Tap yes, Tap no);     ///< an empty one does nothing
Tap refreshLobby(std::string tag);          ///< the lobby asks for its cards again

// ---- Coupons

struct Coupon {
    std::string kind;
    int ctype = 0;
    /// Unless the stall of that activity is "all", the coupon is the "multi_store" one of this type.
    int stallOf = 0, multiStoreType = 0;

    bool isHeld() const;
    bool isAvailable() const;  ///< it can still be used
};
Coupon couponByStall(int activityId, int storeType, int multiStoreType);
Test holds(Coupon coupon);
Tap redeem(Coupon coupon, std::string from = {});
Tap couponOr(Coupon coupon, Tap otherwise, std::string from = {});

/// A card whose button redeems the first of these coupons that the player holds.
struct CouponCard {
    std::vector<Coupon> coupons;
    Tap otherwise;
    std::string from = {};
    std::string button = kGetCoins;  ///< its words when he holds none
};
ActivityRules couponCard(CouponCard card);
/// For a "store" coupon or a "multi_store" one. When the first is spent the lobby is built anew.
ActivityRules storeCouponCard(const std::string& name, int storeType, int multiStoreType, Tap otherwise);

// ---- Labels. On a poster they stand in its number zone, so a row needs a font only where its own art needs one.

enum class Bonus {
    Mul,        ///< of a percent, as getMulByPercent writes it
    MulOrZero,  ///< the same, and "0" where that writes nothing
    Factor,     ///< 125 -> "2.25X"
    FactorCut,  ///< 125 -> "2.2X"
    Times,      ///< 3 -> "3X"
    Percent,    ///< "125%"
    Dollars,    ///< "$125"
};
struct LabelStyle {
    LobbyCardFont font;
    std::optional<LobbyCardLabel::Breath> breath = LobbyCardLabel::Breath{};
    std::optional<LobbyCardLabel::Slot> slot;
    Test shown;                               ///< left out: always
    std::function<LobbyCardFont()> fontFunc;  ///< in place of `font`
};
std::string bonusText(double value, Bonus format);
Text bonus(Number source, Bonus format);
/// The money bank's own bonus, without what a coupon adds. Empty while the bank has saved nothing.
Text bankBonus(std::string withoutBank);
Labels label(Text text, LabelStyle style = {});
Labels bonusLabel(Number source, Bonus format, LabelStyle style = {});
/// Runs by itself and does not breathe; `end` comes once, at zero.
Labels countDown(Number secondsLeft, Tap end = {}, CountDown format = {}, LabelStyle style = {});
/// Reads its text again every so many seconds; an empty one leaves the last standing.
Labels runningLabel(Text text, float seconds, LabelStyle style = {});
Labels allLabels(std::vector<Labels> labels);

// ---- The four coupons of a season's starter pack

struct CouponLadder {
    int missingIndex = 0;    ///< before the server has sent one
    bool lastRatio = false;  ///< an index without a ratio takes the last one

    int index() const;
    double ratio() const;  ///< percent; 0 when there is none
};
bool isStarterCouponLeft();

struct StarterPack {
    struct Side {
        Tap tap;             ///< on neither side: the centre's action
        std::string button;  ///< on neither side: the row's own
    };
    Side waiting, usedUp;
    CouponLadder ladder;
    std::optional<LabelStyle> label;  ///< of the ratio, while a coupon is left
    Bonus format = Bonus::Mul;
};
ActivityRules starterPack(StarterPack pack, ActivityRules rest = {});

// ---- Skeletons and sprites

Skeletons skeleton(Text path, Text animation = "animation");  ///< none while the path is empty
Extras extraSkeleton(std::string name, LobbyCardSpine skeleton, bool mirrored = false);  ///< beside the card's own
Sprites sprite(Text path, LobbyCardSprite look = {}, Test shown = {});
Sprites allSprites(std::vector<Sprites> sprites);

Test isFinalDay(std::string name);
LobbyCardSprite finalDayTag(std::string path, std::optional<Vec2> pos = {});  ///< with its stand-in
Sprites finalDay(std::string name, std::string path, std::optional<Vec2> pos = {});

struct BarLook {
    LobbyCardProgress bar;
    LobbyCardFont font;         ///< of "3/8"
    LobbyCardSprite doneImage;  ///< in its place when all is done
};
LobbyCardProgress progressBar(double done, double total, bool isDone, BarLook look);  ///< empty for a total of 0
std::function<std::optional<LobbyCardProgress>()> progress(Number done, Number total, BarLook look = {});

// ---- Content. In an ad slot positions count from the lower left.

inline constexpr Vec2 kAdCentre{117, 233};
struct AdPlace {
    Vec2 pos = kAdCentre;
    int z = 0;
    float scale = 1;
};
Content skeletonAt(Text path, AdPlace place = {}, Text animation = "animation");
Content spritesAt(Sprites sprites);
Content labelsAt(Labels labels);
Content finalDayFlag(std::string name, LobbyCardSprite flag);  ///< looks at the schedule every five seconds
Content together(std::vector<Content> parts);

struct LayoutLabel {
    std::string child;  ///< its path in the layout
    Text text;
    float breath = 0;            ///< amplitude
    float width = 0;             ///< at most; 0: that of the number zone
    std::string_view refreshOn;  ///< an event at which it reads its text again
};
/// A layout of the package, with its language table; `then` goes on with it. Without the file the labels stand in the
/// poster's number zone.
Content layoutNode(Text layout, std::vector<LayoutLabel> labels = {}, Content then = {});

// ---- The slots of the card's first skeleton

Extras spritesInSlot(std::string slot, Sprites sprites);  ///< without the slot, only their stand-ins show
/// A prize's icons, centred; `scale` holds in a skeleton of the package.
void addPrizeToSlot(LobbyCard& card, const std::string& slot, const Value& prize, float scale, bool hideLabel = true);

}

/*
 * Adds to the common slot machine four jackpot plates, a trick for each winning symbol, a show for
 * a won jackpot and a curtain before the free games. The plates are made once in decorate and from
 * then on found by their names; placing them, measuring them and updating their amounts rely on
 * that. Bets reach the meters as multiples of the base bet. A won jackpot borrows its plate: the
 * meter is locked, the others are darkened, and all of it is undone before the game goes on.
 */
#include "engine/base/Steps.h"
#include "engine/render/View.h"
#include "engine/scene/Label.h"
#include "res/theme_loading/theme102/src/Curtain.h"
#include "res/theme_loading/theme102/src/LuckyDrumsPickBonus.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/FreeGamesVideo.h"
#include "src/Hosts/Theme/View/SlotDialog.h"
#include "src/Hosts/Theme/View/SlotMachine.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kJackpots[] = {"grand", "major", "minor", "mini"};
constexpr int kPlates = 3, kWon = 5;
constexpr float kAmountWidth = 134, kAmountScale = 0.7f, kAmountBelow = 20;
constexpr Color kShade{110, 100, 140};
constexpr float kGap = 16, kSmallestPlate = 0.8f, kLargestPlate = 1.4f;
constexpr float kSignEnds = 134;    // from the middle: the count of free games stands between the plates
constexpr float kSignReaches = 48;  // above the frame, upright
constexpr double kCallsFor = 1.8;   // seconds that the plate of a won jackpot swells before the show

// The values are the numbers of the board's symbols, counted up from 5, so Drum is 12. The order
// must not change.
enum Symbol { Balls = 5, Popcorn, Lion, Acrobat, Hat, Tent, Ticket, Drum };

// Four legs of the given time each, so swing(0.32f, 17) lasts 1.28 seconds. It ends upright and
// can be repeated or followed by another action.
Action swing(float seconds, float degrees) {
    return action::sequence(
        action::rotateTo(seconds, -degrees).eased(ease::sineOut()), action::rotateTo(seconds, 0).eased(ease::sineIn()),
        action::rotateTo(seconds, degrees).eased(ease::sineOut()), action::rotateTo(seconds, 0).eased(ease::sineIn()));
}
// Returns to scale 1 and not to the scale it found, so it suits nodes that rest at 1.
Action swell(float seconds, Vec2 scale) {
    return action::sequence(action::scaleTo(seconds, scale).eased(ease::sineOut()),
                            action::scaleTo(seconds, 1).eased(ease::sineIn()));
}
// Moves by an offset up and the same one down, so it works wherever the symbol stands.
Action hop(float seconds, float height) {
    return action::sequence(action::moveBy(seconds, {0, height}).eased(ease::sineOut()),
                            action::moveBy(seconds, {0, -height}).eased(ease::sineIn()));
}

/// Everybody in this circus knows a trick.
Action trick(int symbol) {
    // Each trick ends with the symbol as it began: turns are full circles, and swings, swells and
    // hops come back. A new trick must do the same, or the symbol stays crooked on the board.
    switch (symbol) {
        case Balls:
            return action::spawn(action::rotateBy(0.8f, 360), swell(0.4f, {1.15f, 1.15f}));
        case Popcorn:
            return action::sequence(hop(0.12f, 14), hop(0.1f, 9), swing(0.07f, 6));
        case Lion:  // roars
            return action::sequence(action::scaleTo(0.25f, 1.24f).eased(ease::backOut()),
                                    action::repeat(swing(0.03f, 4), 4), action::scaleTo(0.25f, 1));
        case Acrobat:
            return swing(0.32f, 17);
        case Hat:
            return action::sequence(swing(0.16f, 14), hop(0.2f, 20));
        case Tent:
            return action::sequence(swell(0.22f, {1.16f, 0.94f}), swell(0.22f, {0.96f, 1.16f}));
        case Ticket:
            return action::spawn(swing(0.2f, 9), swell(0.4f, {1.16f, 1.16f}));
        case Drum:
            return action::sequence(hop(0.07f, 8), hop(0.07f, 8), hop(0.14f, 16), action::wait(0.1f));
        default:
            return swell(0.34f, {1.12f, 1.12f});
    }
}

class NightCircus : public SlotMachine {
    void decorate() override;
    float surround(Size room) override;
    float heightAboveLastReel() const override;
    void updateJackpotByBet(double bet) override;
    void showJackpot(std::string_view level, double coins, Once<> next) override;
    void enterFreeSpin(bool isResume) override;
    void freeStartClicked(Once<> next, bool more) override;
    bool canTriggerADFeatureSpecial() override {
        return ctl->videoGame().checkIsDealADFeature() || !ctl->isSpinOrFeatureState();
    }
    bool playADSendFeatureTheme(const Value& reply) override {
        return ctl->videoGame().playGrantedFreeGames(reply["free_game"]);
    }

    Node* plate(std::string_view jackpot) const { return cabinet().childByName(jackpot); }
    // A bet of 500 on a base of 100 gives 5. Without a base bet the factor is 1, which also avoids
    // a division by zero.
    double betMul(double bet) const { return baseBet > 0 ? bet / baseBet : 1; }
};

// ---- The jackpots on their plates ----------------------------------------------------------------------------------

void NightCircus::decorate() {
    wins().dance = trick;
    // Stands in the same layer as a won jackpot, above the resting plates.
    cabinet().addChild(std::make_unique<FreeGamesVideo>(), kWon)->setPosition({0, -frameSize().height / 2 + kGap});
    for (const char* jackpot : kJackpots) {
        Sprite* plate = cabinet().addChild(picture(std::string("board/jackpot_") + jackpot), kPlates);
        // The name is what plate() searches for, and it is also the level that showJackpot
        // receives.
        plate->setName(jackpot);
        Label* amount = plate->addChild(Label::bitmap("commonfonts/prize_fnt01.fnt"));
        amount->setName("amount");
        amount->setPosition({plate->size().width / 2, plate->size().height / 2 - kAmountBelow});
        auto& meter = ctorUIComponent<JackpotMeter>(amount);
        meter.maxWidth = kAmountWidth;
        meter.baseScale = kAmountScale;
        JackpotControl::getInstance().configJackpotUI(themeid, jackpot, betMul(ctl->bets().getCurBet()), amount, false,
                                                      true);
    }
}

/// Two on each side of the board; where the sidebar leaves no room beside it, in a row above. Upright that row stands
/// above the slot's name, or the count of free games, which is too wide to stand in its middle.
float NightCircus::surround(Size room) {
    // Needs the plates from decorate. Returns the height that the row takes above the frame, or 0
    // when the plates stand beside it.
    const Size frame = frameSize(), size = plate("grand")->size();
    const float beside = (room.width - frame.width) / 2;
    // With a frame 800 wide and plates of 200, a room of 1280 leaves 240 on each side: (240 - 16)
    // / 200 = 1.12, so they stand beside. A room of 1000 leaves 100 and gives 0.42, and anything
    // below 1 sends them above.
    const float scale = std::min((beside - kGap) / size.width, kLargestPlate);
    const bool above = scale < 1;
    const bool upright = app().view().portrait();
    const float middle = upright ? 0 : kSignEnds, lift = upright ? kSignReaches : 0;
    // In that room of 1000, not upright, each side has 500 - 134 = 366 for two plates with gaps of
    // 216 each: 366 / 432 = 0.85. The limits keep small windows readable and large ones from
    // blowing the row up.
    const float inRow = std::clamp((room.width / 2 - middle) / (2 * (size.width + kGap)), kSmallestPlate, 1.0f);
    const float apart = (size.width + kGap) * inRow;
    // The first value keeps the outer plate inside the window, the second keeps the row close to
    // the middle when there is room to spare. In the example both give about 408, and the inner
    // plate then begins right at 134.
    const float outer = std::min((room.width - apart) / 2, middle + 1.5f * apart);
    const float rowHeight = size.height * inRow + kGap;
    for (int i = 0; i < 4; ++i) {
        Node* each = plate(kJackpots[i]);
        each->setScale(above ? inRow : scale);
        const float side = i < 2 ? -1 : 1;
        if (above)
            each->setPosition({side * (i % 3 ? outer - apart : outer), (frame.height + rowHeight) / 2 + lift});
        else
            each->setPosition({side * (frame.width + beside) / 2, (i % 2 ? -0.6f : 0.6f) * size.height * scale});
    }
    return above ? rowHeight + lift : 0;
}

float NightCircus::heightAboveLastReel() const {
    // Mini is the rightmost plate of the row, so its top is what stands above the last reel.
    // Beside the board the result can be negative. It is right only after surround has placed the
    // plates.
    const Rect mini = plate("mini")->boundingBox();
    return mini.top() - frameSize().height / 2;
}

void NightCircus::updateJackpotByBet(double bet) {
    if (!down_node) return;  // the bets come before the board
    for (const char* jackpot : kJackpots)
        if (const Node* shown = plate(jackpot))
            if (auto* meter = shown->item("amount")->component<JackpotMeter>()) meter->updateBet(betMul(bet));
}

/// Its plate calls everybody's attention first.
void NightCircus::showJackpot(std::string_view level, double coins, Once<> next) {
    Node* won = plate(level);
    // A level without a plate still gets the common show, so next is not lost.
    if (!won) return SlotMachine::showJackpot(level, coins, std::move(next));
    auto* amount = won->item<Label>("amount");
    // Locked before the text is set, so that the meter leaves the won amount alone during the
    // show.
    ctorUIComponent<JackpotMeter>(amount).lockJackpotMeter(true);
    amount->setText(COIN_PARSER(coins));
    shrinkLabel(amount, kAmountWidth, kAmountScale);
    won->setZOrder(kWon);
    // surround may have set a scale other than 1, so the beat is built on the present one.
    const float scale = won->scale().x;
    // Six beats of 0.3 seconds fill exactly the 1.8 of kCallsFor; change them together.
    won->run(action::repeat(action::sequence(action::scaleTo(0.15f, scale * 1.2f), action::scaleTo(0.15f, scale)), 6));
    for (const char* other : kJackpots)
        if (other != level) plate(other)->run(action::tintTo(0.2f, kShade));
    sounds().play("feature");
    sounds().dealMusic_FadeLoopMusic(0.5, 1, 0.1);
    steps(this, "jackpot")
        .wait(kCallsFor)
        .until([this, level = std::string(level), coins](Once<> closed) {
            sounds().play("jackpot");
            showJackpotWin(level, coins, std::move(closed), "theme_loading/theme102/ui/jackpot");
        })
        .then([this, won = NodeHandle(won), next = std::move(next)] {
            // The default color takes the shade away again, and the won plate goes back to its
            // layer before the meter is unlocked.
            for (const char* each : kJackpots) plate(each)->run(action::tintTo(0.2f, {}));
            won->setZOrder(kPlates);
            ctorUIComponent<JackpotMeter>(won->item("amount")).lockJackpotMeter(false);
            JackpotControl::getInstance().updateJackpot();  // it begins anew
            sounds().dealMusic_FadeLoopMusic(0.5, 0.1, 1);
            next();
        });
}

// ---- Free games: the show inside the tent --------------------------------------------------------------------------

void NightCircus::enterFreeSpin(bool isResume) {
    // A fresh start does nothing here: the scene must not change before the curtain is shut.
    // freeStartClicked calls the base class itself, with true.
    if (isResume) SlotMachine::enterFreeSpin(true);
}

void NightCircus::freeStartClicked(Once<> next, bool more) {
    // Further games won during free games need no change of scene, and so no curtain.
    if (more) return SlotMachine::freeStartClicked(std::move(next), true);
    drawCurtain(*this, {this, [this] { SlotMachine::enterFreeSpin(true); }}, std::move(next));
}

}

Own<Theme> makeNightCircus() {
    // Registered before the theme exists, so that the bonus can be found by this name as soon as
    // the slot asks for it.
    BonusDialogList::getInstance().add<LuckyDrumsPickBonus>(102, "LuckyDrumsPickBonus");
    return std::make_unique<NightCircus>();
}

}

// The Valentine pass's popups: its levels, the puzzle, the ranking and the ranking's prize.

#include "src/Systems/ActComps/Holidays/HolidayPages.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"

namespace ravo {

namespace {

constexpr char kValentinePuzzlePopup[] = "valentine_pass_puzzle";
constexpr char kValentineRankingPopup[] = "valentine_pass_ranking";
constexpr char kValentineRankPrizePopup[] = "valentine_pass_rank_prize";

// Looked up at each use, so the button callbacks below need not capture a reference to the pass.
ValentinePass& valentinePass() { return activity<ActivityComponent_VersionFestival>().pass; }

// The pieces follow from the levels: with nextLevel 4 there are 3, or 4 once the pass is full.
// Both the pass popup and the puzzle popup draw this bar.
PlainProgress puzzleProgress() {
    return {static_cast<double>(valentinePass().getValentinePuzzle()),
            valentinePass().getValentinePassData()["puzzle_max_num"].asNumber(), "PLAIN_POPUP.bar_pieces"};
}

void fillValentinePass(PlainPage& page) {
    const ValentinePass& pass = valentinePass();
    // Before any levels have arrived the page is left as it is; RELOAD_DATA fills it later.
    if (pass.levels().passData.empty()) return;
    const holidays::PassPage view{
        .isBought = pass.getValentinePassUnlock(),
        .waiting = pass.levels().all_collect_prize_num,
        .offer = pass.getValentinePassBenefitData(),
        .collect = [](int level, PassLane lane) { valentinePass().sendCollectValentinePassPrize(false, level, lane); },
        .collectAll = [] { valentinePass().sendCollectValentinePassPrize(true); }};
    // True from the status that brings the purchase until the next one that carries pay. Meanwhile
    // the news of the unlock takes the place of the progress towards the next level.
    const bool isJustBought = view.isBought && pass.getValentinePassData()["last_pay"] == 0;
    const auto showPuzzle = [] { activities::openPopup(kValentinePuzzlePopup, true); };
    page.text = isJustBought ? LanguageText{"HOLIDAYS.pass_unlocked"}
                             : holidays::spinTowardsLevel(pass.levels().nextLevel, pass.levels().isFull());
    page.lines.push_back({.text = {"HOLIDAYS.puzzle"},
                          .progress = puzzleProgress(),
                          .button = plain::button("btn", {"COMMON_BUTTON.go"}, showPuzzle),
                          .lit = pass.getValentinePassNewPuzzleTag()});
    view.addLevels(page, pass.levels());
    view.addButtons(page);
    page.buttons.push_back(
        plain::button("btn_rank", {"HOLIDAYS.ranking"}, [] { activities::openPopup(kValentineRankingPopup, true); }));
}

/// A piece that he has not seen marks the puzzle until he looks at it.
void notePuzzlePieces() {
    const ValentinePass& pass = valentinePass();
    // The comparison has to come before the write below, which makes both counts equal. With 3
    // seen and 5 earned, the tag goes up and 5 is stored, so opening the pass again does not raise
    // it anew.
    if (pass.getValentinePassLocalPuzzle() < pass.getValentinePuzzle()) pass.setValentinePassNewPuzzleTag(true);
    // Written even when the count has fallen: if 30 are stored and a new pass starts with 0, the
    // store drops to 0, and the first new piece is noticed.
    pass.setValentinePassLocalPuzzle(pass.getValentinePuzzle());
}

void fillValentinePuzzle(PlainPage& page) {
    const Value& record = valentinePass().getValentinePassData();
    const PlainProgress pieces = puzzleProgress();
    const bool isCollected = record["puzzle_collected"] == 1;
    page.text = {isCollected ? "HOLIDAYS.all_collected" : "HOLIDAYS.about_puzzle"};
    page.prize = record["puzzle_reward"];
    page.progress = pieces;
    // Without the check on the target, 0 pieces of 0 would count as a finished puzzle and offer
    // the button.
    if (!isCollected && pieces.target > 0 && pieces.value >= pieces.target)
        page.buttons = {plain::collect([] { valentinePass().sendCollectValentinePassPuzzle(); })};
}

void fillValentineRanking(PlainPage& page) {
    // Has to come first, since the loop below gives prizes to the lines that this adds. They are
    // matched by position: the first line gets entry 0 of ranking_reward.
    holidays::addRanking(page, valentinePass().getValentinePassRankData()["ranking"]);
    const Value& prizes = valentinePass().getValentinePassData()["ranking_reward"];
    for (size_t place = 0; place < page.lines.size(); ++place) page.lines[place].prize = prizes[place];
    // Concerns the player's own tokens: with 39 he reads how many he needs, with 40 the hint is
    // gone. It is the same limit below which no ranking is requested.
    if (valentinePass().getValentinePassTokenNum() < ValentinePass::kLeastRankedTokens)
        page.text = {"HOLIDAYS.tokens_to_rank", {ValentinePass::kLeastRankedTokens}};
}

void fillValentineRankPrize(PlainPage& page) {
    const Value& result = valentinePass().owedRankPrize();
    holidays::showDrawn(page, result["prize"], [] { valentinePass().sendCollectValentinePassRankPrize(); });
    page.text = {"PLAIN_POPUP.rank_x", {result["rank"].asInt()}};
    // Once the reply has cleared the owed prize, the next refresh comes through here and closes
    // the popup.
    page.closed = !result;
}

// With nothing owed, next runs at once; otherwise the popup takes it over, so the lobby's chain
// goes on either way.
void showValentineRankPrize(const Value&, Once<> next) {
    if (!valentinePass().owedRankPrize()) return next();
    activities::openPopup(kValentineRankPrizePopup, false, {}, std::move(next));
}

}

void loadValentinePassScreens() {
    using festival::events;
    using namespace EVENTNAMES::VALENTINE_PASS;
    // Opening the pass notes new pieces but leaves the tag up, so its puzzle line stays lit until
    // the puzzle itself is opened.
    addPlainPopup({.key = "valentine_pass_popup",
                   .fill = fillValentinePass,
                   .refreshOn = events({RELOAD_DATA, TOKEN_UPDATE}),
                   .onOpen = notePuzzlePieces});
    // The collect reply updates the record before it pushes ON_COLLECT_DATA, so this refresh
    // already sees puzzle_collected and takes the button away.
    addPlainPopup({.key = kValentinePuzzlePopup,
                   .fill = fillValentinePuzzle,
                   .refreshOn = events({ON_COLLECT_DATA}),
                   .onOpen = [] { valentinePass().setValentinePassNewPuzzleTag(false); }});
    // Opening may send a request, but the page draws from the ranking already held; RANK_UPDATE
    // redraws it when the reply comes.
    addPlainPopup(
        {.key = kValentineRankingPopup, .fill = fillValentineRanking, .refreshOn = events({RANK_UPDATE}), .onOpen = [] {
             valentinePass().trySendGetValentinePassRankData();
         }});
    addPlainPopup({.key = kValentineRankPrizePopup,
                   .fill = fillValentineRankPrize,
                   .refreshOn = events({ON_COLLECT_DATA}),
                   .outlasts = true});
    // The key must match the one that setValentinePassRankPrizeInfo queues under, or an owed prize
    // would never open its popup.
    activities::addEnterHandler(ValentinePass::kRankType, showValentineRankPrize);
}

}

// The Christmas tree's popups: its poster, the trees, the ranking, and the search for a partner.

#include "src/Absent/CashClubController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"
#include "src/UI/CommonPopController.h"

namespace ravo {

namespace {

constexpr char kTreeRankPopup[] = "xmas_tree_rank_popup";
constexpr char kTreePartnerPopup[] = "xmas_tree_partner_popup";
constexpr int kOwnPartnerError = 1;

ChristmasTree& xmasTree() { return activity<ActivityComponent_Christmas>().tree; }

// The returned call keeps its own copies of type and index, since it runs on a press, after the
// page has been filled. The endless and final prizes have no steps and pass no index.
PlainCall collectTreePrize(ChristmasTree::PrizeType type, Value index = {}) {
    return [type, index] {
        xmasTree().sendChristmasCollectProgressPrize(Value::map({{"type", type}, {"index", index}}));
    };
}

/// Nothing without a star to hang.
void addTreeSpin(PlainPage& page, std::string name, LanguageText text, std::string_view spin_type) {
    if (xmasTree().get60037TokenCount() <= 0) return;
    const Value spin = Value::map({{"multi", 1}, {"spin_type", spin_type}});
    page.buttons.push_back(
        plain::button(std::move(name), std::move(text), [spin] { xmasTree().sendChristmasTreeSpin(spin); }));
}

/// The first prize of a tree that is not collected, or its last. `prefix` begins the fields of that tree.
void addTreeLine(PlainPage& page, const std::string& prefix, double progress, ChristmasTree::PrizeType type) {
    // An empty prefix reads target_list and "cooperate_" reads cooperate_target_list. The
    // collected marks and prizes run parallel to the targets by index.
    const Value& record = xmasTree().getActivity60037Data();
    const Value& targets = record[prefix + "target_list"];
    const Value& collected = record[prefix + "collected"];
    if (targets.empty()) return;
    // The loop stops at the last step, so a fully collected tree still shows its last prize. With
    // marks 1, 0, 0 the step is 1: the text counts from one and says 2, while the collect request
    // sends index 1.
    size_t step = 0;
    while (step + 1 < targets.size() && collected[step] == 1) ++step;
    const char* text = type == ChristmasTree::OwnPrize ? "HOLIDAYS.own_tree" : "HOLIDAYS.shared_tree";
    page.lines.push_back(holidays::prizeLine({text, {step + 1}}, {progress, targets[step].asNumber()},
                                             record[prefix + "prize_list"][step], collected[step] == 1,
                                             collectTreePrize(type, step)));
}

// Serves a goal with a single target, whose progress comes within its own block; a record without
// that block adds no line.
void addTreeGoal(PlainPage& page, const Value& goal, LanguageText text, ChristmasTree::PrizeType type) {
    if (!goal) return;
    page.lines.push_back(holidays::prizeLine(std::move(text), {goal["progress"].asNumber(), goal["target"].asNumber()},
                                             goal["prize"], goal["collected"] == 1, collectTreePrize(type)));
}

void fillTrees(PlainPage& page) {
    const ChristmasTree& tree = xmasTree();
    const Value& record = tree.getActivity60037Data();
    page.text = {"HOLIDAYS.about_tree"};
    if (const auto stars = tree.get60037TokenCount(); stars > 0) page.text = {"HOLIDAYS.tree_tokens", {stars}};
    addTreeLine(page, "", record["progress"].asNumber(), ChristmasTree::OwnPrize);
    addTreeSpin(page, "btn_spin", {"HOLIDAYS.spin_own"}, "single");
    if (tree.partnerId() != 0) {
        addTreeLine(page, "cooperate_", tree.sharedProgress(), ChristmasTree::SharedPrize);
        // Once the shared targets are reached, the button for spinning goes, while the prize line
        // above stays so that prizes can still be collected.
        if (!tree.isSharedFinished()) addTreeSpin(page, "btn_spin_shared", {"HOLIDAYS.spin_shared"}, "cooperate");
    } else {
        const auto search = [] { activities::openPopup(kTreePartnerPopup, true); };
        // Two unseen invitations give a lit line with the number 2; none gives the unlit search
        // line.
        const int unseen = tree.get60037InviteRedCount().count;
        page.lines.push_back({.text = {unseen > 0 ? "HOLIDAYS.new_invitations" : "HOLIDAYS.find_partner", {unseen}},
                              .button = plain::button("btn", {"COMMON_BUTTON.go"}, search),
                              .lit = unseen > 0});
    }
    addTreeGoal(page, record["endless"], {"HOLIDAYS.endless_prize"}, ChristmasTree::EndlessPrize);
    addTreeGoal(page, record["final"], {"PLAIN_POPUP.grand_prize"}, ChristmasTree::FinalPrize);
    page.buttons.push_back(
        plain::button("btn_rank", {"HOLIDAYS.ranking"}, [] { activities::openPopup(kTreeRankPopup, true); }));
}

// agree is 1 to accept and 0 to refuse. The answer is built now and captured by value, because a
// later reply may replace the list that the invitation refers to.
PlainCall answerInvitation(const Value& invitation, int agree) {
    const Value answer = Value::map({{"user_id", invitation["user_id"]}, {"agree", agree}});
    return [answer] { xmasTree().sendChristmasReplyInvitation(answer); };
}

void fillPartnerSearch(PlainPage& page) {
    const Value& record = xmasTree().getActivity60037Data();
    page.text = {"HOLIDAYS.find_partner"};
    for (const Value& invitation : record["respond_list"].items())
        page.lines.push_back({.text = {"HOLIDAYS.invites_you", {invitation["name"].asText()}},
                              .button = plain::button("btn", {"HOLIDAYS.accept"}, answerInvitation(invitation, 1)),
                              .lit = true});
    for (const Value& player : record["invite_list"].items()) {
        // Once the invitation has gone out, the candidates are fetched again past the throttle;
        // the reply pushes UPDATE_INVITE_LIST, which redraws this popup with the server's current
        // invited marks.
        const auto invite = [id = player["user_id"]] {
            xmasTree().sendChristmasInviteCompanions(id, [] { xmasTree().sendChristmasGetActivityList(); });
        };
        page.lines.push_back({.text = plain::words(player["name"].asText()),
                              .button = plain::button("btn", {"HOLIDAYS.invite"}, invite),
                              .done = player["invited"] == 1});
    }
    // Refusal is offered for the first invitation alone. When the reply brings a list without it,
    // the popup redraws and the next invitation takes its place under the button.
    if (const Value& first = record["respond_list"][0]) {
        const std::string name = poster::inCapitals(first["name"].asText());
        page.buttons.push_back(plain::button("btn_refuse", {"HOLIDAYS.refuse", {name}}, answerInvitation(first, 0)));
        // Colours the button just added, so it has to follow the push directly.
        page.buttons.back().pink = true;
    }
    if (CashClubController::getInstance().isSelfInClub())
        page.buttons.push_back(plain::button("btn_club", {"HOLIDAYS.ask_club"}, [] {
            // The type is required: sendCashClubActivityInvite() sends nothing without it.
            xmasTree().sendCashClubActivityInvite(Value::map({{"type", activityCenter().getActivityID("xmas_tree")}}));
        }));
}

void fillTreePoster(PlainPage& page) {
    page.text = {"HOLIDAYS.about_tree"};
    const auto open = [] { xmasTree().show60037MainDialog(); };
    page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.lets_go"}, open).closing()};
}

// Invitations are requested only while there is no partner. The reply pushes UPDATE_RESPOND_LIST,
// and the main popup redraws with the number of unseen ones.
void askForInvitations() {
    if (xmasTree().partnerId() == 0) xmasTree().sendChristmasGetAllInvitationData();
}

// Code 1 selects the own_partner text; any other code falls to partner_taken.
void tellPartnerFailure(const Value& failure) {
    CommonPopController::getInstance().showCommonSmallPop1(
        {.title = {"ACTIVITY_C.c_60037_pop_fail_title"},
         .content = {failure["error_code"] == kOwnPartnerError ? "HOLIDAYS.own_partner" : "HOLIDAYS.partner_taken"}});
}

}

void loadChristmasTreeScreens() {
    using namespace EVENTNAMES::XMAS_TREE;
    using festival::events;
    addRewardKinds({{.name = "christmas_tree_token",
                     .icon = "poster/nopack/christmas_tree_token.png",
                     .info = "HOLIDAYS.content_christmas_tree_token"}});
    addPlainPopup({.key = "xmas_tree_popup", .fill = fillTreePoster});
    addPlainPopup(
        {.key = "xmas_tree_main_popup",
         .fill = fillTrees,
         .refreshOn = events({UPDATE_TOKEN, UPDATE_PROGRESS, COLLECT_PRIZE, SUCCESS_COO, UPDATE_RESPOND_LIST}),
         .onOpen = askForInvitations});
    // Opening shows the ranking already in the record; if the throttle lets the request through,
    // the reply pushes UPDATE_RANK and the page is redrawn.
    addPlainPopup({.key = kTreeRankPopup,
                   .fill =
                       [](PlainPage& page) {
                           holidays::addRanking(page, xmasTree().getActivity60037Data()["rank_data"]["ranking"]);
                       },
                   .refreshOn = events({UPDATE_RANK}),
                   .onOpen = [] { xmasTree().check60037Rank(); }});
    // Gaining a partner ends the search and closes the popup. Invitations are marked as seen on
    // closing, not on opening, so those that arrive while it is open are covered too.
    addPlainPopup({.key = kTreePartnerPopup,
                   .fill = fillPartnerSearch,
                   .refreshOn = events({UPDATE_INVITE_LIST, UPDATE_RESPOND_LIST}),
                   .closeOn = events({SUCCESS_COO}),
                   .onOpen = [] { xmasTree().tryGetNewChristmasActivityList(); },
                   .onClose = [] { xmasTree().markInvitationsSeen(); }});
    // Registered apart from the popups, so a failed answer is told whichever of them is open.
    EventCenter::getInstance().registerEvent(FAIL_COO, "ChristmasTree", tellPartnerFailure);
}

}

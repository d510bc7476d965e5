/*
 * Turns prize records into rows of icons, credits and info popups, all by way of one shared table
 * of kinds. A row starts in rewardItems, which picks the kinds and writes their amounts;
 * updateCommonReward then makes or reuses a child node for each, and stackCommonReward can
 * rearrange those. Crediting and merging walk the same table and read the prize by each kind's
 * field. Features extend the table with addRewardKinds, and setRewardCredit works only for a kind
 * already in it. Pointers to kinds lead straight into the table, so they must not be kept across
 * an addRewardKinds call.
 */
#include "src/Controllers/Reward/CommonReward.h"

#include "engine/App.h"
#include "engine/base/Guard.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/RewardKinds.h"
#include "src/Controllers/SystemController.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kItemWidth = 126;
constexpr float kIconScale = 0.6f;  // in the layout of an item

struct RewardKinds : Single<RewardKinds> {
    std::vector<RewardKind> all = commonRewardKinds();
};

const std::string& fieldOf(const RewardKind& kind) { return kind.field.empty() ? kind.name : kind.field; }

double sum(const Value& value) {
    if (!value.isList()) return value.asNumber();
    double total = 0;
    for (const Value& each : value.items()) total += each.asNumber();
    return total;
}

/// Empty when there is none of it.
std::string amountText(const RewardKind& kind, const Value& value, bool isShort = false) {
    const double count = kind.amount == RewardKind::Amount::Items ? static_cast<double>(value.size()) : sum(value);
    // Written as a negation so that NaN is turned away along with zero and negative counts.
    if (!(count > 0)) return {};
    if (kind.amount == RewardKind::Amount::Time) return getCommonTimeIconDescLanguage(count);
    const std::string number = isShort ? FONTS::formatByCount4(count, 5, true, true) : COIN_PARSER(count);
    // A count of 3 becomes "X3". Other code relies on the X: descriptionValue strips it, and
    // `hideOne` looks for exactly "X1".
    return kind.amount == RewardKind::Amount::Number ? number : "X" + number;
}

RewardKind* kindNamed(std::string_view name) {
    auto& all = RewardKinds::getInstance().all;
    const auto found = std::ranges::find(all, name, &RewardKind::name);
    return found == all.end() ? nullptr : &*found;
}

std::string iconOf(const RewardKind& kind) {
    return kind.icon.empty() ? "base_rank/textures/common_reward/" + kind.name + ".png" : kind.icon;
}

void showInfo(const std::string& kind, const std::string& amount) {
    // The amount is filed under the kind's own name, which `key` repeats, so that the popup can
    // find it: {key = "mission_star", mission_star = "X3"}.
    popups().popupDialogDirectly(
        "common_reward_info",
        Value::map({{"key", kind}, {"info_config", getCommonRewardInfoConfig(kind)}, {kind, amount}}));
}

/// What fills a description's placeholder: the value that the opener or the kind names, else the count.
Value descriptionValue(const Value& data, const Value& amount) {
    if (data.has("value")) return data["value"];
    if (data["info_config"].has("value")) return data["info_config"]["value"];
    // "X3" fills the placeholder as "3", while a text such as "2 HOURS" goes in whole.
    return amount.text().starts_with('X') ? Value(amount.text().substr(1)) : amount;
}

/// What a kind of prize is good for. A tap anywhere closes it.
class CommonRewardInfo : public CreatorNode {
public:
    explicit CommonRewardInfo(const Value& data) : CreatorNode("commonpops/ui/common_reward_info"), _data(data) {
        hasPortraitRes = true;
        changeHideMaskEnable(true);
    }
    void loadControls() override {
        if (!root()) return;
        const Value& config = _data["info_config"];
        const std::string image = _data["image_path"].asText(config["icon"].text());
        if (auto* icon = root()->item<Sprite>("icon"); icon && !image.empty()) icon->setImage(image);
        const Value& amount = _data.has("coins") ? _data["coins"] : _data[_data["key"].text()];
        if (auto* label = root()->item<Label>("label_count"))
            label->setText(amount.isNumber() ? "X" + COIN_PARSER(amount.asNumber()) : amount.asText());
        const Value value = descriptionValue(_data, amount);
        constexpr int kMostLines = 4;
        const auto lines =
            libUI::setSystemPopContent(root()->item("node_content"), {.num = kMostLines, .font_size = 24});
        for (size_t i = 0; i < lines.size(); ++i)
            lines[i]->setStringConfig({config["string_key"].asText(), {i + 1, value}});
        libUI::placeLines(lines);
    }

private:
    Value _data;
};

}

void loadCommonRewards() {
    popups().mergePopupConfig({{"common_reward_info", {popup<CommonRewardInfo>, {}}}});
    // The prize that a journey has ordered at the server.
    addJourneyStep("reward collect", [](const StepWords&) {
        // The step returns at once; the prize comes later through the route below, tied to this
        // request by the command's name alone.
        potp().send("collect_ordered_prize", Value::map(), true);
        return std::string();
    });
    systems().addRoutes(
        {{"collect_ordered_prize", [](const Value& prize) { collectCommonReward(prize, {.update_chips = true}); }}});
}

Value getCommonRewardInfoConfig(std::string_view name) {
    const RewardKind* kind = kindNamed(name);
    if (!kind) return {};
    const std::string info = kind->info.empty() ? "COMMON_REWARD.content_" + kind->name : kind->info;
    Value config = Value::map({{"icon", iconOf(*kind)}, {"string_key", info}});
    if (kind->infoValue) config.set("value", kind->infoValue());
    return config;
}

const std::vector<RewardKind>& rewardKinds() { return RewardKinds::getInstance().all; }

void addRewardKinds(std::vector<RewardKind> kinds) {
    auto& all = RewardKinds::getInstance().all;
    for (RewardKind& each : kinds) {
        const auto known = std::ranges::find(all, each.name, &RewardKind::name);
        // A known kind keeps its place but is replaced whole: a credit set earlier is lost unless
        // the new entry brings its own. New kinds go to the end.
        known == all.end() ? all.push_back(std::move(each)) : void(*known = std::move(each));
    }
}

void setRewardCredit(std::string_view name, std::function<void(const Value&, const Value&)> credit) {
    if (RewardKind* kind = kindNamed(name))
        kind->credit = std::move(credit);
    else
        reportFault("setRewardCredit", "names an unknown kind");
}

void creditRewardKinds(const Value& prize) {
    // A field that is present is passed on even when it holds zero, so a credit must cope with
    // that. It must not add kinds either, because this loop is walking the table.
    for (const RewardKind& kind : RewardKinds::getInstance().all)
        if (kind.credit && prize.has(fieldOf(kind)))
            guard(kind.name, [&] { kind.credit(prize[fieldOf(kind)], prize); });
}

std::string getCommonTimeIconDescLanguage(double seconds) {
    constexpr struct {
        int64_t minutes;
        const char *one, *several;
    } kUnits[] = {
        {24 * 60, "COMMON.day", "COMMON.days"}, {60, "COMMON.hour", "COMMON.hours"}, {1, "COMMON.min", "COMMON.mins"}};
    // Leftover seconds are dropped, and anything under a minute counts as one: 119 seconds give 1
    // minute, and so do 20.
    const int64_t minutes = std::max<int64_t>(1, static_cast<int64_t>(seconds / 60));
    // Takes the largest unit that divides the time without a remainder: 7200 seconds are 120
    // minutes, not a whole day but 2 hours, while 90 minutes stay minutes. The last unit is 1
    // minute, which divides every count, so the loop ends.
    const auto* unit = kUnits;
    while (minutes % unit->minutes != 0) ++unit;
    const int64_t count = minutes / unit->minutes;
    const char* key = count == 1 ? unit->one : unit->several;
    return LanguageText{.string_key = key, .string_format = std::to_string(count) + " %s"}.text();
}

std::vector<RewardItem> rewardItems(const Value& prize, const std::vector<std::string>& order) {
    std::vector<RewardItem> items;
    const auto add = [&](const RewardKind& kind) {
        if (std::string text = amountText(kind, prize[fieldOf(kind)]); !text.empty()) items.push_back({&kind, text});
    };
    // `order` holds names of kinds, not fields: "coin" rather than "coins". Being named here is
    // also what lets an onRequest kind show.
    for (const std::string& name : order)
        if (const RewardKind* kind = kindNamed(name)) add(*kind);
    for (const RewardKind& kind : RewardKinds::getInstance().all)
        if (!kind.onRequest && std::ranges::find(order, kind.name) == order.end()) add(kind);
    return items;
}

float updateCommonReward(Node* node, const Value& prize, const RewardRow& row) {
    constexpr float kBetweenAmounts = 16, kLeastForLongAmounts = 0.8f;
    if (!node) return 0;
    const bool isShort = row.scale < kLeastForLongAmounts;
    // Kinds with a scale of their own count as asked for, so a scaled "coin" shows although it is
    // onRequest.
    std::vector<std::string> order = row.order;
    for (const auto& [kind, scale] : row.reward)
        if (std::ranges::count(order, kind) == 0) order.push_back(kind);
    const std::vector<RewardItem> items = rewardItems(prize, order);
    for (const auto& each : node->children()) each->setVisible(false);
    float width = 0;
    for (const auto& [kind, text] : items) {
        Node* item = node->childByName(kind->name);
        if (!item) {
            item = libUI::createCreatorNode(*node, "base_rank/ui/common_reward_item");
            if (!item) return 0;
            item->setName(kind->name);
        }
        item->setVisible(true);
        const float room = row.diffX > 0 ? row.diffX : kItemWidth;
        // Items are centred in their room: at 126 each the first sits at 63, the second at 189,
        // and the width is 252. The height is kept.
        item->setPosition({width + room / 2, item->position().y});
        width += room;
        if (auto* icon = item->item<Sprite>("icon_sp")) {
            if (app().files().exists(iconOf(*kind))) icon->setImage(iconOf(*kind));
            // The tap comes after this call is over, so it takes copies of the name and text. The
            // popup gets the long amount even when the label is short.
            if (row.can_show_info) addTouchEvent(icon, [name = kind->name, text] { showInfo(name, text); });
        }
        const auto scaled = std::ranges::find(row.reward, kind->name, &RewardRow::Scaled::kind);
        // The layout already shows the icon at 0.6, so a wanted 0.9 needs an item scale of 1.5.
        if (scaled != row.reward.end()) item->setScale(scaled->scale / kIconScale);
        if (auto* label = item->item<Label>("count_label")) {
            label->setText(isShort ? amountText(*kind, prize[fieldOf(*kind)], true) : text);
            // The room is measured outside the item and the label inside it, hence the division:
            // 126 less 16 leaves 110 at scale 1 but about 73 at 1.5. The item's scale must
            // therefore be set first.
            shrinkLabel(label, (room - kBetweenAmounts) / item->scale().x, getCommonRewardCountBaseScale());
            label->setVisible(!row.hideLabel && !(row.hideOne && text == "X1"));
        }
    }
    return width;
}

void stackCommonReward(Node* node, float diffY) {
    if (!node) return;
    float y = 0;
    for (const auto& each : node->children()) {
        // Hidden items take no step, so they leave no gaps: with a diffY of 40 three visible ones
        // stand at 0, -40 and -80.
        if (!each->visible()) continue;
        each->setPosition({0, y});
        y -= diffY;
    }
}

void mergeCommonReward(const Value& from, Value& into) {
    // Goes kind by kind, so two kinds that shared a field would add it twice.
    for (const RewardKind& kind : RewardKinds::getInstance().all) {
        const std::string& field = fieldOf(kind);
        const Value more = from[field], had = into[field];
        if (!kind.merges || more.isNone()) continue;
        if (had.isNone()) {
            into.set(field, more);
        } else if (!more.isList()) {
            into.set(field, had.asNumber() + more.asNumber());
        } else if (kind.amount == RewardKind::Amount::Items) {
            for (const Value& each : more.items()) into.edit(field).push(each);
        } else {  // a count for each sort of the kind
            // Added place by place: [1, 0, 2] on top of [0, 3, 1] gives [1, 3, 3].
            for (size_t i = 0; i < more.size(); ++i)
                into.edit(field).set(static_cast<int64_t>(i), had[i].asNumber() + more[i].asNumber());
        }
    }
}

}

// The builders that draw: labels, skeletons, sprites, bars, layouts and slots.

#include "engine/scene/Action.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Common/Fonts.h"
#include "src/Common/Prices.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo::cards {

namespace {

constexpr float kFinalDayCheckSeconds = 5, kStandInSlotWidth = 100, kStandInPrizeScale = 0.8f;
constexpr const char* kWorth = "STORE.deal_was";  // a poster's text around a sum in dollars that is no price

// The lists are called afresh on each call of the result and joined in the order given, so a list
// that comes out empty simply adds nothing.
template <class Piece>
std::function<std::vector<Piece>()> joinedLists(std::vector<std::function<std::vector<Piece>()>> lists) {
    return [lists = std::move(lists)] {
        std::vector<Piece> all;
        for (const auto& list : lists) std::ranges::move(list(), std::back_inserter(all));
        return all;
    };
}

// The card is looked up each time the content draws. On a node for which LobbyCard::of finds no
// card, nothing is drawn.
Content onCard(std::function<void(Node&, LobbyCard&)> draw) {
    return [draw = std::move(draw)](Node& node) {
        if (LobbyCard* card = LobbyCard::of(node)) draw(node, *card);
    };
}

/// A label that keeps its own text from `start` on. It does not breathe.
Labels selfDriven(Text first, LabelStyle style, std::function<void(Label&)> start) {
    style.breath.reset();
    return [start = std::move(start), plain = label(std::move(first), std::move(style))] {
        std::vector<LobbyCardLabel> labels = plain();
        // If `style.shown` says no, the list is empty here and `start` is attached to nothing.
        for (LobbyCardLabel& each : labels) each.handleLabel = start;
        return labels;
    };
}

// Without an event name the label keeps its first text. `fit` runs after each new text, because a
// longer text may need another scale. The observer is registered with the label as its object,
// since `update` holds a reference to that label.
void followEvent(
    Label& text, const LayoutLabel& row, std::function<void()> fit = [] {}) {
    if (row.refreshOn.empty()) return;
    const auto update = [&text, read = row.text, fit] {
        text.setText(read());
        fit();
    };
    EventCenter::getInstance().registerObjectEvent(row.refreshOn, update, &text);
}

void fillLayoutLabel(Node& layout, const LayoutLabel& row) {
    auto* text = dynamic_cast<Label*>(layout.item(row.child));
    // A child that is absent from the layout, or is not a Label, is skipped, and the other rows
    // are still filled.
    if (!text) return;
    text->setText(row.text());
    const float width = row.width > 0 ? row.width : LobbyCard::kNumberZoneSize.width;
    // The scale is read once, before the first fit, and handed to every later one. Reading it
    // inside the lambda would start from a scale that an earlier fit may have changed.
    const auto fit = [text, width, scale = text->scale().x] { libUI::adjustLabelByWidth(text, width, scale); };
    fit();
    followEvent(*text, row, fit);
    if (row.breath > 0) breathingShake(text, row.breath);
}

}

// ---- Labels ----

std::string bonusText(double value, Bonus format) {
    const auto shortest = [](double number) { return Value(number).asText(); };
    switch (format) {
        case Bonus::Mul:
            return getMulByPercent(value);
        // Zero and negative values give a plain "0" and do not reach getMulByPercent.
        case Bonus::MulOrZero:
            return value > 0 ? getMulByPercent(value) : "0";
        // The value is a percentage on top of the whole: 150 gives (150 + 100) / 100 = 2.5, so
        // "2.5X". FactorCut does the same sum but formats it to one decimal first.
        case Bonus::Factor:
            return shortest((value + 100) / 100) + "X";
        case Bonus::FactorCut:
            return shortest(FONTS::formatDecimal((value + 100) / 100, 1)) + "X";
        case Bonus::Times:
            return shortest(value) + "X";
        case Bonus::Percent:
            return shortest(value) + "%";
        case Bonus::Dollars:
            return "$" + shortest(value);
    }
    return {};
}

// The source is read on each call, so the text follows the value when a card is built again.
Text bonus(Number source, Bonus format) {
    return [=] { return bonusText(source(), format); };
}

// Gives one label or none. `shown` is asked first, so a hidden label never evaluates its font or
// text, and an unset `shown` means visible. A `fontFunc` wins over the fixed font.
Labels label(Text text, LabelStyle style) {
    return [=]() -> std::vector<LobbyCardLabel> {
        if (style.shown && !style.shown()) return {};
        const LobbyCardFont font = style.fontFunc ? style.fontFunc() : style.font;
        return {{.font = font, .text = text(), .showNormalBreath = style.breath, .slot = style.slot}};
    };
}

Labels bonusLabel(Number source, Bonus format, LabelStyle style) {
    return [=, labels = label(bonus(std::move(source), format), std::move(style))] {
        std::vector<LobbyCardLabel> made = labels();
        // The amount is a sum and not a price, so the label also carries the text that a poster
        // puts around it.
        if (format == Bonus::Dollars)
            for (LobbyCardLabel& each : made) each.posterText = kWorth;
        return made;
    };
}

Labels countDown(Number secondsLeft, Tap end, CountDown format, LabelStyle style) {
    const auto start = [=](Label& text) {
        // An unset `end` is passed on as an empty Function. Wrapping it could give a Function that
        // looks set but has nothing to call.
        configCountDownLabel(&text, secondsLeft, end ? Function<void()>(end) : Function<void()>(), format);
    };
    return selfDriven([=] { return format.text(secondsLeft()); }, std::move(style), start);
}

// The text is read once for the first drawing and then after every `seconds`. An empty result
// leaves the last text standing. The action runs on the same label that its lambda refers to.
Labels runningLabel(Text text, float seconds, LabelStyle style) {
    return selfDriven(text, std::move(style), [=](Label& shown) {
        const auto update = [text, &shown] {
            if (const std::string now = text(); !now.empty()) shown.setText(now);
        };
        shown.run(action::forever(action::sequence(action::wait(seconds), action::call(update))));
    });
}

Labels allLabels(std::vector<Labels> labels) { return joinedLists(std::move(labels)); }

// ---- Skeletons and sprites ----

Skeletons skeleton(Text path, Text animation) {
    return [=]() -> std::vector<LobbyCardSpine> {
        const std::string file = path();
        // An empty path means that there is no skeleton, and the animation is then not asked for.
        if (file.empty()) return {};
        return {{.path = file, .animationName = animation()}};
    };
}

Extras extraSkeleton(std::string name, LobbyCardSpine skeleton, bool mirrored) {
    return [=](LobbyCard& card) {
        Skeleton* made = card.addSkeleton(card.art(), skeleton);
        if (!made) return;
        made->setName(name);
        // Only the sign of x changes, so the mirrored skeleton keeps the size that it got when it
        // was added.
        if (mirrored) made->setScale({-made->scale().x, made->scale().y});
    };
}

Sprites sprite(Text path, LobbyCardSprite look, Test shown) {
    return [=]() -> std::vector<LobbyCardSprite> {
        if (shown && !shown()) return {};
        // The look is copied for each call and its path is overwritten, so a path set in `look`
        // has no effect.
        LobbyCardSprite made = look;
        made.path = path();
        return {made};
    };
}

Sprites allSprites(std::vector<Sprites> sprites) { return joinedLists(std::move(sprites)); }

Test isFinalDay(std::string name) {
    return [=] { return activityCenter().getActivityFinalDayByName(name); };
}

LobbyCardSprite finalDayTag(std::string path, std::optional<Vec2> pos) {
    return {.path = std::move(path), .pos = pos, .standInText = "LOBBY_CARD.final_day"};
}

Sprites finalDay(std::string name, std::string path, std::optional<Vec2> pos) {
    return sprite(path, finalDayTag(path, pos), isFinalDay(std::move(name)));
}

// 3 of 4 gives 75 percent and the text "3/4"; 5 of 4 is held at 100, and a total of 0 gives 0
// instead of a division by zero. `isDone` only chooses between the image and the text and does not
// change the percentage.
LobbyCardProgress progressBar(double done, double total, bool isDone, BarLook look) {
    LobbyCardProgress bar = std::move(look.bar);
    bar.percent = total > 0 ? std::clamp(done / total * 100, 0.0, 100.0) : 0;
    if (isDone) {
        look.doneImage.standInPicture = "check";
        bar.progress_add_img.push_back(std::move(look.doneImage));
    } else {
        bar.progress_add_font.push_back(
            {.font = look.font, .text = Value(done).asText() + "/" + Value(total).asText()});
    }
    return bar;
}

// A total of 0 is never done, although 0 >= 0 holds: 0 of 0 shows "0/0" on an empty bar.
std::function<std::optional<LobbyCardProgress>()> progress(Number done, Number total, BarLook look) {
    return [=] { return progressBar(done(), total(), total() > 0 && done() >= total(), look); };
}

// ---- Content ----

Content skeletonAt(Text path, AdPlace place, Text animation) {
    return onCard([=](Node& node, LobbyCard& card) {
        // Position, depth and scale go on a holder node, so the skeleton itself is added without
        // any of them.
        Node& holder = *libUI::createNode(node, {.position = place.pos, .z = place.z, .scale = place.scale});
        card.addSkeleton(holder, {.path = path(), .animationName = animation(), .no_language = true});
    });
}

Content spritesAt(Sprites sprites) {
    return onCard([=](Node& node, LobbyCard& card) {
        for (const LobbyCardSprite& each : sprites()) card.addSprite(node, each);
    });
}

Content labelsAt(Labels labels) {
    return onCard([=](Node& node, LobbyCard& card) {
        for (const LobbyCardLabel& each : labels()) card.addLabel(node, each);
    });
}

Content finalDayFlag(std::string name, LobbyCardSprite flag) {
    return onCard([flag, isDue = isFinalDay(std::move(name))](Node& node, LobbyCard& card) {
        Node& holder = *libUI::createNode(node);
        card.addSprite(holder, flag);
        // Visibility is switched on the holder, so the sprite is made once and only shown or
        // hidden. The first look is immediate and the later ones follow the timer, so a card that
        // stays open picks up the change.
        const auto look = [&holder, isDue] { holder.setVisible(isDue()); };
        look();
        holder.run(action::forever(action::sequence(action::wait(kFinalDayCheckSeconds), action::call(look))));
    });
}

// Parts draw in list order. They are called without a test for emptiness, so each one must hold a
// function.
Content together(std::vector<Content> parts) {
    return [parts = std::move(parts)](Node& node) {
        for (const Content& part : parts) part(node);
    };
}

Content layoutNode(Text layout, std::vector<LayoutLabel> labels, Content then) {
    return onCard([=](Node& node, LobbyCard& card) {
        const std::string path = card.path(layout());
        // Both the layout file and a successful createUi are needed. If either fails, the rows are
        // drawn as plain card labels below.
        if (app().files().exists(path + ".json") && CreatorUITools::getInstance().createUi(path, node)) {
            // The language pass comes before the rows are filled, so that the rows have the last
            // word on their texts.
            LanguageController::getInstance().updateLanguageByLayout(node, path);
            for (const LayoutLabel& row : labels) fillLayoutLabel(node, row);
            if (then) then(node);
            return;
        }
        // The fallback ignores the child names and widths of the rows, and `then` is not run,
        // since there is no layout for it to work on.
        for (const LayoutLabel& row : labels) {
            LobbyCardLabel standIn{.text = row.text()};
            if (row.breath > 0) standIn.showNormalBreath = {.scale = row.breath};
            if (!row.refreshOn.empty()) standIn.handleLabel = [row](Label& text) { followEvent(text, row); };
            card.addLabel(node, standIn);
        }
    });
}

// ---- Slots ----

Extras spritesInSlot(std::string slot, Sprites sprites) {
    return [=](LobbyCard& card) {
        const bool hasSlot = card.hasSlot(slot);
        // Emptying the slot first makes a repeated call replace the sprites instead of stacking
        // them.
        if (hasSlot) card.slot(slot).removeAllChildren();
        for (LobbyCardSprite each : sprites()) {
            if (!hasSlot) each.path.clear();
            card.addSprite(hasSlot ? card.slot(slot) : card.art(), each);
        }
    };
}

void addPrizeToSlot(LobbyCard& card, const std::string& slot, const Value& prize, float scale, bool hideLabel) {
    // A prize that yields no reward items adds no node at all.
    if (rewardItems(prize, {"coin"}).empty()) return;
    Node& icons = *libUI::createNode(card.slot(slot), {.z = 1});
    const float width = updateCommonReward(
        &icons, prize, {.order = {"coin"}, .hideLabel = hideLabel, .hideOne = true, .can_show_info = false});
    // Without a real slot the given scale is dropped: a row 200 wide gets min(0.8, 100 / 200) =
    // 0.5, and one 100 wide gets 0.8.
    if (!card.hasSlot(slot)) scale = std::min(kStandInPrizeScale, kStandInSlotWidth / width);
    icons.setScale(scale);
    // Shifts the row left by half its scaled width to centre it on the slot: 200 wide at 0.5 gives
    // x = -50.
    icons.setPosition({-width * scale / 2, 0});
}

}

/*
 * Draws lobby cards in a grid and saves a screenshot, using two playthroughs. The first goes no
 * further than the login scene and yields the number of cards and the server orders. The number
 * sets the grid and the window; the second playthrough then gives the orders, logs in and lays the
 * cards over the scene.
 */
#include "rig/CardSheet.h"

#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"

#include <cmath>

namespace ravo {

namespace {

constexpr Size kSheetCell{260, 540};

struct SheetCard {
    int id;
    std::string name;
    LobbyCard::Form form;
};

// Lists the Display cards first, then an AdSlot card for each entry with a customized_func, so one
// activity can appear twice. The list is made once in each playthrough, and both must agree: the
// first sizes the grid that the second fills.
std::vector<SheetCard> cardsOfSheet(const std::string& module) {
    std::vector<SheetCard> cards;
    for (const auto form : {LobbyCard::Form::Display, LobbyCard::Form::AdSlot})
        for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
            if ((module.empty() || entry.module == module) &&
                (form == LobbyCard::Form::Display || entry.customized_func))
                cards.push_back({entry.id(), entry.name, form});
    return cards;
}

/// It runs, on its last day, and the server sends its records.
std::string orderForSheet(const SheetCard& card) {
    const bool needsSlot = ActivityCenterControl::getEntry(card.name)->look.motif == "slot";
    return "server activity on " + card.name + " final_day=1 store_bonus=200 emerald_bonus=100" +
           (needsSlot ? " tid=102" : "");
}

}

std::string CardSheet::save(GameOptions options, const std::string& file) const {
    // The window's size follows from the number of cards, which only a running game knows.
    options.app.headless = options.app.manualClock = true;
    size_t count = 0;
    std::vector<std::string> orders;
    {
        // Lives only in this block, so the counting game is gone before the second one starts.
        Playthrough counting(options);
        if (std::string fault = counting.journey().steps({"wait scene LoginScene"}); !fault.empty()) return fault;
        for (const SheetCard& card : cardsOfSheet(module)) {
            ++count;
            // Cards with an id of zero or less get no order, but they are counted and drawn like
            // the others.
            if (card.id > 0) orders.push_back(orderForSheet(card));
        }
    }
    if (count == 0) return "no module " + module;
    // The factor makes more columns than rows, since cells are taller than wide. 20 cards give
    // sqrt(64) = 8 columns and (20 + 7) / 8 = 3 rows, so the grid measures 2080 by 1620.
    const auto columns = static_cast<size_t>(std::ceil(std::sqrt(static_cast<double>(count) * 3.2)));
    const size_t rows = (count + columns - 1) / columns;
    const Size whole{kSheetCell.width * static_cast<float>(columns), kSheetCell.height * static_cast<float>(rows)};
    const float pixels = module.empty() ? 0.5f : 1;
    options.app.width = static_cast<int>(whole.width * pixels);
    options.app.height = static_cast<int>(whole.height * pixels);

    Playthrough playthrough(options);
    std::vector<std::string> steps{"server on all", "server off calendar daily_prize", "server level 30"};
    steps.insert(steps.end(), orders.begin(), orders.end());
    steps.push_back("login");
    if (!language.empty()) steps.push_back("language " + language);
    if (std::string fault = playthrough.journey().steps(steps); !fault.empty()) return fault;

    constexpr int kAboveAll = 1000;
    const Size view = app().view().size();
    scene()->addChild(std::make_unique<ColorLayer>(Color{24, 22, 32, 255}, view), kAboveAll);
    Node& grid = *scene()->addChild(Node::create(), kAboveAll);
    // The smaller ratio keeps the whole grid in view, even if the view's shape differs from the
    // grid's.
    grid.setScale(std::min(view.width / whole.width, view.height / whole.height));
    const std::vector<SheetCard> cards = cardsOfSheet(module);
    for (size_t i = 0; i < cards.size(); ++i) {
        // Rows count down from the top edge. With 8 columns and 3 rows, card 9 is in column 1 of
        // row 1, at x = 1.5 * 260 = 390 and y = 1620 - 1.46 * 540 = 831.6. Using 0.46 instead of a
        // half lifts the card by 21.6 and leaves room for the caption.
        const Vec2 middle{(static_cast<float>(i % columns) + 0.5f) * kSheetCell.width,
                          whole.height - (static_cast<float>(i / columns) + 0.46f) * kSheetCell.height};
        grid.addChild(std::make_unique<LobbyCard>(cards[i].id, cards[i].form))->setPosition(middle);
        const std::string caption = cards[i].name + "\n" + std::to_string(cards[i].id);
        grid.addChild(Label::system(caption, 17))->setPosition(middle - Vec2{0, 264});
    }
    // A fault in this wait does not prevent the picture; it is returned after saving. If saving
    // fails, that message takes its place.
    const std::string fault = playthrough.journey().steps({"wait 0.2"});
    app().drawNextFrame();
    app().frame();
    return app().renderer().screenshot(file) ? fault : "can't write " + file;
}

}

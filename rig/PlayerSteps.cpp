/*
 * Teaches a journey the steps that give the player coins, chips, experience or a VIP level, or
 * open a scratch card. An amount comes from the third word; coins and chips may name a node in the
 * fourth, and then they fly from it instead of being added directly. An empty text means success,
 * any other is the fault.
 */
#include "rig/PlayerSteps.h"

#include "src/Common/Flights.h"
#include "src/Model/User.h"
#include "src/RavoPlugins/Eraser.h"
#include "src/UI/PopupController.h"

#include <cstdlib>

namespace ravo {

namespace {

using Words = std::vector<std::string>;

// The step's own name fills the first two words, so "player coins 500" has 500 at index 2. A
// missing or unreadable number becomes 0.
double amount(const Words& words) { return words.size() > 2 ? std::atof(words[2].c_str()) : 0; }
Node* from(const Words& words) { return words.size() > 3 ? findShown(words[3]) : nullptr; }

/// A prize under a coat that a finger rubs away.
struct ScratchCard : CreatorNode {
    Node* root() const override { return _card.get(); }
    void loadControls() override {
        auto card = std::make_unique<Eraser>(EraserData{.bg_sp_path = "lobby/nopack/logo.png",
                                                        .front_sp_path = "sample/scratch_coat.png",
                                                        .point_sp_path = "commonpics/kong.png",
                                                        .point_radius = 44});
        card->setName("scratch_card");
        // Only the end of a stroke counts: at 0.7 in the middle of one the card stays, and at
        // exactly 0.6 it stays too.
        card->registerEraseCallback([this](Eraser::Event event, float progress, int) {
            constexpr float kEnough = 0.6f;
            if (event == Eraser::Event::end && progress > kEnough) hide();
        });
        _card = node().addChild(std::move(card));
    }

private:
    Handle<Eraser> _card;
};

}

void addPlayerSteps(Journey& journey) {
    static constexpr const char* kNothing = "says how much";
    journey.addStep("player coins", [](const Words& words) -> std::string {
        if (!amount(words)) return kNothing;
        if (const Node* source = from(words)) return flyCoinsOnButton(source, amount(words)), "";
        return User::getInstance().addCoins(amount(words)) ? "" : "he has not as many";
    });
    journey.addStep("player chips", [](const Words& words) -> std::string {
        if (!amount(words)) return kNothing;
        if (const Node* source = from(words)) {
            flyChipsOnButton(source, amount(words), true);
            return "";
        }
        User::getInstance().addChips(amount(words), true);
        return "";
    });
    journey.addStep("player exp", [](const Words& words) -> std::string {
        if (!amount(words)) return kNothing;
        User::getInstance().addExp(amount(words), true);
        return "";
    });
    journey.addStep("player vip", [](const Words& words) {
        // There is no check for 0 here, so a step without a number sends vip_level 0.
        User::getInstance().refreshVip(Value::map({{"vip_level", amount(words)}}));
        return std::string();
    });
    journey.addStep("player scratches", [](const Words&) {
        openDialog(makeCreatorNode<ScratchCard>());
        return std::string();
    });
}

}

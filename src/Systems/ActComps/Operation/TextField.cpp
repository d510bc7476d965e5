#include "src/Systems/ActComps/Operation/TextField.h"

#include "engine/scene/Input.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Typing.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/ActComps/Operation/Bindings.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr Size kTextFieldSize{520, 60};
constexpr size_t kLongestTypedText = 64;

}

Own<Node> makeTextField(std::string& text) {
    Own<Node> field = Node::create();
    Node* box = field->addChild(std::make_unique<ColorLayer>(Color{20, 10, 50, 230}, kTextFieldSize));
    box->setAnchor({0, 0});
    box->setPosition({-kTextFieldSize.width / 2, -kTextFieldSize.height / 2});
    Label* label = field->addChild(Label::ttf("fonts/text.ttf", 32));
    const auto edit = [label, &text](std::string_view typed) {
        for (const char letter : typed) {
            if (letter == kBackspace && !text.empty()) text.pop_back();
            if (text.size() < kLongestTypedText) text += refreshStringToAdapt({&letter, 1});
        }
        label->setText(text + "|");
        label->setScale(std::min(1.f, (kTextFieldSize.width - 20) / std::max(1.f, label->size().width)));
    };
    text.clear();
    edit({});
    takeKeyboard(*box, edit);
    addTouchListener(*box, {.began = [box, edit](const Touch& touch) {
        if (hits(*box, touch.at)) takeKeyboard(*box, edit);
        return false;
    }});
    return field;
}

void loadTextField() {
    addJourneyStep("type", [](const StepWords& words) -> std::string {
        const bool isHeard = typeText(std::string(kLongestTypedText, kBackspace) + words.back());
        return isHeard ? "" : "no text field shows";
    });
}

}

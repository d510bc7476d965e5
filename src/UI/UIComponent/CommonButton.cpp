/*
 * Gives a Button its shrink while pressed and turns its child labels into captions that follow the
 * language and fit its width. On a node that isn't a Button the touch setters change nothing, but
 * still return the component for chaining.
 */
#include "src/UI/UIComponent/CommonButton.h"

#include "engine/scene/Button.h"

namespace ravo {

namespace {
constexpr float kPressedScale = 0.94f;
constexpr float kRoundEnds = 60;
}

void CommonButton::attached() {
    if (auto* button = dynamic_cast<Button*>(&node())) button->setPressedScale(kPressedScale);
}

LanguageLabel& CommonButton::label() { return ctorUIComponent<LanguageLabel>(node().childByName("label")); }

CommonButton& CommonButton::languageLabel(std::span<const Caption> captions) {
    for (const Caption& caption : captions) {
        auto& label = ctorUIComponent<LanguageLabel>(node().childByName(caption.node_name));
        if (caption.stroke_size > 0) label.setTTFStroke(caption.stroke_color, caption.stroke_size);
        // A button 200 wide leaves its caption 140; a wider text shrinks to that.
        label.setOriginMaxWidth(caption.max_width > 0 ? caption.max_width : node().size().width - kRoundEnds);
        label.setStringConfig(caption.languageConfig);
    }
    return *this;
}

CommonButton& CommonButton::setTouchEnabled(bool enabled) {
    if (auto* button = dynamic_cast<Button*>(&node())) button->setEnabled(enabled);
    return *this;
}

CommonButton& CommonButton::setTouchEnableWithoutGray(bool enabled) {
    if (auto* button = dynamic_cast<Button*>(&node())) {
        button->setEnabled(enabled);
        // Disabling greys the button, so the brightness is put back after it, not before.
        button->setBright(true);
    }
    return *this;
}

}

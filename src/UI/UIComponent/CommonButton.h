#pragma once
#include "src/UI/UIComponent/LanguageLabel.h"

#include <span>

namespace ravo {

/// How every button of the game feels: it gives way while pressed, with all that stands on it.
class CommonButton : public Component {
public:
    void attached() override;

    LanguageLabel& label();  ///< the caption: its child "label"
    struct Caption {
        LanguageText languageConfig;
        float stroke_size = 0;
        std::string node_name = "label";
        Color stroke_color{7, 65, 6, 255};
        float max_width = 0;  ///< left out: the button's width without its round ends
    };
    CommonButton& languageLabel(std::span<const Caption> captions);
    CommonButton& languageLabel(Caption caption) { return languageLabel({&caption, 1}); }

    CommonButton& setTouchEnabled(bool enabled);            ///< grey while it can't be touched
    CommonButton& setTouchEnableWithoutGray(bool enabled);  ///< looks the same either way
};

}

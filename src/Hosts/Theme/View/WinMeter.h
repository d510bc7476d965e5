#pragma once
#include "src/Hosts/Theme/ThemeFooter.h"
#include "src/Hosts/Theme/View/BigWin.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <optional>

namespace ravo {

/// The window below the reels in which a win counts up. While it is large against the bet, a show covers the slot. It
/// belongs to the footer, not to its layout: that is another one when the device is turned, and a win counts on.
class WinMeter : public Component {
public:
    void showText(LanguageText text);  ///< in place of a number
    void show(double coins);
    void setTitle(LanguageText title);
    void redraw();  ///< on a new layout

    /// The end comes once: when the number has stood for a moment, or when another win or the scene's end takes its
    /// place.
    void roll(const ThemeFooter::Win& win, Once<> onEnd);
    void hurry();   ///< the player has seen enough: to the full number, then on
    void finish();  ///< at once
    void update(double seconds) override;

private:
    struct Roll {
        ThemeFooter::Win win;
        double seconds, rest;  ///< of counting, and until it ends after that
        double passed = 0, ticked = 0;
        Once<> onEnd;
        bool waitsForOffer() const { return show && show->waitsForOffer(); }
        Handle<BigWin> show;
    };
    Node* part(std::string_view name) const;
    float width() const;  // of its text
    void count(double coins);
    std::optional<double> _shown;  // none: a text
    LanguageText _text;
    std::optional<Roll> _roll;
};

}

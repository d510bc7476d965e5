// The room that an upright board has between header and footer.

#include "src/Common/Native.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Include/Screen.h"
#include "src/Model/Themes.h"

namespace ravo {

static constexpr float kUprightHeight = 1280, kShrinkTowards = -465;

// Shrinks the board by the room it has over the room it wants. With a questScale of 0.8 and bars
// of 240 together, it wants (1280 - 240) / 0.8 = 1300, so a room of 1170 gives a scale of 0.9.
// From 1300 upwards the board stays as it is.
void ThemeControl::adjustHeaderV2() {
    const float quest = themeRow(getThemeId()).questScale;
    if (Node* board = _theme->down_node.get()) {
        if (!_theme->isPortrait || !quest || quest == 1) return;
        if (needAdaptChrome()) {
            board->setScale(quest);
            _theme->setDownNodeScale(quest);
            return;
        }
        // The shift below starts from the board's current position, so a second pass would move it
        // again.
        if (_adaptScaleV2) return;
        const HeaderFooterControl& bars = HeaderFooterControl::getInstance();
        const float covered = bars.getThemeHeaderVHeight() + bars.getThemeFooterVHeight();
        const float room = FRAME_WIDTH() / SHRINKSCALE_H() - covered;  // upright, the frame's width is its height
        const float wanted = (kUprightHeight - covered) / quest;
        if (room >= wanted) return;
        const float scale = room / wanted;
        board->setScale(scale);
        _theme->setDownNodeScale(scale);
        const Vec2 at = board->position();
        // Scales about the height kShrinkTowards: a board at y = 35 with scale 0.9 moves by -500 *
        // 0.1 to -15.
        board->setPosition({at.x, at.y + (kShrinkTowards - at.y) * (1 - scale)});
        setAdaptHeaderV2Scale(scale);
        _theme->updateHeaderV2(scale);
    }
    if (_theme->middle_node && SHRINKSCALE_H() == 1 && quest) _theme->middle_node->setScale(quest);
}

void ThemeControl::resetReelScale() {
    if (SHRINKSCALE_H() != 1) return;
    for (const NodeHandle& node : {_theme->down_node, _theme->middle_node})
        if (node) node->setScale(1);
}

}

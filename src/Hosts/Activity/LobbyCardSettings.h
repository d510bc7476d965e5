#pragma once
// The parts of an activity's lobby card. Positions count from the card's centre. A path may hold the placeholders
// {season}, {language}, {current_language}, {tid} and {package}, which the card fills in (docs/activities.md).

#include "engine/base/Geometry.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

class Label;

struct LobbyCardButton {
    std::string str;                 ///< empty: the entry's getStrFunc says it, or the card's default text holds
    bool use_language_label = true;  ///< the text is a language key
    bool not_shrink = false;
    float width = 0;          ///< of the text at most; 0: the card's own limit
    std::optional<int> type;  ///< of the button's art
    std::optional<int> zOrder;
};

struct LobbyCardSpine {
    std::string path;  ///< without extension
    std::string animationName = "animation";
    Vec2 pos;
    float scale = 1;
    std::optional<int> zOrder;
    std::optional<int> node_zorder;  ///< of the node that holds it
    bool no_language = false;        ///< no language variant of the path is looked for
};

struct LobbyCardSprite {
    std::string path;         ///< an image, or "#" and a frame
    std::optional<Vec2> pos;  ///< none: the card chooses
    float scale = 1;
    float rotation = 0;
    std::optional<int> zOrder;
    std::string packPath;   ///< the sheet of a frame
    bool isButton = false;  ///< a painted button: where the file exists, it replaces the card's own
    /// A sprite whose file is missing is left out, unless it names a picture of the kit or a text to stand in for it.
    std::string standInPicture, standInText;
};

struct LobbyCardFont {
    std::string path;
    std::optional<Vec2> pos;  ///< none: the card's zone for the number
    float scale = 1;
    float width = 0;  ///< of the text at most; 0: the card's own limit
    float rotation = 0;
    std::optional<float> scale100;  ///< in place of the scale for a value above 100
};

struct LobbyCardLabel {
    struct Breath {
        float scale = 0.1f, delay = 0;
    };
    struct Slot {
        int spineIndex = 0;  ///< in the card's skeletons, from 0
        std::string name;
    };
    LobbyCardFont font;
    std::string text;
    std::optional<Breath> showNormalBreath;
    std::optional<Slot> slot;                 ///< the label sits there, not on the card
    std::function<void(Label&)> handleLabel;  ///< for a label that keeps its own text, such as a count-down
    std::string posterText;  ///< language key: what a poster says with %s, where a package's picture tells it
};

struct LobbyCardProgress {
    double percent = 0;
    std::optional<Vec2> pos;
    float scale = 1;
    Vec2 diff;  ///< of the filling from the background
    std::optional<int> zOrder;
    std::string progress_bg, progress_front;
    std::vector<LobbyCardSprite> progress_add_img;
    std::vector<LobbyCardLabel> progress_add_font;
};

/// What the card does anew when an event comes.
struct LobbyCardRefresh {
    std::string name;  ///< one of EVENTNAMES
    bool refreshLabel = false;
    bool refreshSpine = false;  ///< with what spineSpecialFunc and the lobby node class add
    bool refreshSprite = false;
    bool refreshButtonSprite = false;
    bool refreshProgress = false;
    bool refreshLobbyDisplay = false;  ///< the whole card, which goes when it is no longer to be shown
    bool refreshLanguage = false;
    bool refreshLanguageLabel = false;
    bool refreshFunc = false;  ///< calls the entry's
};

}

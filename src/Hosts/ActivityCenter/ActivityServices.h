#pragma once
// Small things for the activities' screens: their music, their paths, and the two standard buttons.

#include "engine/App.h"
#include "engine/scene/Button.h"
#include "src/Common/AudioControl.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <optional>

namespace ravo {

/// The music of one activity screen at a time, and the way back to what played before it.
class ActivityMusic : public Single<ActivityMusic> {
public:
    /// Nothing while that of another screen plays.
    void startMusicBGM(const Tracked& screen, std::string_view package, std::string_view bgm_name);
    void stopMusic(std::string_view bgm_name);

private:
    std::optional<MusicParams> _lastMusic;
    AnyHandle _screen;  // may go without a stopMusic: a login takes the whole scene away
};

namespace activities {

std::string getImagePath(std::string_view dir, std::string_view name);
std::string getSpinePath(std::string_view dir, std::string_view name);
void playMusic(std::string_view dir, std::string_view name, bool loop = false);

}

struct ActivityButton {
    int btn_type = 1;  ///< green, blue, pink, yellow; in the second style also red and purple
    std::optional<Vec2> btn_pos;
    int pos_type = 0;  ///< second style: 1 on a promotional image, 2 the centre's single button, 3 its others
    std::optional<float> pos_x, pos_y;  ///< replace those of pos_type
    float btn_scale = 1;
    std::optional<Size> btn_size;
    bool btnAn = false;  ///< second style: the image without "_r"

    std::string label_str = "GREAT!";
    std::optional<LanguageText> languageConfig;  ///< in place of label_str
    float label_scale = 1;
    float label_width = 0;
    float ttf_stroke = 0;
    std::optional<Color> strokeColor;
    float line_height = 0;

    std::function<void()> touchFunc;
    std::string ac_id;  ///< the page that each tap is recorded for
};

// Their label is the child "btn_label". Both return nullptr for a type that the style lacks.
Button* getActivityCommonButton(Node& parent, const ActivityButton& param = {});
Button* getActivityCommonButtonV2(Node& parent, const ActivityButton& param = {});

}

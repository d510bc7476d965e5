/*
 * Plays an activity screen's music, builds the paths of its files and makes the two standard
 * buttons. ActivityMusic remembers what played before and which screen took over, so a start has
 * to be followed by a stopMusic to bring the old music back. Both button functions pick a colour
 * by type and give a ButtonStyle to makeActivityButton, which builds the button, its plain text
 * and its touch. A translated caption is then added by the function itself, as the two styles set
 * it differently.
 */
#include "src/Hosts/ActivityCenter/ActivityServices.h"

#include "src/Common/Music.h"
#include "src/Common/MusicFade.h"
#include "src/Common/Nodes.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/CommonButton.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr double kMusicFadeSeconds = 0.5;

// The name becomes part of the image's and the font's file names. The stroke outlines translated
// captions of the second style; the first has one fixed colour.
struct ButtonColor {
    std::string_view name;
    Color stroke;
};
// The order is that of btn_type, counted from 1: type 1 is green, type 6 purple. The first style
// stops at 4, yellow, so a new colour belongs at the end.
constexpr ButtonColor kButtonColors[] = {{"green", {7, 65, 6, 255}}, {"blue", {0, 35, 74, 255}},
                                         {"pink", {67, 1, 68, 255}}, {"yellow", {65, 40, 0, 255}},
                                         {"red", {56, 8, 13, 255}},  {"purple", {51, 26, 103, 255}}};

// What the two styles do not share. The size yields to the caller's btn_size, and labelRise lifts
// the label above the button's middle.
struct ButtonStyle {
    std::string image, font;
    Rect capInsets;
    Size size;
    Vec2 position;
    float labelRise;
};

/// Returns the label, or nullptr when the button cannot be made.
Label* makeActivityButton(Node& parent, const ActivityButton& param, const ButtonStyle& style) {
    // Made to see whether the image is there, and for its frame; the sprite itself is never put
    // into the scene.
    const Own<Sprite> face = Sprite::create(style.image);
    if (!face) return nullptr;
    Button* button = parent.addChild(std::make_unique<Button>(face->frame(), nullptr, nullptr, style.capInsets));
    button->setPosition(style.position);
    button->setScale(param.btn_scale);
    const Size size = param.btn_size.value_or(style.size);
    button->setSize(size);
    // At 368 by 86 with a rise of 5 the label sits at (184, 48), in the button's own coordinates.
    Label* label = libUI::createFont(
        *button, style.font,
        {.position = {size.width / 2, size.height / 2 + style.labelRise}, .scale = param.label_scale});
    if (!label) return nullptr;
    label->setName("btn_label");
    // With a languageConfig the label stays without text here, and the caller turns it into a
    // LanguageLabel.
    if (!param.languageConfig) {
        label->setText(param.label_str);
        if (param.label_width > 0) shrinkLabel(label, param.label_width, param.label_scale);
    }
    ctorUIComponent<CommonButton>(button);
    if (param.touchFunc) {
        // Copies the page and the function, because param may be a temporary that is gone by the
        // time of the tap.
        addTouchEvent(button, [page = param.ac_id, touchFunc = param.touchFunc] {
            if (!page.empty()) send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", page}, {"bid", BID::play}}));
            touchFunc();
        });
    }
    return label;
}

// Type 0 takes btn_pos as a whole. For the others pos_x and pos_y each replace one coordinate:
// type 3 with a pos_x of 120 alone gives (120, -210).
Vec2 secondStylePosition(const ActivityButton& param) {
    if (param.pos_type == 0) return param.btn_pos.value_or(Vec2{0, -187});
    const float y = param.pos_type == 2 ? -236 : param.pos_type == 3 ? -210 : -187;
    return {param.pos_x.value_or(0), param.pos_y.value_or(y)};
}

}

// ---- Music and paths ----

void ActivityMusic::startMusicBGM(const Tracked& screen, std::string_view package, std::string_view bgm_name) {
    if (_screen) return;
    _screen = AnyHandle(&screen);
    // Has to be read before the activity's own music starts, or that would be what comes back
    // later.
    _lastMusic = AudioControl::getInstance().getCurMusicParams();
    dealMusic_FadeLoopMusic(kMusicFadeSeconds, 1, 0);
    // Without an installed package the folder is empty, and no new music starts.
    const std::string folder = downloads().getResRootPath({DOWNLOAD_TYPE::SYSTEM, package});
    if (!folder.empty()) playMusic(bgm_name, folder + "sounds/", true);
}

void ActivityMusic::stopMusic(std::string_view bgm_name) {
    auto& audio = AudioControl::getInstance();
    if (isMusicName(bgm_name)) ravo::stopMusic(bgm_name);  // any other plays as an effect
    audio.stopAllEffects();
    // The exchange empties the memory, so a second stopMusic does not start the old music again.
    if (_lastMusic) audio.playMusic(*std::exchange(_lastMusic, std::nullopt));
    if (std::exchange(_screen, {})) dealMusic_FadeLoopMusic(kMusicFadeSeconds, 0, 1);
}

std::string activities::getImagePath(std::string_view dir, std::string_view name) {
    return fmt::format("activities/{}/textures/{}.png", dir, name);
}

std::string activities::getSpinePath(std::string_view dir, std::string_view name) {
    return fmt::format("activities/{}/spines/{}/spine", dir, name);
}

void activities::playMusic(std::string_view dir, std::string_view name, bool loop) {
    ravo::playMusic(name, fmt::format("activities/{}/sounds/", dir), loop);
}

// ---- Buttons ----

Button* getActivityCommonButton(Node& parent, const ActivityButton& param) {
    // Checked before the type is used as an index, which would otherwise leave the table.
    if (param.btn_type < 1 || param.btn_type > 4) return nullptr;
    const ButtonColor& color = kButtonColors[param.btn_type - 1];
    Label* label = makeActivityButton(parent, param,
                                      {.image = fmt::format("commonButtons/btn_images/big_round_{}.png", color.name),
                                       .font = "commonfonts/common_btn_fnt.fnt",
                                       .capInsets = {59, 0, 2, 86},
                                       .size = {368, 86},
                                       .position = param.btn_pos.value_or(Vec2{0, -264}),
                                       .labelRise = 5});
    if (!label) return nullptr;
    if (param.languageConfig) {
        auto& caption = ctorUIComponent<LanguageLabel>(label).setOriginMaxScale(param.label_scale);
        if (param.label_width > 0) caption.setOriginMaxWidth(param.label_width);
        if (param.ttf_stroke > 0) caption.setTTFStroke({74, 60, 87, 255}, param.ttf_stroke);
        caption.setStringConfig(*param.languageConfig);
    }
    // The label was created on the button, so its parent is the button to return.
    return static_cast<Button*>(label->parent());
}

Button* getActivityCommonButtonV2(Node& parent, const ActivityButton& param) {
    if (param.btn_type < 1 || param.btn_type > std::ssize(kButtonColors)) return nullptr;
    const ButtonColor& color = kButtonColors[param.btn_type - 1];
    Label* label = makeActivityButton(
        parent, param,
        {.image = fmt::format("commonButtons/btn_images_v2/common_btn_{}{}.png", color.name, param.btnAn ? "" : "_r"),
         .font = fmt::format("commonButtons/btn_fonts_v2/common_btn_{}_fnt.fnt", color.name),
         .capInsets = {67, 0, 5, 90},
         .size = {380, 90},
         .position = secondStylePosition(param),
         .labelRise = 4});
    if (!label) return nullptr;
    if (param.languageConfig) {
        // German lines are 43 high instead of 40 and sit 2 above the middle instead of 2 below. A
        // positive line_height from the caller replaces the height but not the offset.
        const bool isGerman = LanguageController::getInstance().getLanguageKey() == LANGUAGE::GERMAN;
        const float lineHeight = isGerman ? 43 : 40;
        // Zeros stand for defaults here: a label_width of 0 means 300 and a ttf_stroke of 0 means
        // 4, where the first style sets no limit and no stroke.
        ctorUIComponent<LanguageLabel>(label)
            .setOriginMaxWidth(param.label_width > 0 ? param.label_width : 300)
            .setOriginMaxScale(param.label_scale)
            .setOriginLineHeight(param.line_height > 0 ? param.line_height : lineHeight)
            .setTTFStroke(param.strokeColor.value_or(color.stroke), param.ttf_stroke > 0 ? param.ttf_stroke : 4)
            .setOriginOffset({0, isGerman ? 2.f : -2.f})
            .setStringConfig(*param.languageConfig);
    }
    return static_cast<Button*>(label->parent());
}

}

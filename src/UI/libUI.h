#pragma once
// The toolkit of everybody who shows something. Plain functions; each group has its own file in libUI/. A layout may
// lack any node: what is given as a pointer may be nullptr, and then nothing happens.
//
// Actions are built with engine/scene/Action.h, lists with engine/scene/Lists.h.

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Nodes.h"
#include "src/Common/Spine.h"
#include "src/UI/CountDown.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <functional>
#include <string_view>

namespace ravo::libUI {

using ravo::addSpineAnimation;
using ravo::isValidNode;

// --- Layouts. The answer holds the layout's top-level nodes; nullptr when the file is missing or broken.
Node* createCreatorNode(Node& parent, std::string_view path, int z = 0, Vec2 position = {});
Own<Node> createCreatorNode(std::string_view path);
// Compiled editor layouts are the same files.
Node* createCsbNode(Node& parent, std::string_view path, int z = 0, Vec2 position = {});
Own<Node> createCsb(std::string_view path);

// --- Nodes. A name that starts with "#" is a frame of a sheet, any other an image file; without it the answer is
// nullptr.
struct Place {
    Vec2 position;
    int z = 0;
    float scale = 1;
};
Node* createNode(Node& parent, Place place = {});
Sprite* createSprite(Node& parent, std::string_view image, Place place = {});
Button* createButton(Node& parent, std::function<void()> onTap, std::string_view image, Place place = {});
Label* createFont(Node& parent, std::string_view fontFile, Place place = {});
Own<Label> createFontTTF(std::string_view fontFile = "fonts/text.ttf", float size = 0);
Own<ProgressBar> createProgressBar(std::string_view image);
Own<ProgressBar> createProgressTimer(std::string_view image);  ///< fills in a circle
ClipNode* createContainer(Node& parent, Rect box, int z = 0);  ///< shows its children only inside the box

void removeNode(Node* node);
void setNodeVisible(Node* node, bool visible);
using ravo::changeParent;                                        // its position's numbers stay
void changeOnlyParent(Node* node, Node* parent, int z = 0);      ///< it stays where it is on the screen, and as large
void hideOrSHowOtherNodeWithScene(const Node& node, bool show);  ///< everything on the scene but the node's own branch

// --- Fitting
void adjustLabelByWidth(Node* label, float maxWidth, float scale = 1, float scaleY = 0);  ///< that scale, less to fit
void shrinkImage(Node* image, Size box);
struct Row {
    float maxWidth = 0;  ///< wider rows shrink; 0: no limit
    float scale = 1, gap = 0;
    float middle = 0;        ///< x of the row's middle, from the middle of the parent
    bool ownScales = false;  ///< on top of the scales that the nodes have
};
/// Puts the visible ones side by side, centred. Answers the scale used.
float adaptForElementList(const std::vector<Node*>& nodes, const Row& row);
inline float adaptForTwoElement(Node* first, Node* second, const Row& row) {
    return adaptForElementList({first, second}, row);
}
float adaptChildrenHorizontally(Node* node, const Row& row);
void adaptNodeListFixedGapHorizontally(const std::vector<Node*>& nodes,
                                       float gap);  ///< from where the first one stands
/// Several centred rows, from the top; `perRow` says how many nodes each holds.
void setOtherNodePos(Node* node, const std::vector<int>& perRow, Vec2 distance);

// --- Motions. A node keeps the scale that it has when the motion starts.
constexpr float popup_delay_other = 0.3f;  ///< seconds that a popup waits which follows another one
void nodePopupAction(Node* node, float delay = 0);
/// Answers the seconds until the last one starts.
float popupSuccessively(const std::vector<Node*>& nodes, float delay = 0, float interval = 0.1f);
void runScaleAppearAction(Node* node, float delay = 0);
void runBreathAction(Node* node, float amplitude = 0.05f);  ///< for ever
void runShakeAction(Node* node);
void hitDownAction(Node* node, float delay = 0);  ///< falls onto its place like a stamp
/// Strikes the old price out and lets the new one take its place.
void playLineationActions(Node* oldPrice, Node* newPrice, float delay = 0);
void spineCurvePos(Node* node, Vec2 from, Vec2 to, float seconds);
void playSpineAnimation(Node* skeleton, std::string_view animation, bool loop = false);
void addShaderLightToSprite(Sprite* sprite);  ///< a band of light that crosses it again and again

// --- Badges and pictures
void updateCommonRedCount(Node* badge, int count);  ///< hidden for 0; an empty node gets the common one
void updateCommonRedSpine(Node* node, bool show);
void updateCommonHeadSelf(Node* node, float head_size, bool is_frame = false);  ///< the player's own picture

// --- The generic popups of package commonpops, and others with their node names
void setSystemPopTitle(Node* label, LanguageText text);
void setSystemPopButton(Node* label, LanguageText text);
struct SystemPopContent {
    int num = 1;
    float font_size = 30, font_height = 36;
    Color color{};
    float width = 0;  ///< left out: that of the popup's inner panel
};
std::vector<LanguageLabel*> setSystemPopContent(Node* node, const SystemPopContent& content = {});
/// All pieces of a text, one a line.
void setSystemPopLines(Node* node, std::string_view key);
/// One under another, centred; those without a text take no room.
void placeLines(const std::vector<LanguageLabel*>& lines, float distance = 36);

// --- Waiting
void showLoading();  ///< takes all touches until hideLoading
void hideLoading();

}

namespace ravo {
using libUI::createFont;
inline void breathingShake(Node* node, float amplitude = 0.05f) { libUI::runBreathAction(node, amplitude); }
}

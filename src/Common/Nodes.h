#pragma once
// The chores of a scene graph. A layout may lack any node: what is given as a pointer may be nullptr, and then nothing
// happens.

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"

#include <optional>
#include <string_view>

namespace ravo {

// --- Where something is. What has no parent is nowhere: (0, 0).
inline Vec2 getPos(const Node* node) { return node ? node->position() : Vec2{}; }
Vec2 getWorldPos(const Node* node);            ///< the node's position
Vec2 getWorldPos(const Node* node, Vec2 pos);  ///< a point of the node's own space
/// Where another node stands, in this node's own space.
Vec2 toNodePos(const Node* myNode, const Node* referenceNode, Vec2 checkPos = {});
/// A point of the node's box; (0.5, 0.5) is its middle.
Vec2 getGlobalPosWithPoint(const Node* node, float anchorX, float anchorY);
Size getSceneSize();
Vec2 getSceneCenterPos();
Node& getNotificationNode();  ///< drawn above every scene

// --- Changing nodes
void changeParent(Node* node, Node* newParent, int zorder = 0);  ///< its position's numbers stay
/// Another anchor point; an unscaled, unturned node stays where it is drawn.
void changeAnchor(Node* node, std::optional<float> x, std::optional<float> y);
void setEnableRecursiveCascading(Node* node, bool enable);   ///< colour and opacity reach all that is below
void tintNode(Node* node, uint8_t r, uint8_t g, uint8_t b);  ///< with all that is below
void dimNode(Node* node, bool dim);
/// With all that is below, except a child marked with the "stopTag" "ignore" and its branch.
void stopAllActions(Node* node);
inline void cleanAction(Node* node) {
    if (node) node->stopActions();
}

// --- Images: "#name" is a frame of a loaded sheet, anything else a file. Without it the answer is nullptr.
inline Own<Sprite> createSpriteWithFile(std::string_view image) { return Sprite::create(image); }
inline Own<Scale9Sprite> createScale9SpriteWithFile(std::string_view image, Rect capInsets) {
    return Scale9Sprite::create(image, capInsets);
}
void updateSpriteWithFile(Sprite* sprite, std::string_view image);  ///< a stretched one keeps its size and insets

struct BtnFlash {
    Sprite *flash = nullptr, *stencil = nullptr;
};
/// A light that sweeps over the button every 6 s, inside the shape of `btnPic`.
BtnFlash addBtnFlash(Node* btn, std::string_view btnPic, std::string_view flashPic);
Own<DrawNode> drawNodeRoundRect(Rect rect, float borderWidth, float radius, Color color, Color fill = {0, 0, 0, 0});

// --- Labels in a room of limited width
/// As large as fits, at most `maxScale`; answers the scale, 0 without a label or a width.
float shrinkLabel(Node* label, float maxWidth, float maxScale);
/// Shrinks a text that is too wide and lets a shrunk one grow again. One that fits already at a larger scale keeps it.
void adjustLabelByWidth(Node* label, float maxWidth, float maxScaleX = 1, float maxScaleY = 0);  ///< 0: as across
/// A text wider than `maxWidth` ends in "..." behind what fits into `strMaxWidth`.
void setLabelWithMaxWidth(Label* label, std::string_view text, float maxWidth, float strMaxWidth);
/// The scale at which a number will fit that the caller fills in later. `maxScale` 0: the label's own.
void setSpeicalLabelScale(Label* label, double value, float maxWidth, float maxScale = 0);

}

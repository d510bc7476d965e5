#pragma once
// What the pieces of the main dialog share.

#include "engine/scene/Node.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

class Button;

/// Builds a layout of the challenge's package under `parent`, in the player's language.
void buildBCLayout(Node& parent, std::string_view name, bool isPortrait);

/// A cell, row or page that is drawn from such a layout.
class BCLayoutNode : public Node {
public:
    BCLayoutNode(std::string_view layout, bool isPortrait);

    template <class T = Node>
    T& at(std::string_view path) const {
        return nodeAt<T>(*this, path);
    }

protected:
    const bool isPortrait;
};

namespace bcView {

/// A tap with the challenge's own click.
void onTap(Button& button, std::function<void()> tap);
/// Switches a button without greying it.
void setTouchable(Node& button, bool touchable);
LanguageLabel& setText(Node& label, LanguageText text);
/// Puts a node `offset` from where its layout has it. A later call replaces the earlier one.
void shift(Node& node, Vec2 offset);
/// Moves a node of the landscape layout right, or one of the upright layout up, by half of `extra`.
void shiftByHalf(Node& node, bool isPortrait, float extra);
void opacityShowAction(Node& node);
void playShakeActions(Node& node);  ///< for ever
void stopShakeActions(Node& node);
/// The bubble at a locked button: it folds up by itself.
void configLockTip(Node& tip);
void toggleLockTip(Node& tip);

}

}

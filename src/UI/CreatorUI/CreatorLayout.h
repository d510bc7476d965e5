#pragma once
#include "engine/scene/Node.h"

namespace ravo {

class Fields;

/// Arranges the visible children of its node in one column or row. Screens set it up anew and call updateLayout after
/// they have changed the children; a column's height is then the children's extent plus the paddings.
class CreatorLayout : public Component {
public:
    enum Type { None = 0, Horizontal = 1, Vertical = 2 };
    enum Resize { Fixed = 0, Container = 1 };  ///< Container: the node's length follows its children
    enum Direction { BottomToTop = 0, TopToBottom = 1 };

    void configure(Fields& config);
    void setNode(Node& node) { _node = &node; }  ///< arranges this one in place of its own
    void setType(int type) { _type = type; }
    void setResize(int resize) { _resize = resize; }
    void setVerticalDirection(int direction) { _direction = direction; }
    void setSpacingY(float spacing) { _spacing = spacing; }
    void setPaddingTop(float padding) { _top = padding; }
    void setPaddingBottom(float padding) { _bottom = padding; }
    void updateLayout();

private:
    void arrangeRow(Node& parent) const;

    NodeHandle _node;
    int _type = Vertical, _resize = Fixed, _direction = TopToBottom;
    float _spacing = 0, _spacingX = 0, _top = 0, _bottom = 0;
};

}

#pragma once
// Everything that shows an image.

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace ravo {

class Sprite : public Node {
public:
    /// "#name" is a frame of a loaded sheet, anything else an image file; nullptr when there is none.
    static Own<Sprite> create(std::string_view image);
    explicit Sprite(SpriteFramePtr frame);  ///< nullptr draws nothing, at no size

    bool setImage(std::string_view image);  ///< keeps the old one and answers false when there is none
    void setFrame(SpriteFramePtr frame);    ///< takes the frame's size
    const SpriteFramePtr& frame() const { return _frame; }
    void setBlend(Blend blend) { _blend = blend; }
    void setEffect(Effect effect, float phase = 0) {
        _effect = effect;
        _phase = phase;
    }
    Effect effect() const { return _effect; }
    void setFlip(bool x, bool y) {
        _flipX = x;
        _flipY = y;
    }

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;
    /// The image stretched to this node's size, and of that the part `shown` (0..1 each way, from the lower left).
    /// Outside the insets the image keeps its width; empty insets stretch it as a whole.
    void drawStretched(Renderer& renderer, const Affine& world, Color tint, const Rect& insets,
                       const Rect& shown = {0, 0, 1, 1}) const;
    Affine flipped(const Affine& world) const;
    SpriteFramePtr _frame;
    Blend _blend = Blend::Normal;
    Effect _effect = Effect::None;
    float _phase = 0;
    bool _flipX = false, _flipY = false;
};

/// Stretched to its size; the border outside the cap insets keeps its width.
class Scale9Sprite : public Sprite {
public:
    /// Insets in image pixels from the upper left, as the editor writes them; an empty rectangle means the middle
    /// third.
    static Own<Scale9Sprite> create(std::string_view image, Rect capInsets = {});
    Scale9Sprite(SpriteFramePtr frame, Rect capInsets);
    Rect capInsets() const { return _insets; }
    void setFrameKeepingSize(SpriteFramePtr frame);  ///< insets stay too

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    Rect _insets;
};

/// One colour over its whole size; anchor (0, 0).
class ColorLayer : public Node {
public:
    ColorLayer(Color color, Size size);

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;
};

/// Convex shapes with soft edges.
class DrawNode : public Node {
public:
    DrawNode();
    void polygon(std::vector<Vec2> points, Color fill, float border = 0, Color borderColor = {});
    void clear() { _shapes.clear(); }
    void setBlend(Blend blend) { _blend = blend; }
    size_t pointCount() const;

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    struct Shape {
        std::vector<Vec2> points;
        Color fill, borderColor;
        float border;
    };
    std::vector<Shape> _shapes;
    Blend _blend = Blend::Normal;
};

/// An image filled from 0 to 100 percent: as a bar, or clockwise from the top.
class ProgressBar : public Sprite {
public:
    enum class Kind { Bar, Radial };
    static Own<ProgressBar> create(std::string_view image, Kind kind = Kind::Bar);
    explicit ProgressBar(SpriteFramePtr frame, Kind kind = Kind::Bar);
    void setKind(Kind kind) { _kind = kind; }
    void setCapInsets(Rect insets) { _insets = insets; }  ///< of a bar whose image is stretched
    float percentage() const { return _percent; }
    void setPercentage(float percent);  ///< held inside 0..100
    void progressTo(float seconds, float percent);
    /// A bar grows from the midpoint (0, 0.5: the left edge) along the axes whose rate is 1.
    void setMidpoint(Vec2 midpoint) { _midpoint = midpoint; }
    void setChangeRate(Vec2 rate) { _rate = rate; }

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    void drawRadial(Renderer& renderer, const Affine& world, Color tint) const;
    Kind _kind;
    Rect _insets;
    float _percent = 0;
    Vec2 _midpoint{0, 0.5f}, _rate{1, 0};
};

/// Shows its children only inside a shape: its own box, or where a stencil node is opaque.
class ClipNode : public Node {
public:
    /// In this node's space. nullptr: the node's own box.
    void setStencil(Own<Node> stencil, float alphaThreshold = 0.5f);
    Node* stencil() const { return _stencil.get(); }  ///< its actions run
    void setInverted(bool inverted) { _inverted = inverted; }
    void setClips(bool clips) { _clips = clips; }
    bool clipsPoint(Vec2 world) const override;

protected:
    void visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) override;

private:
    NodeHandle _stencil;
    float _threshold = 0.5f;
    bool _inverted = false, _clips = true;
};

/// A picture that nodes are drawn into over time; it is not cleared between them. A scratch card paints its coat here,
/// then rubs it out with nodes whose own blend is Erase or Replace.
class CanvasNode : public Node {
public:
    explicit CanvasNode(Size size);
    void clear();
    void paint(Node& node);  ///< at once, at its position in this node's space, also a hidden one
    void setBlend(Blend blend) { _blend = blend; }  ///< of the picture with what lies below it

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    TexturePtr _target;
    Blend _blend = Blend::Normal;
};

}

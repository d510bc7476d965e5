#pragma once
// A symbol of a slot, as it stands on a reel.

#include "engine/scene/Label.h"
#include "src/Hosts/Theme/ReelBoard.h"

namespace ravo {

/// The pictures of one slot's symbols, by their ids from 1.
class SymbolFaces {
public:
    struct Face {
        SpriteFramePtr still;
        SpriteFramePtr smeared;  ///< as the eye sees it on a fast reel
    };
    /// "<folder>/<id>.png" and "<folder>/<id>_blur.png" of a loaded sheet. What nobody drew yet is a panel with its id.
    SymbolFaces(const std::string& folder, int count, Size cell);
    const Face& at(int symbol) const;  ///< an id that the slot lacks shows the first symbol
    int count() const { return static_cast<int>(_faces.size()); }
    bool drawn(int symbol) const { return at(symbol).still != nullptr; }
    const Size cell;
    SpriteFramePtr caption;  ///< what a caption stands on, in the lower part of the symbol; may be nullptr

private:
    std::vector<Face> _faces;
};
using SymbolFacesPtr = std::shared_ptr<const SymbolFaces>;

class SlotCell : public ReelCell {
public:
    explicit SlotCell(SymbolFacesPtr faces);
    void show(int id);  ///< drops the caption
    void setFast(bool fast);
    /// A text on the symbol: the coins that it holds. Made with the first one.
    void setCaption(std::string_view text);
    std::string caption() const;
    Own<SlotCell> copy() const;  ///< the same symbol at rest, to be shown above the reels

private:
    void refresh();
    SymbolFacesPtr _faces;
    Handle<Sprite> _plate;  // of the caption, which is its child
    Handle<Label> _caption;
    bool _fast = false;
};

}

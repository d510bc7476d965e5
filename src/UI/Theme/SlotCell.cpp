/*
 * Shows one slot symbol as a still or smeared frame, with a text over it where needed. SymbolFaces
 * looks up the frames of a folder once, and cells share them through a pointer; show and setFast
 * pick from them through refresh.
 */
#include "src/UI/Theme/SlotCell.h"

#include "engine/App.h"
#include "src/UI/CreatorUI/StandIn.h"

namespace ravo {

SymbolFaces::SymbolFaces(const std::string& folder, int count, Size cell) : cell(cell) {
    // Symbols count from 1. At least one face is stored, so at() has an entry to fall back on.
    for (int symbol = 1; symbol <= std::max(count, 1); ++symbol) {
        const std::string image = folder + "/" + std::to_string(symbol);
        Face face{app().frames().find(image + ".png"), app().frames().find(image + "_blur.png")};
        if (!face.smeared) face.smeared = face.still;
        _faces.push_back(std::move(face));
    }
}

const SymbolFaces::Face& SymbolFaces::at(int symbol) const {
    // Symbol 3 is entry 2; 0 or a number past the end gives the first face.
    return _faces[symbol >= 1 && symbol <= count() ? symbol - 1 : 0];
}

SlotCell::SlotCell(SymbolFacesPtr faces) : _faces(std::move(faces)) {}

void SlotCell::show(int id) {
    symbol = id;
    refresh();
    if (!_faces->drawn(symbol))
        setCaption(std::to_string(symbol));
    else if (_caption)
        _caption->setVisible(false);
}

void SlotCell::setFast(bool fast) {
    _fast = fast;
    if (symbol) refresh();
}

void SlotCell::refresh() {
    const SymbolFaces::Face& face = _faces->at(symbol);
    setFrame(face.still ? (_fast ? face.smeared : face.still) : standInFrame());
}

void SlotCell::setCaption(std::string_view text) {
    if (!_caption) {
        _caption = addChild(Label::bitmap("commonfonts/prize_fnt01.fnt"));
        _caption->setFontSize(_faces->cell.height * 0.24f);
    }
    _caption->setPosition({size().width / 2, size().height / 2});
    _caption->setText(text);
    _caption->setVisible(true);
}

std::string SlotCell::caption() const { return _caption && _caption->visible() ? _caption->text() : ""; }

Own<SlotCell> SlotCell::copy() const {
    auto made = std::make_unique<SlotCell>(_faces);
    made->show(symbol);
    // After show(), which hides the caption of a drawn symbol or writes the number of one that is
    // not.
    if (const std::string text = caption(); !text.empty()) made->setCaption(text);
    return made;
}

}

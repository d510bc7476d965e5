#include "src/Hosts/Theme/View/SlotCell.h"

#include "engine/App.h"
#include "src/Common/Nodes.h"
#include "src/UI/CreatorUI/StandIn.h"

namespace ravo {

namespace {
constexpr float kCaptionSize = 0.22f, kCaptionWidth = 0.86f;  // of the cell's height, of its plate's width
}

SymbolFaces::SymbolFaces(const std::string& folder, int count, Size cell) : cell(cell) {
    // At least one face is made even for a count of 0, since at() falls back on the first.
    for (int symbol = 1; symbol <= std::max(count, 1); ++symbol) {
        const std::string image = folder + "/" + std::to_string(symbol);
        Face face{app().frames().find(image + ".png"), app().frames().find(image + "_blur.png")};
        if (!face.smeared) face.smeared = face.still;
        _faces.push_back(std::move(face));
    }
}

const SymbolFaces::Face& SymbolFaces::at(int symbol) const {
    return _faces[symbol >= 1 && symbol <= count() ? symbol - 1 : 0];
}

SlotCell::SlotCell(SymbolFacesPtr faces) : _faces(std::move(faces)) {}

void SlotCell::show(int id) {
    symbol = id;
    refresh();
    // The plate is only hidden, so that a later caption can use it again.
    if (!_faces->drawn(symbol))
        setCaption(std::to_string(symbol));
    else if (_plate)
        _plate->setVisible(false);
}

void SlotCell::setFast(bool fast) {
    _fast = fast;
    // Before the first symbol the speed is just remembered, and show() applies it.
    if (symbol) refresh();
}

void SlotCell::refresh() {
    const SymbolFaces::Face& face = _faces->at(symbol);
    setFrame(face.still ? (_fast ? face.smeared : face.still) : standInFrame());
}

void SlotCell::setCaption(std::string_view text) {
    const bool stands = _faces->caption != nullptr;
    if (!_plate) {
        _plate = addChild(std::make_unique<Sprite>(_faces->caption));
        _caption = _plate->addChild(Label::bitmap("commonfonts/prize_fnt01.fnt"));
        _caption->setFontSize(_faces->cell.height * kCaptionSize);
        _caption->setPosition({_plate->size().width / 2, _plate->size().height * 0.56f});
    }
    // Without a caption frame the text stands in the middle of the symbol and may take 0.86 of the
    // cell's width, 129 of 150.
    _plate->setPosition({size().width / 2, stands ? _plate->size().height * 0.6f : size().height / 2});
    _plate->setVisible(true);
    _caption->setText(text);
    shrinkLabel(_caption.get(), (stands ? _plate->size().width : _faces->cell.width) * kCaptionWidth, 1);
}

std::string SlotCell::caption() const { return _plate && _plate->visible() ? _caption->text() : ""; }

Own<SlotCell> SlotCell::copy() const {
    auto made = std::make_unique<SlotCell>(_faces);
    // show() comes first because it drops or replaces the caption. The copy's own _fast is false,
    // so it is sharp even when taken from a rolling cell.
    made->show(symbol);
    if (const std::string text = caption(); !text.empty()) made->setCaption(text);
    return made;
}

}

#pragma once
// Draws a page of the plain popup: a column of what the page has, around the origin of the layout's "body".

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

class ScrollView;

class PlainPageView {
public:
    /// Places on the page, from 0. The popup looks the calls up in its latest page.
    struct Taps {
        std::function<void(size_t)> button, line, choice;
    };
    PlainPageView(Node& body, float maxHeight, Taps taps);

    /// Returns false, and leaves the nodes alone, when the page looks as the last one did.
    bool draw(const PlainPage& page);
    float height() const { return _height; }

private:
    // Each returns the height that it takes; 0 when the page has none of it.
    float heightOfBoard() const;
    float drawText(std::string_view name, const std::string& words);
    float drawPrize(const Value& prize, bool isCompact);
    float drawButtons(const std::vector<PlainButton>& buttons);
    float drawList(const PlainPage& page, float room);
    void addLine(Node& list, const PlainLine& line, size_t index, Vec2 at);
    void addChoice(Node& list, const PlainChoice& choice, size_t index, Vec2 at);

    Node& _body;
    const float _maxHeight;
    Taps _taps;
    Handle<ScrollView> _scroll;
    std::optional<std::string> _shown;
    float _height = 0, _leastHeight = 0;
};

}

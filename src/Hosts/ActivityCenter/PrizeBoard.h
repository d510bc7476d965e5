#pragma once
// The view of a game of chance in a plain popup. It takes the place of the page's choices: it shows them all, and moves
// until it has shown the ones that are `won`.
//
//   addPlainPopup({.key = "zorlex_ferris_popup", .fill = ..., .board = [] { return std::make_unique<FerrisBoard>();
//   }});
//
// Only a result sets it in motion, so a late or lost answer leaves it at rest; and nothing waits for its end: the prize
// can be collected at any time.

#include "engine/base/Clock.h"
#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

class Sprite;

class PrizeBoard : public Node {
public:
    enum class Place { Page, Motif };  ///< above the page's buttons, or large in place of the poster's picture
    const Place place;
    /// Called each time the page is filled. Without choices it hides.
    void show(const std::vector<PlainChoice>& choices);
    bool isMoving() const { return _isMoving; }
    const Value& shownPrize() const;  ///< the first that was won, once the board has shown it
    void onRest(std::function<void()> call) { _onRest = std::move(call); }

protected:
    explicit PrizeBoard(Size size, Place place = Place::Page);
    /// Draws all choices at rest. The node is empty; `_lastWon` tells where the last game stood.
    virtual void arrange(const std::vector<PlainChoice>& choices) = 0;
    /// Moves to what was won: places among the choices, one of them as often as it was hit. Returns the seconds.
    virtual float reveal(const std::vector<size_t>& won) = 0;

    template <class T>
    static void shuffle(std::vector<T>& list) {
        for (int64_t i = std::ssize(list) - 1; i > 0; --i) std::swap(list[i], list[app().random().whole(0, i)]);
    }
    static Own<Sprite> picture(std::string_view name);               ///< of the sheet "chance"
    static Own<Node> makePrize(const Value& prize, float side);      ///< its icon above its amount, in a square
    static Own<Node> makeLowPrize(const Value& prize, float width);  ///< its icon beside its amount

    std::vector<size_t> _lastWon;

private:
    void play();
    std::vector<PlainChoice> _choices;
    std::string _look;
    std::vector<size_t> _won;
    bool _isMoving = false;
    std::function<void()> _onRest;
};

}

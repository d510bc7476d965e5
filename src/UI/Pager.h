#pragma once
// Turning pages by arrows, swipes and the mouse:
//
//   Pager::attach(at("root"), {.count = 3, .previous = &at("root.btn_left"), .next = &at("root.btn_right"),
//                              .show = [this](int page) { showPage(page); }});

#include "engine/scene/Node.h"

namespace ravo {

/// Calls `swiped` with the signed distance of a horizontal swipe of at least 50 units; to the right is positive. It
/// hears touches anywhere that nothing above the node swallows, and swallows none itself; with an `area` only those
/// that begin in its box.
void addSwipeEvent(Node& node, std::function<void(float distance)> swiped, NodeHandle area = {});
/// The same for the wheel or a touch pad, once a gesture. Turning the wheel down counts as a swipe to the left.
void registerMouseDirectionEvent(Node& checkNode, std::function<void(float moveDis)> doneFunc);

class Pager : public Component {
public:
    struct Config {
        int count = 1;
        int first = 0;                       ///< pages count from 0
        NodeHandle previous, next;           ///< arrows, each hidden at its end; they may be left out
        std::function<void(int page)> show;  ///< for the first page, and after each turn
        bool reversed = false;               ///< a swipe to the right, not to the left, turns to the next page
        NodeHandle swipeArea;                ///< left out: anywhere
    };
    /// The node hears the swipes: a dialog's "root".
    static Pager& attach(Node& node, Config config) { return node.addComponent<Pager>(std::move(config)); }
    explicit Pager(Config config) : _config(std::move(config)) {}

    int page() const { return _page; }
    void turnTo(int page);                                 ///< past either end nothing happens
    void setEnabled(bool enabled) { _enabled = enabled; }  ///< off: only turnTo turns it

    void attached() override;

private:
    void turnBy(int pages);
    void showPage();
    Config _config;
    int _page = 0;
    bool _enabled = true;
};

}

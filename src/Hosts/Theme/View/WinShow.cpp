/*
 * Lights the winning symbols above the reels and draws their lines. play() and playOnce() open a
 * fresh _show, which carries the timing; inside it _turn holds the copies, frames, shades and
 * lines of the wins that show now and is replaced at every change. The real symbols below the
 * copies are hidden meanwhile and remembered in _hidden, so putBack() has to run before that list
 * is filled anew or the show goes.
 */
#include "src/Hosts/Theme/View/WinShow.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ravo {

namespace {

constexpr float kAllFor = 1.8f, kEachFor = 1.3f;  // seconds
constexpr Color kShade{0, 0, 12, 140};
constexpr Color kLineColors[] = {{255, 214, 64}, {255, 92, 92},   {96, 226, 255},  {140, 255, 110}, {255, 130, 235},
                                 {255, 160, 60}, {150, 150, 255}, {255, 255, 255}, {70, 255, 190},  {225, 120, 255}};

Action beat(float size) {
    return action::sequence(action::scaleTo(0.3f, size).eased(ease::sineOut()),
                            action::scaleTo(0.35f, 1).eased(ease::sineIn()));
}

Own<Sprite> sprite(const std::string& image) { return std::make_unique<Sprite>(app().frames().find(image)); }

}

WinShow::WinShow(SpinLayer& reels, std::string art) : _reels(&reels), _art(std::move(art)) {}

void WinShow::putBack() {
    // The list is emptied as it is read, so a second call does nothing. Cells that are gone by now
    // are skipped.
    for (const auto& symbol : std::exchange(_hidden, {}))
        if (symbol) symbol->setVisible(true);
}

void WinShow::clear() {
    putBack();
    // _turn is a child of this node and goes with it, as do the actions that change the wins.
    if (_show) _show->removeFromParent();
    _wins.clear();
}

Node& WinShow::begin() {
    clear();
    _show = addChild(Node::create());
    return *_show;
}

void WinShow::play(std::vector<Win> wins) {
    Node& show = begin();
    if (wins.empty()) return clear();
    _wins = std::move(wins);
    // An index past the last win stands for all of them together. With three wins showNext() goes
    // 3 (all), 0, 1, 2 and 3 again. A single win has nothing to alternate with and simply stays.
    _next = _wins.size();
    const bool alternates = _wins.size() > 1;
    showNext();
    if (!alternates) return;
    // Everything shows for 1.8 seconds the first time; in later rounds it gets 1.3 like a single
    // win.
    show.run(action::sequence(
        action::wait(kAllFor),
        action::forever(action::sequence(action::call([this] { showNext(); }), action::wait(kEachFor)))));
}

void WinShow::playOnce(const std::vector<Cell>& cells, float seconds) {
    begin().run(action::sequence(action::wait(seconds), action::call([this] { clear(); })));
    showCells({cells.begin(), cells.end()});
}

/// All of them, then the first, the second ... and all of them again.
void WinShow::showNext() {
    std::vector<const Win*> now;
    if (_next == _wins.size())
        for (const Win& win : _wins) now.push_back(&win);
    else
        now.push_back(&_wins[_next]);
    _next = (_next + 1) % (_wins.size() + 1);
    show(now);
}

void WinShow::show(const std::vector<const Win*>& wins) {
    // A set, because a symbol may belong to several wins: it must be copied and hidden once, not
    // once per line.
    std::set<Cell> cells;
    for (const Win* win : wins) cells.insert(win->cells.begin(), win->cells.end());
    showCells(cells);
    // The lines come after the cells, since showCells() makes the _turn to which they are added.
    for (const Win* win : wins)
        if (!win->line.empty()) drawLine(*win);
}

/// These are lively, and the others lie in the shade.
void WinShow::showCells(const std::set<Cell>& cells) {
    // Symbols of the turn before become visible again first; light() then hides those of this
    // turn.
    putBack();
    if (_turn) _turn->removeFromParent();
    _turn = _show->addChild(Node::create());
    for (int col = 1; col <= _reels->columns(); ++col)
        for (int row = 1; row <= _reels->rows(col); ++row)
            cells.contains({col, row}) ? light({col, row}) : shade({col, row});
}

void WinShow::light(Cell cell) {
    // The place is in the coordinates of the reels and is used here unconverted, so this node has
    // to lie exactly over them.
    const Vec2 at = _reels->center(cell.col, cell.row);
    SlotCell* below = _reels->getRetCell(cell.col, cell.row);
    SlotCell* symbol = _turn->addChild(below->copy(), 1);
    below->setVisible(false);
    _hidden.emplace_back(below);
    symbol->setPosition(at);
    symbol->run(action::forever(dance ? dance(symbol->symbol) : beat(1.1f)));
    Sprite* frame = _turn->addChild(sprite(_art + "/win_frame.png"), 2);
    frame->setPosition(at);
    // One round takes 0.65 seconds, as long as a beat, so the frame pulses in step with a symbol
    // that swells.
    frame->run(action::forever(action::sequence(action::fadeTo(0.3f, 150), action::fadeTo(0.35f, 255))));
    libUI::addShaderLightToSprite(symbol);
}

void WinShow::shade(Cell cell) {
    const Size size = _reels->cellSize();
    ColorLayer* shade = _turn->addChild(std::make_unique<ColorLayer>(kShade, size));
    shade->setPosition(_reels->center(cell.col, cell.row) - size.center());
}

/// From the left edge through the middles of the cells to the right edge.
void WinShow::drawLine(const Win& win) {
    const auto frame = app().frames().find(_art + "/line.png");
    if (!frame) return;
    std::vector<Vec2> points;
    for (size_t col = 0; col < win.line.size(); ++col)
        points.push_back(_reels->center(static_cast<int>(col) + 1, win.line[col]));
    // Five columns give five points, and with both edges seven, hence six pieces. Each edge point
    // takes the height of its neighbour, so the line enters and leaves level.
    points.insert(points.begin(), {0, points.front().y});
    points.push_back({_reels->size().width, points.back().y});

    // The pieces are a little longer than their way, so that no gap opens at the bends.
    const float overlap = frame->size.height / 2;
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec2 from = points[i - 1], way{points[i].x - from.x, points[i].y - from.y};
        auto part = std::make_unique<Scale9Sprite>(frame, Rect{});
        part->setSize({std::hypot(way.x, way.y) + overlap, frame->size.height});
        part->setPosition({from.x + way.x / 2, from.y + way.y / 2});
        // The angle is in radians and counterclockwise, the rotation in degrees and clockwise: a
        // way of {100, 100} gives -45.
        part->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
        // Ten colours go round, so number 12 has that of number 2; a negative number takes the
        // first.
        part->setColor(kLineColors[static_cast<size_t>(std::max(win.number, 0)) % std::size(kLineColors)]);
        _turn->addChild(std::move(part));
    }
}

}

/*
 * Wears a painted coat away wherever a finger or a replayed log goes. The coat sprite never joins
 * the scene: reset() paints it onto a canvas, and each rub paints an erasing disc on that canvas
 * while a ScratchMap counts the pixels. Touches pass through rubTo(), which fills gaps and heeds
 * the status; a replay calls rub() directly. When the coat picture can't be loaded, layer and
 * canvas stay null, so the public methods that use them check first.
 */
#include "src/RavoPlugins/Eraser.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "src/Common/tool.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ravo {

namespace {

constexpr int kReplay = 1;         // the action's tag
constexpr float kMostSteps = 500;  // a card that pops up from nothing is crossed by every finger a thousand times

/// What rubs: a disc with a soft edge.
Own<DrawNode> disc(float radius) {
    constexpr int corners = 40;
    std::vector<Vec2> points;
    for (int i = 0; i < corners; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * i / corners;
        points.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    auto node = std::make_unique<DrawNode>();
    node->polygon(std::move(points), {255, 255, 255, 255});
    node->setBlend(Blend::Erase);
    return node;
}

// Rounds down but doesn't clip: with x = 10 and no width on a coat 300 wide, the window reaches to
// 310. ScratchMap cuts its own copy to 300, while getEraseWindowRect() still gives the uncut one.
Rect windowOf(const EraserWindow& wish, Size coat) {
    return {std::floor(wish.x.value_or(0)), std::floor(wish.y.value_or(0)), std::floor(wish.width.value_or(coat.width)),
            std::floor(wish.height.value_or(coat.height))};
}

}

Eraser::Eraser(EraserData data) : _radius(data.point_radius) {
    if (!data.bg_sp_path.empty())
        if (auto background = Sprite::create(data.bg_sp_path)) addChild(std::move(background));
    _coat = Sprite::create(data.front_sp_path);
    if (!_coat) {
        _error = "is not found " + data.front_sp_path;
        return;
    }
    const Size size = _coat->size();
    const Vec2 middle = size.center();
    _coat->setPosition(middle);
    // The picture is only looked for, not drawn; what rubs is the disc. Without the file _point
    // stays null, and rub() returns before it paints or counts.
    if (app().files().exists(data.point_sp_path)) _point = disc(_radius);

    _layer = addChild(Node::create(), 1);
    _layer->setSize(size);
    _layer->setPosition(Vec2{} - middle);
    _layer->setUpdate([this](double seconds) {
        if (_recordStatus == RecordEraserType::START) _sinceRub += static_cast<float>(seconds);
    });
    addTouchListener(*_layer, {.began =
                                   [this](const Touch&) {
                                       if (_status != EraserSatus::ERASERING) return false;
                                       tell(Event::start);
                                       return true;
                                   },
                               .moved = [this](const Touch& touch) { rubTo(touch); },
                               .ended = [this](const Touch&) { tell(Event::end); },
                               .cancelled = [this](const Touch&) { tell(Event::end); },
                               .swallow = !data.close_phagocytic_touch});
    _canvas = _layer->addChild(std::make_unique<CanvasNode>(size));
    _canvas->setPosition(middle);

    _window = windowOf(data.erase_window_rect, size);
    reset();
}

void Eraser::setStatus(EraserSatus status) {
    // A second pause in a row makes PAUSE the last status as well, and resume() then does nothing.
    _lastStatus = std::exchange(_status, status);
    if (status == EraserSatus::STOP) tell(Event::stop);
}

void Eraser::resume() {
    if (_status == EraserSatus::PAUSE && _lastStatus != EraserSatus::PAUSE) setStatus(_lastStatus);
}

void Eraser::reset() {
    if (!_canvas) return;
    // A running replay has to end first, or its remaining steps would rub the fresh coat.
    stopPlayRecord();
    _map = ScratchMap(_layer->size(), _window);
    _canvas->clear();
    _canvas->paint(*_coat);
    setStatus(EraserSatus::ERASERING);
}

// Changes only the canvas, so the progress stays as it was. reset() paints the whole coat again,
// and the mask is then gone until this is called anew.
void Eraser::updateBlendSprite(std::string_view sp_all_path) {
    auto mask = _canvas && !sp_all_path.empty() ? Sprite::create(sp_all_path) : nullptr;
    if (!mask) return;
    mask->setScale({_layer->size().width / mask->size().width, _layer->size().height / mask->size().height});
    mask->setPosition(_canvas->position());
    mask->setBlend(Blend::Multiply);
    _canvas->paint(*mask);
}

// Rubbing

/// The way since the last event, too: a quick finger leaves no gaps.
void Eraser::rubTo(const Touch& touch) {
    if (_status != EraserSatus::ERASERING) return;
    if (_recordStatus != RecordEraserType::START) stopPlayRecord();
    const Vec2 from = _layer->localPoint(touch.previous), way = _layer->localPoint(touch.at) - from;
    // Steps lie at most a quarter radius apart, unless the cap cuts in: with radius 30 a way of
    // 100 gives ceil(100 / 7.5) = 14 steps. A way of zero still gives one.
    const auto steps =
        static_cast<int>(std::clamp(std::ceil(way.length() / std::max(_radius / 4, 1.f)), 1.f, kMostSteps));
    for (int i = 1; i <= steps && _status == EraserSatus::ERASERING && _layer; ++i) {  // who hears of it may end it
        const Vec2 at = from + way * (static_cast<float>(i) / steps);
        // Recorded before rub() checks the bounds, so points beside the coat are logged too; a
        // replay skips them in the same way.
        if (_recordStatus == RecordEraserType::START) record(at);
        rub(at);
    }
}

void Eraser::rub(Vec2 at) {
    const Size size = _layer->size();
    if (!_point || at.x < 0 || at.x > size.width || at.y < 0 || at.y > size.height) return;
    _point->setPosition(at);
    _canvas->paint(*_point);
    const auto shape = _type == EraserType::CIRCLE ? ScratchMap::Shape::Disc : ScratchMap::Shape::Square;
    // The map is rubbed before tell() runs, so the progress it reports already includes this step.
    // The event comes even when nothing new was taken off.
    tell(Event::move, _map.rub(at, _radius, shape));
}

void Eraser::tell(Event event, int erased) const {
    if (const auto callback = _callback) callback(event, getProgress(), erased);  // a copy: it may register another
}

// The log

void Eraser::record(Vec2 at) {
    // The first entry waits 0, whatever time passed before it. Of the steps within one touch event
    // only the first carries the wait, since the clock is back at zero for the others.
    const float waited = std::exchange(_sinceRub, 0);
    insertEraserLog(at, _log.empty() ? 0 : waited);
}

void Eraser::resumeRecord() {
    _recordStatus = RecordEraserType::START;
    resume();
}

void Eraser::stopRecord() {
    _recordStatus = RecordEraserType::STOP;
    stop();
    Value rubs = Value::list();
    for (const Rub& each : _log)
        rubs.push(Value::map(
            {{"pixelPos", Value::map({{"x", each.pixelPos.x}, {"y", each.pixelPos.y}})}, {"time", each.time}}));
    Files& files = app().files();
    const std::string folder = files.writablePath() + "eraser";
    // The whole folder goes, and an earlier log with it; the log in memory stays.
    files.removeFolder(folder);
    const bool isWritten =
        files.makeFolder(folder) && files.write(folder + "/eraser_log.json", tool::table_to_json(rubs));
    log::info("{}/eraser_log.json {}", folder, isWritten ? "is written" : "could not be written");
}

void Eraser::playRecordMraser(const std::vector<Rub>& record_log, Function<void()> callback) {
    if (!_layer) return;
    std::vector<Action> steps;
    for (const Rub& each : record_log) {
        if (each.time > 0) steps.push_back(action::wait(each.time));
        // The position is copied into the step, so record_log need not outlive this call.
        steps.push_back(action::call([this, at = each.pixelPos] { rub(at); }));
    }
    // As the last step of the sequence it is lost when stopPlayRecord() ends the replay early.
    if (callback) steps.push_back(action::call(std::move(callback)));
    _layer->run(action::sequence(std::move(steps)), kReplay);
}

void Eraser::stopPlayRecord() {
    if (_layer) _layer->stopAction(kReplay);
}

}

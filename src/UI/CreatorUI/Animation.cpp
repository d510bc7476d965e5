/*
 * Plays keyframe clips on the nodes below its own and calls handlers for the events in them.
 * prepare picks and loads a clip and resolves its target nodes; update then advances the time,
 * shows the values and fires the events that were passed. Handlers may start or stop clips or
 * destroy the node, so the state is settled before they are called and checked afterwards.
 */
#include "src/UI/CreatorUI/Animation.h"

#include "src/Common/DataFile.h"

#include <algorithm>

namespace ravo {

void Animation::configure(Fields& config) {
    for (const Value& clip : config.list("clipList").items()) _clipList.push_back(clip.asText());
    _defaultClip = config.text("defaultClip");
    _playOnLoad = config.flag("playOnLoad");
    if (!_defaultClip.empty() && std::ranges::find(_clipList, _defaultClip) == _clipList.end())
        config.place().fault("defaultClip \"{}\" is not in clipList", _defaultClip);
}

void Animation::start() {
    if (_playOnLoad) play();
}

bool Animation::prepare(std::string_view name) {
    stop();
    if (name.empty()) name = _defaultClip;
    // A path without a slash is compared whole: rfind gives npos, and adding 1 wraps it to 0.
    const auto named = [&](std::string_view path) { return path == name || path.substr(path.rfind('/') + 1) == name; };
    const auto path = std::ranges::find_if(_clipList, named);
    if (path == _clipList.end()) return false;
    _clip = Clip::load(*path);
    _targets.clear();
    // A target that is not found still takes its place, because show pairs targets and curves by
    // index.
    for (const auto& curve : _clip->curves) _targets.emplace_back(node().find(curve.path));
    _time = 0;
    // Below zero, so that an event at time 0 still counts as not yet fired.
    _fired = -1;
    return true;
}

bool Animation::play(std::string_view clip) {
    if (!prepare(clip)) return false;
    show(0);
    if (_clip->duration <= 0 && _clip->events.empty()) stop();  // an empty clip ends at once
    return true;
}

void Animation::stop() {
    ++_run;
    _clip = nullptr;
}

void Animation::showFrame(int frame) {
    if (!prepare({})) return;
    show(std::min(_clip->duration, static_cast<double>(frame) / _clip->sample));
    stop();
}

void Animation::onEvent(std::string_view func, Handler handler) {
    _handlers.insert_or_assign(std::string(func), std::move(handler));
}

void Animation::onEvent(std::string_view func, std::function<void()> handler) {
    onEvent(func, [handler = std::move(handler)](const Value&) { handler(); });
}

void Animation::update(double seconds) {
    if (!_clip) return;
    // This copy keeps the clip alive when stop() or a handler lets go of _clip.
    const auto clip = _clip;
    _time += seconds * clip->speed;
    // One long step may cross several passes: with a duration of 1 and a time of 2.5, a looping
    // clip fires two full passes and goes on at 0.5.
    while (_time >= clip->duration) {
        const double fired = std::exchange(_fired, -1);
        if (!clip->loops) {
            show(clip->duration);
            stop();  // before its last events: their handlers may start the next clip
            fire(*clip, fired, clip->duration);
            return;
        }
        if (!fire(*clip, fired, clip->duration)) return;
        _time -= clip->duration;
    }
    show(_time);
    // _fired moves on before the handlers run, so a clip that a handler starts keeps its own fresh
    // value.
    fire(*clip, std::exchange(_fired, _time), _time);
}

void Animation::show(double at) {
    for (size_t i = 0; i < _targets.size(); ++i)
        if (Node* target = _targets[i].get())
            applyClipValue(*target, _clip->curves[i].property, _clip->curves[i].at(at));
}

/// False when a handler started or stopped a clip, or ended the node.
bool Animation::fire(const Clip& clip, double after, double upTo) {
    const NodeHandle alive(&node());
    const unsigned run = _run;
    for (const auto& event : clip.events) {
        // The range excludes its start and includes its end, so adjoining steps do not fire an
        // event twice.
        if (event.at <= after || event.at > upTo) continue;
        const auto found = _handlers.find(event.func);
        if (found == _handlers.end()) continue;
        const Handler handler = found->second;  // it may be replaced while it runs
        handler(event.params);
        // The node is checked first, since this component's own _run may be gone with it.
        if (!alive || run != _run) return false;
    }
    return true;
}

}

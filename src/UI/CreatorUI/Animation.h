#pragma once
#include "src/UI/CreatorUI/Clip.h"

#include <functional>
#include <map>

namespace ravo {

class Fields;

/// Plays clips on its node. The screen that owns the node starts them and hears of their events:
///
///   auto* pop = getController<Animation>(cell);
///   pop->onEvent("onEnd", [this] { collected(); });
///   pop->play("daily_item");
class Animation : public Component {
public:
    void configure(Fields& config);  ///< clipList, defaultClip, playOnLoad
    void start();                    ///< the layout is built: plays what is to play on load

    /// By path or by the last step of it; without one the default clip. From the beginning, in place of a running one.
    /// False when the node has no such clip.
    bool play(std::string_view clip = {});
    void stop();  ///< the values stay as they are
    bool playing() const { return _clip != nullptr; }
    /// Shows one moment of the default clip and stays there.
    void showFrame(int frame);

    /// One handler a name ("onEnd", "on_anim_end"); a later one takes its place.
    using Handler = std::function<void(const Value& params)>;
    void onEvent(std::string_view func, Handler handler);
    void onEvent(std::string_view func, std::function<void()> handler);

    const std::vector<std::string>& clipList() const { return _clipList; }
    void update(double seconds) override;

private:
    bool prepare(std::string_view clip);
    void show(double at);
    bool fire(const Clip& clip, double after, double upTo);

    std::vector<std::string> _clipList;
    std::string _defaultClip;
    bool _playOnLoad = false;
    std::map<std::string, Handler, std::less<>> _handlers;

    std::shared_ptr<const Clip> _clip;  // the running one
    std::vector<NodeHandle> _targets;   // one a curve; none where its path leads nowhere
    double _time = 0, _fired = -1;      // of this pass; events up to _fired have been called
    unsigned _run = 0;                  // counts starts and stops, so that a handler may do both
};

}

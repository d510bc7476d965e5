#pragma once
// A scratch card: a coat over a picture, rubbed away with the finger. It tells how much of it is gone; when that is
// enough is for its owner to say:
//
//   auto card = std::make_unique<Eraser>(EraserData{.bg_sp_path = prize, .front_sp_path = coat, .point_sp_path =
//   clear}); card->registerEraseCallback([this](Eraser::Event event, float progress, int) {
//       if (event == Eraser::Event::end && progress > 0.6f) showPrize();
//   });
//
// Its pictures are centred on its position.

#include "engine/base/Function.h"
#include "engine/scene/Input.h"
#include "engine/scene/Sprite.h"
#include "src/RavoPlugins/ScratchMap.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

struct EraserWindow {
    std::optional<float> x, y, width, height;  ///< from the coat's lower left; left out: as far as the coat goes
};

struct EraserData {
    std::string bg_sp_path;     ///< under the coat; may be left out
    std::string front_sp_path;  ///< the coat; its size is the card's
    std::string point_sp_path;  ///< a clear picture; without it nothing is rubbed off
    float point_radius = 30;
    EraserWindow erase_window_rect;       ///< what is measured
    bool close_phagocytic_touch = false;  ///< the nodes below hear the card's touches too
};

class Eraser : public Node {
public:
    enum class EraserType { RECTANGULAR = 1, CIRCLE = 2 };
    enum class EraserSatus { DEFAULT, INIT, ERASERING, PAUSE, STOP };
    enum class RecordEraserType { DEFAULT, START, PAUSE, STOP };
    enum class Event { start, move, end, stop };
    /// `progress` is the fraction that is gone, `erased` what this step took off.
    using Callback = std::function<void(Event event, float progress, int erased)>;

    explicit Eraser(EraserData data);
    const std::string& getErr() const { return _error; }  ///< why there is no card; empty when there is one
    void destory() { removeFromParent(); }

    // These are the card's own: its actions, as a node, go on.
    EraserSatus getStatus() const { return _status; }
    void pause() { setStatus(EraserSatus::PAUSE); }
    void resume();                                 ///< from one pause to what was before it
    void stop() { setStatus(EraserSatus::STOP); }  ///< until it is reset
    void reset();                                  ///< a fresh coat

    void registerEraseCallback(Callback callback) { _callback = std::move(callback); }
    void unregisterEraseCallback() { _callback = nullptr; }
    /// What counts as gone around the finger: the disc that is drawn, or the square around it.
    void setEarserType(EraserType type) { _type = type; }
    float getProgress() const { return _map.fractionGone(); }
    Rect getEraseWindowRect() const { return _window; }
    void updateBlendSprite(std::string_view sp_all_path);  ///< the coat stays only where this picture is opaque

    // A log of where the finger went, to be played again on any card.
    struct Rub {
        Vec2 pixelPos;   ///< from the coat's lower left
        float time = 0;  ///< seconds to wait before it
    };
    void startRecord() { _recordStatus = RecordEraserType::START; }
    void resumeRecord();
    void stopRecord();  ///< stops the card too, and writes "eraser/eraser_log.json" into the writable folder
    RecordEraserType getRecordStatus() const { return _recordStatus; }
    void insertEraserLog(Vec2 pixelPos, float time) { _log.push_back({pixelPos, time}); }
    const std::vector<Rub>& getRecordEraserLog() const { return _log; }
    void clearRecordMarser() { _log.clear(); }
    /// Rubs also on a card that is paused or stopped. A finger on the card ends it, then `callback` never comes.
    void playRecordMraser(const std::vector<Rub>& record_log, Function<void()> callback = {});
    void stopPlayRecord();

private:
    void setStatus(EraserSatus status);
    void rubTo(const Touch& touch);
    void rub(Vec2 at);
    void record(Vec2 at);
    void tell(Event event, int erased = 0) const;

    const float _radius;
    std::string _error;
    EraserSatus _status = EraserSatus::INIT, _lastStatus = EraserSatus::DEFAULT;
    EraserType _type = EraserType::RECTANGULAR;
    Callback _callback;

    Handle<Node> _layer;  // of the coat's size, its origin at the coat's lower left
    Handle<CanvasNode> _canvas;
    Own<Sprite> _coat;
    Own<DrawNode> _point;
    Rect _window;
    ScratchMap _map;

    RecordEraserType _recordStatus = RecordEraserType::DEFAULT;
    std::vector<Rub> _log;
    float _sinceRub = 0;
};

}

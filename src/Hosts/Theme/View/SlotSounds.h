#pragma once
// The sounds of one slot: sounds/<name>.mp3 of its package, or else the game's own of that name (docs/slots.md).

#include <string>
#include <string_view>

namespace ravo {

class SlotSounds {
public:
    void setFolder(std::string folder) { _folder = std::move(folder); }
    void play(std::string_view name) const;
    void loop(std::string_view name);  ///< the music that goes on below everything; at full volume
    void loopAgain() { loop(std::string(_loop)); }
    void setVolume(double volume);  ///< of the music
    double volume() const { return _volume; }
    void restoreVolume();  ///< after a dialog with music of its own; unless that still plays

private:
    std::string find(std::string_view name) const;
    std::string _folder, _loop;
    double _volume = 1;
};

}

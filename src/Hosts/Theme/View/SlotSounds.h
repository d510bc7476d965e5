#pragma once
// The sounds of one slot: sounds/<name>.mp3 of its package, or else the game's own of that name (docs/slots.md).

#include "engine/scene/Node.h"
#include "src/Hosts/Theme/ThemeSounds.h"

#include <string>
#include <string_view>

namespace ravo {

class SlotSounds : public ThemeSounds {
public:
    explicit SlotSounds(Node& slot) : _slot(slot) {}
    void setFolder(std::string folder) { _folder = std::move(folder); }
    void play(std::string_view name) const;
    void loop(std::string_view name);  ///< the music that goes on below everything; at full volume
    void loopAgain() { loop(std::string(_loop)); }
    void setVolume(double volume);  ///< of the music
    double volume() const { return _volume; }
    void restoreVolume();  ///< after a dialog with music of its own; unless that still plays

    void dealMusic_PlayNormalLoopMusic() override { loop("base"); }
    void dealMusic_SetLoopMusic(double volume) override;
    void dealMusic_FadeLoopMusic(double seconds, double from, double to) override;
    void setDelayToFadeOutLoopMusic() override;
    void dealMusic_ExitBonusGame() override { loop(std::string(_reels)); }
    void dealMusic_TouchBtnSpinMusic() override { play("spin"); }
    void dealMusic_PlayFSEnterMusic() override { play("free_enter"); }
    void dealMusic_PlayFSMoreMusic() override { play("free_more"); }
    void dealMusic_PlayFSCollectMusic() override { play("free_collect"); }

private:
    std::string find(std::string_view name) const;

    Node& _slot;  // fades run on it: they stand still and end with it
    std::string _folder, _loop;
    std::string _reels = "base";  ///< the music of the reels themselves: "free" in free games
    double _volume = 1;
};

}

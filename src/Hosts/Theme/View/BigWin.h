#pragma once
#include "src/Hosts/Theme/View/CoinRain.h"
#include "src/UI/Dialog.h"

#include <functional>

namespace ravo {

/// Covers the slot while a big win counts: its name steps up with the number, and it rains coins.
class BigWin : public Node {
public:
    static constexpr double kFrom = 10;   ///< times the bet
    static constexpr double kRest = 1.8;  ///< seconds that the full number stands

    /// `onTap`: the player wants to go on. nullptr where no scene is there to cover.
    static Handle<BigWin> open(double coins, double totalBet, std::function<void()> onTap);

    BigWin(double coins, double totalBet, std::function<void()> onTap);
    void count(double coins);
    bool waitsForOffer() const { return static_cast<bool>(_offer); }  ///< a video is offered, and not answered yet
    void declineOffer();                                              ///< as its button does
    void close();  ///< it is over: everybody hears of it, and it fades

private:
    void place();
    void showTier(int tier);
    void startMusic();
    void offerVideo(const std::function<void()>& onAnswer);
    double _coins, _bet;
    int _tier = -1;
    Handle<ColorLayer> _shade;
    NodeHandle _show;
    Handle<Dialog> _offer;
    bool _hadOffer = false;
    Handle<CoinRain> _rain;
    std::string _track;
    std::function<void()> _putBackMusic;
};

}

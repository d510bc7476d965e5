#pragma once
// The pachinko's loading screen: fetches the game, asks it to start, and hands over to its dialogs.

#include "src/Systems/DailyBonus/Slot/DailyLoadingScreen.h"

#include <memory>

namespace ravo {

class VeDiveReLoadingDialog : public DailyLoadingScreen {
public:
    explicit VeDiveReLoadingDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;

private:
    struct Lobby;  // what was seen and heard before
    bool hasDownloadedGame() const override;
    void update() override;
    void onClosing() override;
    void requestStart();
    void download();
    void onDownloadEnd(bool succeeded);
    void startMusic();
    void finish();

    Value _data;
    std::shared_ptr<Lobby> _lobby;  // until the game takes it over
};

}

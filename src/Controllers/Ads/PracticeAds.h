#pragma once
// The ad service of a game that is played against the local server. It shows no advertisement: a panel says so, and
// counts down.

#include "engine/platform/Services.h"
#include "src/UI/CreatorUI/CreatorNode.h"
#include "src/UI/PopupData.h"

namespace ravo {

class PracticeAds : public Ads {
public:
    explicit PracticeAds(bool stocked) : _stocked(stocked) {}
    void setStocked(bool stocked) { _stocked = stocked; }  ///< without stock no ad is ever ready

    void load(Kind kind) override { _loaded.insert(kind); }
    bool ready(Kind kind) const override { return _stocked && _loaded.contains(kind); }
    void show(Kind kind, const std::string& placement, Function<void(Outcome, const Shown&)> closed) override;
    void showConsentForm(Function<void()> closed) override;

private:
    bool _stocked;
    std::set<Kind> _loaded;
    int _shows = 0;
};

/// The popup "practice_ad": {kind}, one of "video", "interstitial" and "consent".
class PracticeAdPanel : public CreatorNode {
public:
    struct Calls {
        std::function<void()> watched;
    };
    explicit PracticeAdPanel(const PopupData& data);
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    void countDown(int seconds);
    std::string _kind;
    Calls _calls;
};

}

#pragma once
// The ad service of a game that is played against the local server. It shows no advertisement: a panel says so, and
// counts down.

#include "engine/platform/Services.h"
#include "src/UI/CreatorNode.h"
#include "src/UI/PopupData.h"

namespace ravo {

class PracticeAds : public Ads {
public:
    /// A game that starts without stock, as a journey does, is not asked for consent either.
    explicit PracticeAds(bool stocked) : _stocked(stocked), _asksConsent(stocked) {}
    void setStocked(bool stocked) { _stocked = stocked; }  ///< without stock no ad is ever ready

    void load(Kind kind) override { _loaded.insert(kind); }
    bool ready(Kind kind) const override { return _stocked && _loaded.contains(kind); }
    void show(Kind kind, const std::string& placement, Function<void(Outcome, const Shown&)> closed) override;
    bool needsConsentOptions() const override { return _asksConsent; }
    void showConsentForm(Function<void()> closed) override;

private:
    bool _stocked;
    const bool _asksConsent;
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

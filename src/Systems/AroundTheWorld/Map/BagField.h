#pragma once
// The foot of the main dialog: the bags by kind, the wild bag, "open all" and the spins towards the next bag.

#include "engine/scene/Node.h"

namespace ravo {

class AtwBagField : public Component {
public:
    struct Host {
        std::function<bool()> isOpen;       ///< the dialog's opening has finished
        std::function<void()> explainWild;  ///< a tap on the wild bag while there is none
    };
    explicit AtwBagField(Host host) : _host(std::move(host)) {}
    void attached() override;

    void updateBagFiledNode();
    void updateWildBagNode();
    void openWildBag();

    // For the tutorial, which lifts them.
    Node& bags() const { return *_bags; }
    Node& openAllButton() const { return *_openAll; }
    Node& slot(int kind) const;

private:
    void configWildBag();
    void openOneKind(int kind);
    void openAll();
    bool offerRoundPrizes();
    void showMask();
    void hideMask();

    Host _host;
    NodeHandle _bags, _openAll, _mask, _noBags, _wild;
    bool _wildEnded = false;  // its countdown ran out
};

}

#pragma once
// The pachinko side game, as far as its loading screen talks to it.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <functional>

namespace ravo {

struct MusicParams;

class Pachinko : public Absent<Pachinko> {
public:
    virtual bool isOpen() const { return false; }
    virtual bool hasDownloadedVeDiveRe() const { return true; }  ///< there is nothing to fetch
    virtual void downloadVeDiveReResource(std::function<void(int percent)> /*onProgress*/,
                                          std::function<void(bool succeeded)> onDone) {
        onDone(true);
    }
    virtual bool getVeDiveReSpecialLoading() const { return false; }

    virtual void setVeDiveReData(const Value& /*reward*/) {}  ///< a play that was won
    virtual bool isShowPlayDialog(std::string_view /*kind*/) const { return false; }
    virtual bool isShowPremuim() const { return false; }
    virtual Value getVeDiveReReusltData(std::string_view /*kind*/) const { return {}; }
    virtual void reqeustStartBeQingGe(int /*type*/) {}

    virtual void setLastMusic(const MusicParams* /*track*/) {}  ///< nullptr: none played
    virtual void requestVeDiveRePosData() {}
    /// `closed` comes when the game is left.
    virtual void showVeDiveReMainDialogs(const Value& /*data*/, Once<> closed) { closed(); }
};

}

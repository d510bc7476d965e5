#pragma once
// A slot's package: fetched when the player first comes in, read before he sees the board.

#include "engine/base/Handle.h"
#include "src/Hosts/Theme/ThemePackage.h"
#include "src/Hosts/Theme/View/MachineData.h"

namespace ravo {

class SlotPackage : public Tracked, public ThemePackage {
public:
    void open(int resourceId) { _resourceId = resourceId; }
    void close();  ///< its pictures may go
    const MachineData& machine() const { return _machine; }

    void downloadThemeRes(Once<Resources> done) override;
    void preLoadResAsync(Once<bool> done) override;
    void tryLoadPlistImages() override;
    double getDownloadResourcesRatio() const override;
    std::string getPic(std::string_view path) const override;

private:
    void fetchMissingRes(Once<Resources> done);
    std::vector<std::string> sheets() const;  // without extension

    int _resourceId = 0;
    MachineData _machine;
    double _fetched = 0;         // 0 to 1
    int _read = 0, _toRead = 1;  // images
};

}

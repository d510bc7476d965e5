#pragma once
// A slot's package, as the way into the slot sees it.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

class ThemePackage {
public:
    virtual ~ThemePackage() = default;

    enum class Resources { Present, Fetched, Failed };
    virtual void downloadThemeRes(Once<Resources> done) = 0;
    virtual void preLoadResAsync(Once<bool> done) = 0;            ///< reads the pictures; false: they are spoilt
    virtual void tryLoadPlistImages() {}                          ///< reads them again
    virtual double getDownloadResourcesRatio() const = 0;         ///< 0 to 1
    virtual std::string getPic(std::string_view path) const = 0;  ///< a file of it
    virtual void addLoadResCnt() {}
    virtual Value getPreLoadFilesTimeList() const { return {}; }
    virtual int getPreLoadFileCount() const { return 0; }
};

}

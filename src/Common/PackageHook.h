#pragma once
// What the toolkit asks of resource packages. DownloadController answers; without it all is there that came with the
// install.

#include "engine/base/Value.h"
#include "src/Common/DownloadTypes.h"
#include "src/Common/Hook.h"

#include <string>
#include <string_view>

namespace ravo {

class PackageHook : public Hook<PackageHook> {
public:
    virtual bool needDownload(const Package& /*package*/) { return false; }
    virtual bool isResExist(const Package& /*package*/) { return false; }  ///< it is offered at all
    /// Its folder, "lobby/"; empty when it is not offered.
    virtual std::string getResRootPath(const Package& /*package*/) { return {}; }
    /// Before any package of that language is asked for.
    virtual void setDownloadLanguageConfig(std::string_view /*language*/) {}
    /// For a report that a file is missing: which package it belongs to, and in what state that is.
    virtual Value getResInfoByResPath(std::string_view /*path*/) { return Value::map(); }
};

inline PackageHook& packageHook() { return PackageHook::current(); }

}

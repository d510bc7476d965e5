#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// What a package holds, by kind: "<package>/All_Res_Config". Every path starts with the package's folder. A listed
/// file may be absent, and a file of the package may be missing in the list.
struct Manifest {
    struct Files {
        std::string png, main, atlas;  ///< main: the ".fnt", ".plist" or ".json"; atlas: of a skeleton
    };
    std::vector<Files> fnt, spriteframe, spine;
    std::vector<std::string> texture, code, csb, sound;

    /// Empty when the package has none; faults stand in the log.
    static Manifest load(std::string_view package);
};

}

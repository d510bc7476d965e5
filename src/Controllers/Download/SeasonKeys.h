#pragma once
// A seasonal game's packages carry the season in their key: "bingo_s270". The seasonal challenge knows which season it
// is, and puts its own answers in the place of these when it loads.

#include "src/Common/Hook.h"

#include <string>
#include <string_view>

namespace ravo {

class SeasonKeys : public Hook<SeasonKeys> {
public:
    virtual bool isSeasonal(std::string_view /*key*/) const { return false; }
    virtual std::string inSeason(std::string_view key) const { return std::string(key); }  ///< "bingo": "bingo_s270"
    virtual bool isGameFolder(std::string_view /*folder*/) const { return false; }         ///< of any season
    virtual std::string suffixOf(std::string_view /*game*/) const { return {}; }           ///< "_s270", or empty
};

inline const SeasonKeys& seasonKeys() { return SeasonKeys::current(); }

}

#pragma once
// Where the season's layouts, art and sounds lie. What a season's package lacks is taken from the common folder,
// "around_the_world", so that one view class and one layout serve every season.
//
// The resource table is the merged config/{common,map,bags,wild_bag}.json of both folders: tag -> entry, by shop, or by
// shop and goods. An entry is {type, name}: "sprite" (a frame; `pack` names its sheet), "texture" (in nopack/), "spine"
// (`ani`, `loop`, `scale`, `actionList`), "font" or "csb".

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

class Skeleton;

std::string atwSeasonFolder(int season);  ///< also its package's key

class SeasonResources : public Single<SeasonResources> {
public:
    std::string folder() const;

    // Paths, by short name.
    std::string getUIPath(std::string_view layout) const;
    std::string getRoundUIPath(std::string_view layout) const;  ///< in the plus round "<layout>_plus", if there is one
    std::string getImagePath(std::string_view name, bool is_texture = false) const;
    std::string getSpinePath(std::string_view name) const;
    std::string getSpinePathPlus(std::string_view name) const;
    std::string getFntPath(std::string_view name) const;
    std::string getParticlePath(std::string_view name) const;
    std::string getPackPath(std::string_view sheet) const;
    std::string getResPath(const Value& entry) const;
    static std::string getBagIcon(int kind);  ///< an image file; 6 is the wild bag

    void playMusic(std::string_view name, bool loop = false) const;

    // The table. 0 leaves the shop or the goods out; what is missing is none.
    Value getSeasonRes(std::string_view tag, int level = 0, int index = 0);
    Value getRoundRes(std::string_view tag, int level = 0, int index = 0);  ///< in the plus round "<tag>_plus" first
    int getCommodityStars(int level, int index);
    float getCommodityIconDetialScale(int level, int index);

    /// Shows the entry on a sprite or label, or as a skeleton below the node, which it returns. None changes nothing.
    Skeleton* updateRes(Node* node, const Value& entry) const;
    static void setSpineRes(Skeleton* skeleton, const Value& entry);  ///< plays its `actionList`

    void deleteUnuseResource() const;  ///< the downloaded packages of earlier seasons

private:
    std::string find(const std::string& path, std::string_view probe = {}) const;
    const Value& table();

    Value _table;
    std::pair<int, bool> _tableOf{0, false};  // the season, and whether its package was there
};

inline SeasonResources& atwRes() { return SeasonResources::getInstance(); }

}

#pragma once
// An activity's card in the lobby, drawn around its origin from the activity's entry. Where the entry's art is not on
// the device, a poster stands in for it, and numbers, tags and bar go to the poster's zones. docs/activities.md.

#include "engine/scene/Node.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Activity/LobbyCardSettings.h"

#include <map>

namespace ravo {

class Sprite;

class Skeleton;
class Sprite;
struct ActivityConfigEntry;

class LobbyCard : public Node {
public:
    static constexpr Size kSize = LobbyRow::kCardSize;
    /// Where a poster has room for what an entry adds.
    static constexpr Vec2 kNumberZone{0, -108};
    static constexpr Size kNumberZoneSize{204, 84};

    enum class Form {
        Display,  ///< with the entry's card fields
        AdSlot    ///< with its `spines` and `customized_func`, which count from the lower left
    };
    /// An id that the registry lacks gets a plain poster. `image`: the server's picture for an ad slot.
    explicit LobbyCard(int activity_type, Form form = Form::Display, std::string image = {});
    static LobbyCard* of(Node& part);  ///< the card that a node is on, or null

    int activityId() const { return _id; }
    void rebuild();
    void refresh(const LobbyCardRefresh& parts);
    void touch();  ///< what a tap does

    // For an entry's spineSpecialFunc, new_node and customized_func.
    bool isPoster() const { return _isPoster; }
    std::string path(std::string_view written) const;  ///< with its placeholders filled in
    /// Holds the skeletons. What is added to it, or runs on it, goes when they are built anew.
    Node& art() const { return *_layers[Art]; }
    Skeleton* spine(size_t index = 0) const;  ///< of spineConfigFunc, from 0; null when there are fewer
    /// A slot of that skeleton. A stand-in's slots stand side by side, each about 100 wide, at the foot of the motif.
    Node& slot(std::string_view name, size_t spineIndex = 0);
    bool hasSlot(std::string_view name, size_t spineIndex = 0) const;  ///< in a skeleton that is no stand-in
    // These draw as the card's own lists do, with the same stand-ins. `parent` is a node at the card's centre.
    Skeleton* addSkeleton(Node& parent, const LobbyCardSpine& skeleton);
    Sprite* addSprite(Node& parent, const LobbyCardSprite& sprite);  ///< null without its file
    Label& addLabel(Node& parent, const LobbyCardLabel& label);
    void addProgress(Node& layer, const std::optional<LobbyCardProgress>& progress);
    void arrangeZones();  ///< for what a timer has added

private:
    enum Layer { Ground, Art, Content, Sprites, Progress, Labels, ButtonLayer, LayerCount };

    void listen();
    Node& renew(Layer layer);
    void drawGround();
    void drawAdSlot();
    void drawSkeletons();
    void drawContent();
    void drawSprites();
    void drawProgress();
    void drawLabels();
    void drawButton();
    void arrangeSlots(float y);
    Own<Sprite> loadSprite(const LobbyCardSprite& sprite) const;

    const int _id;
    const Form _form;
    const std::string _image;
    const ActivityConfigEntry& _entry;

    NodeHandle _layers[LayerCount];
    std::vector<Handle<Skeleton>> _spines;
    std::map<std::string, NodeHandle, std::less<>> _standInSlots;
    std::vector<std::string> _labelSlots;  // the skeletons' slots that hold a label
    NodeHandle _motif, _paintedButton, _sparkle;
    std::vector<NodeHandle> _numbers, _tags, _pictures;  // what stands in the poster's zones
    bool _isPoster = true;
};

/// Fills in {season}, {language}, {current_language}, {tid} and {package}. Empty when {tid} is asked for and the
/// activity has none.
std::string fillActivityPath(const ActivityConfigEntry& entry, std::string_view written);

}

/*
 * Draws one lobby card and keeps it current as events arrive. A card with its own picture shows
 * the activity's skeletons, sprites, bar, labels and button on it; without one it becomes a
 * poster, and missing art is replaced by pieces from the kit. Each draw method replaces its own
 * layer, so refresh can redraw parts alone. The ground comes first, since _isPoster steers the bar
 * and the labels, and arrangeZones comes last, since it shares out the room among what the others
 * have added. An ad slot draws just the ground and its ad.
 */
#include "src/Hosts/ActivityCenter/LobbyCard.h"

#include "engine/render/Texture.h"
#include "engine/scene/Action.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ADAnim.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/KitText.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cstdlib>

namespace ravo {

namespace {

// Measured from the middle of the card, where renew puts the layers.
constexpr Vec2 kCardTitleZone{0, 172}, kCardTagZone{0, 108}, kCardPictureZone{74, -26}, kCardSlotZone{0, -28};
constexpr Size kCardTitleSize{206, 88};
constexpr float kCardMotifSide = 200, kCardTagStep = 34, kCardPictureSide = 60, kCardSlotWidth = 100;
constexpr float kCardButtonTextWidth = 160;
constexpr const char* kCardButtonImages[] = {"kit/textures/common/button_blue.png",  // of the types 2 and 3
                                             "kit/textures/common/button_pink.png"};
constexpr const char* kDefaultButtonText = "COMMON_BUTTON.check_it_out";

// An unknown id gets a shared empty entry, so the card can use its entry without a null check; it
// then has no name and no functions of its own.
const ActivityConfigEntry& entryOfCard(int id) {
    static const ActivityConfigEntry kUnknown{};
    const ActivityConfigEntry* entry = ActivityRegistry::getInstance().findById(id);
    return entry ? *entry : kUnknown;
}

bool hasCardFile(const std::string& path) { return !path.empty() && app().files().exists(path); }

Node& addCardPiece(Node& parent, std::string_view layout) {
    Node& piece = *parent.addChild(Node::create());
    CreatorUITools::getInstance().createUi(layout, piece);
    return piece;
}

/// The copy in the package of the player's language, "activities/x_german/...", where there is one.
std::string translatedSkeleton(const std::string& path) {
    // Finds the second slash, the end of the package's name. With the suffix "_german",
    // "activities/x/spines_l/lobby/spine" becomes "activities/x_german/spines_l/lobby/spine". A
    // path with fewer than two slashes stays as it is.
    const size_t packageEnd = path.find('/', path.find('/') + 1);
    if (packageEnd == path.npos) return path;
    const std::string suffix = LanguageController::getInstance().getActivityLanguageResSuffix();
    const std::string translated = std::string(path).insert(packageEnd, suffix);
    return hasCardFile(translated + ".json") ? translated : path;
}

// Shrinks a label into its box and never goes above the given scale: 400 by 50 in a box of 200 by
// 100 gets 0.5 at a scale of 1. The lower bound of 1 keeps an empty text from dividing by zero.
void fitCardLabel(Label& label, Size box, float scale) {
    const Size size = label.size();
    label.setScale(std::min({scale, box.width / std::max(size.width, 1.f), box.height / std::max(size.height, 1.f)}));
}

/// Drops those that are gone. Returns how many are left.
float countLive(std::vector<NodeHandle>& nodes) {
    std::erase_if(nodes, [](const NodeHandle& node) { return !node; });
    return static_cast<float>(nodes.size());
}

}

LobbyCard::LobbyCard(int activity_type, Form form, std::string image)
    : _id(activity_type), _form(form), _image(std::move(image)), _entry(entryOfCard(activity_type)) {
    // A card of an unknown id 7 is called "card_7".
    setName("card_" + (_entry.name.empty() ? std::to_string(_id) : _entry.name));
    CreatorUITools::getInstance().createUi("lobby/ui/activity_card", *this);
    // Carries all the layers and clips them to the card. renew finds it by its name, so it has to
    // be there before anything is drawn; at -1 it lies behind the pieces of the layout.
    auto face = std::make_unique<ClipNode>();
    face->setSize(kSize);
    face->setAnchor({0.5f, 0.5f});
    face->setName("face");
    addChild(std::move(face), -1);
    addTouchEventZoom(item("btn"), [this] { touch(); }, 1.03f, {this});
    LanguageController::getInstance().updateLanguageByFunc(*this, [this](std::string_view) { rebuild(); });
    listen();
}

// Starts with the part itself, so a card finds itself; null when no card is above it.
LobbyCard* LobbyCard::of(Node& part) {
    for (Node* node = &part; node; node = node->parent())
        if (auto* card = dynamic_cast<LobbyCard*>(node)) return card;
    return nullptr;
}

// The entry's own function replaces the common action altogether.
void LobbyCard::touch() {
    if (_entry.touchFunc) return _entry.touchFunc();
    activityLobby().showDisplayAction(_id, _entry.name);
}

std::string LobbyCard::path(std::string_view written) const { return fillActivityPath(_entry, written); }

// ---- Building and refreshing ----

void LobbyCard::rebuild() {
    drawGround();
    if (_form == Form::AdSlot) {
        guard("lobby card", [this] { drawAdSlot(); });
        return;
    }
    // The order matters: labels look for slots in the skeletons, and a sprite may be the button
    // that drawButton then leaves out. With the bar before the labels, a rebuild gives it the top
    // row of the number zone.
    for (const auto draw : {&LobbyCard::drawSkeletons, &LobbyCard::drawContent, &LobbyCard::drawSprites,
                            &LobbyCard::drawProgress, &LobbyCard::drawLabels, &LobbyCard::drawButton})
        guard("lobby card", [&] { (this->*draw)(); });
    arrangeZones();
}

void LobbyCard::listen() {
    // Grouped by event, so that two rows for the same event share one listener.
    std::map<std::string, std::vector<LobbyCardRefresh>> byEvent;
    for (const LobbyCardRefresh& parts : _entry.eventList) byEvent[parts.name].push_back(parts);
    const std::string arrival(EVENTNAMES::ACTIVITY_C::DOWNLOAD_SUCCESS);
    // Adds the arrival of a package even when the entry has no row for it, and leaves existing
    // rows alone.
    byEvent.try_emplace(arrival);

    for (const auto& [event, list] : byEvent) {
        // The list is copied into the listener, as the map ends with this method.
        const auto hear = [this, list = list, isArrival = event == arrival](const Value& data) {
            // Another activity's package does not rebuild this card, but rows that name the event
            // still run.
            if (isArrival && data["activityType"].asInt() == _id) rebuild();
            for (const LobbyCardRefresh& parts : list) refresh(parts);
        };
        EventCenter::getInstance().registerObjectEvent(event, hear, this);
    }
}

void LobbyCard::refresh(const LobbyCardRefresh& parts) {
    // A new language or display changes everything, so the whole card is drawn again. Below that,
    // an ad slot has no parts to redraw.
    if (parts.refreshLobbyDisplay || parts.refreshLanguage) {
        rebuild();
    } else if (_form == Form::Display) {
        if (parts.refreshSpine) drawSkeletons();
        if (parts.refreshSprite) drawSprites();
        if (parts.refreshProgress) drawProgress();
        // Labels may sit in the skeletons' slots, and a sprite may be the button.
        if (parts.refreshLabel || parts.refreshLanguageLabel || parts.refreshSpine) drawLabels();
        if (parts.refreshButtonSprite || parts.refreshSprite) drawButton();
        // New numbers, tags and pictures start without their place in the zones.
        arrangeZones();
    }
    // Runs last, so that the entry's function finds the new nodes.
    if (parts.refreshFunc && _entry.refreshFunc) _entry.refreshFunc();
}

// Throws the layer away with all it holds and puts an empty one in its place. Handles in _numbers,
// _tags and _pictures to nodes in it go empty, and arrangeZones drops them. The layer's value is
// also its z, so the order of the enum is the order of drawing.
Node& LobbyCard::renew(Layer layer) {
    libUI::removeNode(_layers[layer].get());
    _layers[layer] = libUI::createNode(*childByName("face"), {.position = kSize.center(), .z = layer});
    return *_layers[layer];
}

// ---- The parts ----

void LobbyCard::drawGround() {
    Node& ground = renew(Ground);
    std::string image = _image;
    if (_form == Form::Display) image = path(_entry.bgFunc ? _entry.bgFunc() : "{package}/lobby_display.png");
    // The poster steps in both when the file is missing and when no sprite can be made of it.
    _isPoster = !hasCardFile(image) || !libUI::createSprite(ground, image);
    if (!_isPoster) return;

    const bool isSkin = checkIsAcFestival(_entry.download_type);
    // A festival skin gets no slot id for its motif; other activities pass on theirs, if they have
    // one.
    const std::optional<int> slotId = isSkin ? std::nullopt : activityCenter().getActivityThemeID(_entry.name);
    ground.setName("poster");
    ground.addChild(poster::makeBackdrop(_entry.look, kSize, {0, 20}));
    // Kept, because arrangeZones scales and moves it to suit what else is on the card.
    _motif = ground.addChild(poster::makeMotif(_entry.look, kCardMotifSide, slotId));
    ground.addChild(poster::makeTitle(_entry.title(), kCardTitleSize))->setPosition(kCardTitleZone);
}

void LobbyCard::drawAdSlot() {
    renew(Art);
    // Undoes the layer's shift to the middle, so that ads can be placed from the card's lower left
    // corner.
    Node& corner = *libUI::createNode(renew(Content), {.position = kSize.center() * -1});
    addADAnimH(corner, _id);
    activityLobby().addSpineToHAdv(_entry.name, corner);
    arrangeZones();
}

void LobbyCard::drawSkeletons() {
    Node& layer = renew(Art);
    // The old skeletons and places went with the layer. Without the clearing, indexes would not
    // start at 0 and arrangeSlots would count places that are gone.
    _spines.clear();
    _standInSlots.clear();
    std::vector<LobbyCardSpine> skeletons;
    // A list from the entry wins even when it is empty; the default skeleton is for entries that
    // neither give a list nor refuse it.
    if (_entry.spineConfigFunc)
        skeletons = _entry.spineConfigFunc();
    else if (!_entry.noDefaultSpine)
        skeletons = {{.path = _entry.spineNewPath ? "{package}/spines_l/lobby/spine" : "{package}/spines_v/bg/spine"}};
    // A null is stored too, so that a skeleton's index stays that of its row, on which the labels'
    // spineIndex relies.
    for (const LobbyCardSpine& skeleton : skeletons) _spines.emplace_back(addSkeleton(layer, skeleton));

    if (!_entry.lobbyNode.empty())
        if (Own<Node> view = activityViews::createActivityView(_entry.name, _entry.lobbyNode))
            layer.addChild(std::move(view));
    if (_entry.spineSpecialFunc) _entry.spineSpecialFunc(*this);
}

void LobbyCard::drawContent() {
    Node& layer = renew(Content);
    if (_entry.new_node) _entry.new_node(layer);
}

void LobbyCard::drawSprites() {
    Node& layer = renew(Sprites);
    if (!_entry.showSpriteFunc) return;
    for (const LobbyCardSprite& sprite : _entry.showSpriteFunc()) addSprite(layer, sprite);
}

void LobbyCard::drawLabels() {
    Node& layer = renew(Labels);
    // Labels in slots hang on the skeletons and not on this layer, so renew does not remove them.
    // Just the slots' names are remembered, so all skeletons are searched for them.
    for (const Handle<Skeleton>& skeleton : _spines)
        for (const std::string& name : _labelSlots)
            if (skeleton && skeleton->hasSlot(name)) libUI::removeNode(skeleton->slotNode(name)->childByName("number"));
    _labelSlots.clear();
    if (!_entry.showLabel) return;
    for (const LobbyCardLabel& label : _entry.showLabel()) addLabel(layer, label);
}

void LobbyCard::drawProgress() {
    Node& layer = renew(Progress);
    if (_entry.showProgress) addProgress(layer, _entry.showProgress());
}

void LobbyCard::addProgress(Node& layer, const std::optional<LobbyCardProgress>& progress) {
    // No progress means no bar, whereas a percentage of 0 shows an empty one.
    if (!progress) return;
    const float percent = progress->percent > 0 ? static_cast<float>(progress->percent) : 0;  // 0 / 0 is empty too

    const std::string filling = path(progress->progress_front);
    // The activity's own bar is made for its own picture, so a poster takes the kit's bar even
    // when the filling is there.
    Own<ProgressBar> own = !_isPoster && hasCardFile(filling) ? ProgressBar::create(filling) : nullptr;
    if (!own) {
        Node& bar = addCardPiece(layer, "lobby/ui/card_bar");
        nodeAt<ProgressBar>(bar, "progress.bar").setPercentage(percent);
        // The kit's bar has room for one text, so further ones are left out.
        if (!progress->progress_add_font.empty())
            nodeAt<Label>(bar, "progress.label").setText(progress->progress_add_font.front().text);
        _numbers.emplace_back(&bar);
        for (const LobbyCardSprite& image : progress->progress_add_img)
            addSprite(layer, {.standInPicture = image.standInPicture, .standInText = image.standInText});
        return;
    }
    Node& bar = *libUI::createNode(layer, {.position = progress->pos.value_or(kNumberZone), .scale = progress->scale});
    addSprite(bar, {.path = progress->progress_bg});
    own->setPercentage(percent);
    own->setPosition(progress->diff);
    bar.addChild(std::move(own));
    // Taken by value, because a missing position is filled in with the bar's. The images go onto
    // the layer and not into the bar, so the bar's scale does not touch them.
    for (LobbyCardSprite image : progress->progress_add_img) {
        image.pos = image.pos.value_or(bar.position());
        addSprite(layer, image);
    }
    for (LobbyCardLabel label : progress->progress_add_font) {
        label.font.pos = label.font.pos.value_or(bar.position());
        addLabel(layer, label);
    }
}

void LobbyCard::drawButton() {
    Node& layer = renew(ButtonLayer);
    // A sprite that is the button itself leaves no need for the kit's one.
    if (_paintedButton || (_entry.buttonShowFunc && !_entry.buttonShowFunc())) return;
    const LobbyCardButton config = _entry.buttonSpriteConfig.value_or(LobbyCardButton{});
    // The function comes before the fixed type, and 1 is the default. Type 1 keeps the layout's
    // images, 2 is blue, and anything higher is pink.
    const int type = _entry.buttonTypeFunc ? _entry.buttonTypeFunc() : config.type.value_or(1);

    Node& piece = addCardPiece(layer, "lobby/ui/card_button");
    Button& button = nodeAt<Button>(piece, "button");
    if (type > 1) button.setImages(app().frames().find(kCardButtonImages[type == 2 ? 0 : 1]), {}, {});
    button.setEnabled(!_entry.buttonEnableFunc || _entry.buttonEnableFunc());

    // Without words the default key is used. With use_language_label the words are a key
    // themselves; otherwise an entry "x" is looked up as "ACTIVITY_BUTTON.x", and its words are
    // shown as they are when there is no such translation.
    const std::string words = _entry.getStrFunc ? _entry.getStrFunc() : config.str;
    LanguageText text{words.empty() ? kDefaultButtonText : words};
    if (!words.empty() && !config.use_language_label) {
        const std::string translated = "ACTIVITY_BUTTON." + _entry.name;
        const bool isTranslated = LanguageController::getInstance().hasTranslation(translated);
        text = isTranslated ? LanguageText{translated} : LanguageText{.string_base = words};
    }
    // A width of 120 is kept, while 200 and 0 both give 160.
    ctorUIComponent<LanguageLabel>(&nodeAt(piece, "label"))
        .setOriginMaxWidth(config.width > 0 ? std::min(config.width, kCardButtonTextWidth) : kCardButtonTextWidth)
        .setStringConfig(std::move(text));
}

// ---- Pieces, and what stands in for them ----

Skeleton* LobbyCard::spine(size_t index) const { return index < _spines.size() ? _spines[index].get() : nullptr; }

// A skeleton that stands in for a missing one does not count, whatever slots it has.
bool LobbyCard::hasSlot(std::string_view name, size_t spineIndex) const {
    const Skeleton* skeleton = spine(spineIndex);
    return skeleton && !skeleton->mark("isStandIn") && skeleton->hasSlot(name);
}

Node& LobbyCard::slot(std::string_view name, size_t spineIndex) {
    if (hasSlot(name, spineIndex)) return *spine(spineIndex)->slotNode(name);
    NodeHandle& place = _standInSlots[std::string(name)];
    if (!place) place = libUI::createNode(art(), {.z = 100});
    return *place;
}

Skeleton* LobbyCard::addSkeleton(Node& parent, const LobbyCardSpine& skeleton) {
    std::string file = path(skeleton.path);
    if (!skeleton.no_language) file = translatedSkeleton(file);
    Own<Skeleton> made = hasCardFile(file + ".json") ? Skeleton::create(file) : nullptr;
    if (made) {
        made->setPosition(skeleton.pos);
        made->setScale(skeleton.scale);
        made->play(skeleton.animationName, true);
    } else {
        // One sparkle is enough for a card.
        made = Skeleton::create(_sparkle ? "kit/spines/blank/spine" : "commonpics/spines/sparkle/spine");
        if (!made) return nullptr;
        made->setMark("isStandIn", true);
        made->setScale(0.6f);
        made->play("animation", true);
        if (!_sparkle) _sparkle = made.get();
    }
    // A node_zorder of 2 and a zOrder of 3 give 23, so node_zorder decides first as long as zOrder
    // stays below 10.
    return parent.addChild(std::move(made), skeleton.node_zorder.value_or(0) * 10 + skeleton.zOrder.value_or(0));
}

Own<Sprite> LobbyCard::loadSprite(const LobbyCardSprite& sprite) const {
    const std::string image = path(sprite.path);
    // A leading '#' names a frame of a sheet, which has to be loaded before the sprite is made;
    // other paths are files of their own.
    if (!image.starts_with('#')) return hasCardFile(image) ? Sprite::create(image) : nullptr;
    const std::string sheet = path(sprite.packPath);
    if (!hasCardFile(sheet)) return nullptr;
    app().frames().loadSheet(sheet);
    return Sprite::create(image);
}

Sprite* LobbyCard::addSprite(Node& parent, const LobbyCardSprite& sprite) {
    if (Own<Sprite> own = loadSprite(sprite)) {
        own->setPosition(sprite.pos.value_or(Vec2{}));
        own->setScale(sprite.scale);
        own->setRotation(sprite.rotation);
        // Set just for a button that could be loaded. When its image is missing, drawButton adds
        // the kit's button, which is also why no tag with its text is made below.
        if (sprite.isButton) _paintedButton = own.get();
        return parent.addChild(std::move(own), sprite.zOrder.value_or(0));
    }
    if (!sprite.standInPicture.empty()) {
        app().frames().loadSheet("kit/textures/icons.plist");
        // "coin" becomes the frame "#kit/textures/icons/coin.png"; a name with a slash is used as
        // written.
        const bool isIcon = sprite.standInPicture.find('/') == std::string::npos;
        Sprite* picture = libUI::createSprite(
            parent, isIcon ? "#kit/textures/icons/" + sprite.standInPicture + ".png" : sprite.standInPicture);
        libUI::shrinkImage(picture, {kCardPictureSide, kCardPictureSide});
        _pictures.emplace_back(picture);
    }
    if (!sprite.standInText.empty() && !sprite.isButton) {
        // The text may be a key or plain words; words without a translation are shown as they are.
        const bool isKey = LanguageController::getInstance().hasLanguageString(sprite.standInText);
        Node& tag = addCardPiece(parent, "lobby/ui/card_tag");
        ctorUIComponent<LanguageLabel>(&nodeAt(tag, "label"))
            .setOriginMaxWidth(kCardButtonTextWidth - 16)
            .setStringConfig(isKey ? LanguageText{sprite.standInText}
                                   : LanguageText{.string_base = sprite.standInText});
        _tags.emplace_back(&tag);
    }
    return nullptr;
}

Label& LobbyCard::addLabel(Node& parent, const LobbyCardLabel& label) {
    const LobbyCardFont& font = label.font;
    // A label goes to one of three places: its slot, when a real skeleton has it; the number zone,
    // on a poster or without a position; else its own position. An index outside the list gives no
    // skeleton and so no slot.
    Skeleton* skeleton = label.slot ? spine(static_cast<size_t>(label.slot->spineIndex)) : nullptr;
    const bool isInSlot = skeleton && hasSlot(label.slot->name, static_cast<size_t>(label.slot->spineIndex));
    const bool isInZone = !isInSlot && (_isPoster || !font.pos);
    // Remembered so that the next drawLabels can take the label out of the skeleton.
    if (isInSlot) _labelSlots.push_back(label.slot->name);

    // Three nested nodes, since each is scaled for a different reason: arrangeZones scales the
    // holder, the breathing its child, and fitCardLabel the text. On one node they would overwrite
    // each other.
    Node& holder = *libUI::createNode(isInSlot ? *skeleton->slotNode(label.slot->name) : parent);
    holder.setName("number");
    Node& breather = *libUI::createNode(holder);
    const std::string fontFile = path(font.path);
    const bool hasFont = hasCardFile(fontFile);
    Label& text = *breather.addChild(hasFont ? Label::bitmap(fontFile) : makeStyledLabel("title", 60));
    text.setName("label");
    const bool speaks = isInZone && _isPoster && !label.posterText.empty();
    text.setText(speaks ? LanguageText{label.posterText, {label.text}}.text() : label.text);
    // Comes before the fitting, as it may change the text.
    if (label.handleLabel) label.handleLabel(text);

    Size box = kNumberZoneSize;
    float scale = 1;
    if (!isInZone) {
        holder.setPosition(font.pos.value_or(Vec2{}));
        holder.setRotation(font.rotation);
        box = {font.width > 0 ? font.width : box.width, kSize.height};
        // "250" takes scale100 where there is one; "100" keeps the normal scale, and so does a
        // text that does not begin with a number.
        if (hasFont) scale = std::atof(text.text().c_str()) > 100 ? font.scale100.value_or(font.scale) : font.scale;
    } else if (label.handleLabel || !text.text().empty()) {
        _numbers.emplace_back(&holder);
    }
    fitCardLabel(text, box, scale);
    // The handler may go on changing the text, so it is fitted again at each update.
    if (label.handleLabel) holder.setUpdate([&text, box, scale](double) { fitCardLabel(text, box, scale); });
    if (const auto breath = label.showNormalBreath) {
        // A full zone has no more room than this.
        const float amplitude = isInZone ? std::min(breath->scale, 0.08f) : breath->scale;
        breather.run(action::sequence(action::wait(breath->delay),
                                      action::call([&breather, amplitude] { breathingShake(&breather, amplitude); })));
    }
    return text;
}

/// Side by side; more than four in two rows.
void LobbyCard::arrangeSlots(float y) {
    const size_t rows = _standInSlots.size() > 4 ? 2 : 1;
    // Rounds up: five places make two rows of three columns, the second with two places. The bound
    // of 1 avoids a division by zero when there are none.
    const size_t columns = std::max<size_t>((_standInSlots.size() + rows - 1) / rows, 1);
    const float side = std::min(kCardSlotWidth * 0.8f, kNumberZoneSize.width / static_cast<float>(columns));
    // Centres the block: three columns and two rows with a side of 60 start at x -60 and 30 above
    // y, and the second row lies 30 below y.
    const Vec2 first{-side * static_cast<float>(columns - 1) / 2, y + side * static_cast<float>(rows - 1) / 2};
    size_t index = 0;
    for (const auto& [name, place] : _standInSlots) {
        if (!place) continue;
        place->setPosition(first +
                           Vec2{static_cast<float>(index % columns), -static_cast<float>(index / columns)} * side);
        place->setScale(side / kCardSlotWidth);
        ++index;
    }
}

/// Numbers and bar share their zone from the top; the motif makes room for them.
void LobbyCard::arrangeZones() {
    // Takes a point of the card and turns it into the coordinates of the node's parent, as these
    // nodes hang on different layers.
    const auto put = [this](Node& node, Vec2 at) { node.setPosition(node.parent()->localPoint(worldPoint(at))); };
    const float numbers = countLive(_numbers);
    // Two or more numbers get 20 more. The zone's lower edge stays where it is, so the room is
    // gained at the top.
    const float height = numbers > 1 ? kNumberZoneSize.height + 20 : kNumberZoneSize.height;
    float y = kNumberZone.y - kNumberZoneSize.height / 2 + height;
    for (const NodeHandle& number : _numbers) {
        // No division by zero, as the loop does not run without numbers. A row of 48 scales its
        // number to 0.75; from 64 up it keeps its full size.
        const float row = height / numbers;
        put(*number, {0, y - row / 2});
        number->setScale(std::min(1.f, row / 64));
        y -= row;
    }

    // Drops the tags that are gone, so that the rest close up without gaps. Tags run downwards in
    // steps of 34, pictures upwards in steps of 60.
    countLive(_tags);
    for (size_t i = 0; i < _tags.size(); ++i)
        put(*_tags[i], kCardTagZone - Vec2{0, kCardTagStep * static_cast<float>(i)});
    countLive(_pictures);
    for (size_t i = 0; i < _pictures.size(); ++i)
        put(*_pictures[i], kCardPictureZone + Vec2{0, kCardPictureSide * static_cast<float>(i)});

    // The places take the number zone when no number needs it, and move lower otherwise.
    arrangeSlots(numbers > 0 ? kCardSlotZone.y : kNumberZone.y);

    if (!_motif) return;
    // A number whose parent is hidden does not push the motif aside.
    const auto isShown = [](const NodeHandle& number) { return number->parent()->visible(); };
    const bool isCrowded = std::ranges::any_of(_numbers, isShown) || !_standInSlots.empty();
    // With numbers or places on the card the motif shrinks to 0.82 and moves up to 38. Alone it
    // grows to 1.05, at -36 on an ad slot and -10 on a display card.
    _motif->setScale(isCrowded ? 0.82f : 1.05f);
    _motif->setPosition({0, isCrowded ? 38.f : _form == Form::AdSlot ? -36.f : -10.f});
}

}

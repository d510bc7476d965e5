/*
 * Runs skeleton animations on the stage for exact lengths of time and watches when they end, call
 * back and disappear. Handles show whether a node still lives, and the captured log shows what was
 * reported for missing ones. The later tests cover loading images ahead, and making views from a
 * registry by folder and name.
 */
#include "src/Common/Spine.h"

#include "src/Common/Views.h"
#include "src/Controllers/Download/DownloadController.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {
namespace {

constexpr const char* kChip = "commonpics/spines/loading/spine";
// Seconds that one pass of the animation takes. The tests stop shortly before and after it, so a
// new length of the asset must be entered here.
constexpr double kPass = 1.6;

class SpineTest : public GameFixture {};

TEST_F(SpineTest, GoesAfterItsFirstPassUnlessItIsKept) {
    int ended = 0;
    const auto count = [&](Skeleton*) { ++ended; };
    const Handle once = addSpineAnimation(&stage(), kChip, {.completeCallback = count});
    const Handle loop = addSpineAnimation(&stage(), kChip, {.isLoop = true});
    const Handle kept = addSpineAnimation(&stage(), kChip, {.isRetain = true, .completeCallback = count});
    const Handle simple = addAnimationSimple(&stage(), kChip, {.isLoop = true, .completeCallback = count});
    app.play(kPass - 0.1);
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(once && loop);
    app.play(0.2);
    // At 1.7 seconds once, kept and simple have each reported one pass; loop was given no
    // callback. It has gone all the same, because isLoop without isRetain does not keep a
    // skeleton.
    EXPECT_EQ(ended, 3);
    EXPECT_FALSE(once || loop);
    app.play(kPass);
    // The second pass ends at 3.2 seconds. Only simple loops and reports again, while kept stays
    // without another call.
    EXPECT_EQ(ended, 4);
    EXPECT_TRUE(kept && simple);
}

TEST_F(SpineTest, ADelayedCallbackComesAlsoWhenTheSkeletonIsGone) {
    int gone = 0, kept = 0;
    // Without isRetain the skeleton is removed before the delay is over, so the callback gets
    // null. The retained one below still gets its node.
    addSpineAnimation(&stage(), kChip,
                      {.completeCallback = [&](Skeleton* node) { gone += !node; }, .callbackDelay = 1});
    addSpineAnimation(
        &stage(), kChip,
        {.isRetain = true, .completeCallback = [&](Skeleton* node) { kept += !!node; }, .callbackDelay = 1});
    // The delay starts when the pass ends, so both calls are due at 1.6 + 1 = 2.6 seconds: none at
    // 2.5, both at 2.7.
    app.play(kPass + 0.9);
    EXPECT_EQ(gone + kept, 0);
    app.play(0.2);
    EXPECT_EQ(gone, 1);
    EXPECT_EQ(kept, 1);
}

TEST_F(SpineTest, AMissingOneGivesNone) {
    downloads();  // knows which package should hold it
    EXPECT_EQ(addSpineAnimation(&stage(), "nowhere/spine"), nullptr);
    EXPECT_TRUE(log.has(R"("down_key":"nowhere","down_type":"system","msg":"spine")", log::Level::Debug));
    EXPECT_EQ(addSpineAnimation(nullptr, kChip), nullptr);
    spChangeAnimation(nullptr, "animation");
    // An unknown animation name still gives a skeleton and is just logged, unlike an unknown
    // skeleton or a null parent, which give null.
    EXPECT_NE(addSpineAnimation(&stage(), kChip, {.animateName = "dance"}), nullptr);
    EXPECT_TRUE(log.has("no animation dance"));
}

TEST_F(SpineTest, LoadsImagesAheadOfNeed) {
    const std::vector<FrameImages> coins{{"coin_%02d.png", 2}, {"chip_%d.png", 1}};
    const std::vector<std::string> sheets{"system"};
    const std::string folder = "commonpops/textures/";
    preLoadResAsync(coins, sheets, folder);
    const auto frame = [&] { return app.frames().find(folder + "system/system_popup_bg01.png"); };
    // Loading goes on in the background and needs frames to finish. The limit of one minute of
    // real time makes a failed load end the test instead of hanging it.
    for (const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
         !frame() && std::chrono::steady_clock::now() < end;)
        app.frame();
    EXPECT_TRUE(frame());
    unloadRes(coins, sheets, folder);
    EXPECT_FALSE(frame());
}

TEST_F(SpineTest, ViewsAreMadeByName) {
    struct Titled : Node {
        explicit Titled(const Value& data) { setName(data["name"].text()); }
    };
    constexpr ViewClass list[] = {{"badge", "Plain", view<Node>}, {"badge", "Titled", view<Titled>}};
    Views::getInstance().add(list);
    EXPECT_TRUE(isCodeFileExist("badge", "Plain"));
    EXPECT_FALSE(isCodeFileExist("store", "Plain"));
    EXPECT_EQ(Views::getInstance().make("badge", "Titled", Value::map({{"name", "gold"}}))->name(), "gold");
    EXPECT_EQ(Views::getInstance().make("badge", "Silver"), nullptr);
    // The name must match whole: without its ending _1 the same layout is not found.
    EXPECT_TRUE(isCreatorFileExist("commonpops/ui/common_pop_small_1"));
    EXPECT_FALSE(isCreatorFileExist("commonpops/ui/common_pop_small"));
}

}
}

/*
 * Runs made-up frames on a clock that the test moves by hand and compares the profile that
 * InstrumentationHandler hands to its callback. Nothing is saved until instrumentation is on, and
 * each save covers the frames since the last one.
 */
#include "base/listener_count.h"
#include "base/log.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/instrumentation_handler.h"
#include "engine/foundation/object_pool.h"
#include "platform/app/time.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

double now = 0;

struct Coin : base::Object {
};

TEST(InstrumentationHandler, TellsTheServerHowLongEachFrameTook)
{
    const platform::Time::Source clock{[] { return now; }, [](double) { }};
    platform::Time::SetSource(&clock);
    InstrumentationHandler& profiler = InstrumentationHandler::Instance();
    Json data;
    profiler.SaveDataCallback = Bind(&profiler, [&](const Json& saved) { data = saved; });
    const auto frame = [&] {
        profiler.StartFrame();
        profiler.StartTimingBlock("EnterFrame"_sym);
        // The same block is opened inside itself: it must count as one call of 0.5 seconds, not as
        // two.
        profiler.StartTimingBlock("EnterFrame"_sym);
        now += 0.5;
        profiler.EndTimingBlock("EnterFrame"_sym);
        profiler.EndTimingBlock("EnterFrame"_sym);
        New<ObjectPool<Coin>>()->GetNextObject();
        New<Drawable>();
        profiler.EndFrame();
        now += 0.25;
    };
    frame();
    profiler.SaveData();
    EXPECT_TRUE(data.IsNothing());
    EXPECT_FALSE(base::listenersChanged); // battles pay nothing

    InstrumentationHandler::SetInstrumented(true);
    frame();
    frame();
    profiler.SaveData();
    // Times are in units of 100 nanoseconds, so 0.5 seconds give 5000000. The first frame has no
    // predecessor, hence 0 between.
    EXPECT_EQ(data["time_taken"].Write() + data["time_taken_between"].Write(), "[5000000,5000000][0,2500000]");
    EXPECT_EQ(data["timing_block_calls"]["EnterFrame"].Write(), R"({"1":1,"2":1})");
    EXPECT_EQ(data["timing_black_time_taken"]["EnterFrame"].Write(), R"({"1":5000000,"2":5000000})");
    EXPECT_EQ(data["objects_created"]["Drawable"].Write(), R"({"1":1,"2":1})");
    EXPECT_EQ(data["timing_block_calls"].AsDictionary()->Count(), 16);
    frame();
    profiler.SaveData();
    EXPECT_EQ(data["first_frame_num"].Write() + data["time_taken"].Write(), "3[5000000]");
    // Pools add up over the saves, unlike the frame times; the frame before instrumentation is not
    // counted.
    EXPECT_EQ(data["object_pools_created"].Write(), R"({"Coin":3})");
    profiler.EndFrame();
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    InstrumentationHandler::SetInstrumented(false);
    // The source points to the local clock, so it is taken back before the test ends.
    platform::Time::SetSource(nullptr);
}

}

/*
 * Checks that a callback that throws in each round of a looping timer stops neither the passes nor
 * the drawing, and that the log gets one warning for it, however often it fails.
 */
#include "base/log.h"
#include "engine/core/simple_timer.h"
#include "tests/engine/display_scene.h"

#include <gmock/gmock.h>

namespace engine
{

using Passes = DisplayScene;

struct Broken : base::Object {
    SimpleTimer timer;
    int calls = 0;
    void Start() { timer.Start(0.1f, base::Bind<&Broken::Fail>(this), Repeat::Loop); }
    void Fail()
    {
        ++calls;
        throw std::runtime_error("no target");
    }
};

TEST_F(Passes, GoOnWhenACallbackFails)
{
    const auto broken = base::New<Broken>();
    broken->Start();
    const auto box = Box(0, 0, 10, 10, red);
    root->addChild(box);
    for (int pass = 1; pass <= 5; ++pass) {
        box->SetXYUnrounded(float(pass * 10), 0);
        // The box is 10 wide, so this is its middle at the new place.
        EXPECT_EQ(At(Draw(0.2f), pass * 10 + 5, 5), "FF0000") << pass;
    }
    EXPECT_GE(broken->calls, 3);
    EXPECT_THAT(base::Log::TakeWarnings(), testing::ElementsAre(testing::HasSubstr("no target"))); // said once
}

}

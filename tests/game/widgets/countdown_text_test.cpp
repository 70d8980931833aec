/*
 * Runs a countdown label against a clock that the tests move by hand. The text changes only while
 * its owner is on the stage, but the time left follows the clock, so a label that is shown again
 * catches up at once. At zero it stops and tells OnOver.
 */
#include "game/widgets/countdown_text.h"

#include "base/clock.h"
#include "base/text.h"
#include "engine/ui/kit.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

class CountdownTexts : public DialogScreen
{
protected:
    CountdownTexts()
    {
        base::Clock::Set([] { return now; });
    }
    ~CountdownTexts() override { base::Clock::Set(nullptr); }
    static void Wait(int seconds)
    {
        for (int i = 0; i < seconds; ++i) {
            // The clock moves before the frames, so they already see the new second.
            now += 1000;
            Play(1);
        }
    }

    static inline std::int64_t now = 1'700'000'000'000;
};

TEST_F(CountdownTexts, GoOnWhileTheyAreShown)
{
    struct Owner : engine::Drawable {
        Ref<engine::Drawable> label = engine::AddLabel(*this, "", "Verdana12");
        CountdownText left{*label};
    };
    const auto owner = New<Owner>();
    const std::string& text = owner->label->Text();
    owner->left.OnOver = Bind<&Listener::Confirmed>(listener);
    owner->left.Init(engine::SimpleTimeRemaining(3700), "Ends in $time!");
    root->addChild(owner);
    // 3700 seconds are 1h 1m 40s, of which the two largest units are shown; 110 later, 3590 are
    // 59m 50s.
    EXPECT_EQ(text, "Ends in 1h 1m!");
    Wait(110);
    EXPECT_EQ(text, "Ends in 59m 50s!");
    owner->RemoveFromParent();
    Wait(3580);
    EXPECT_EQ(text, "Ends in 59m 50s!");
    root->addChild(owner);
    EXPECT_EQ(text, "Ends in 10s!");
    owner->left.Format = [](std::int32_t seconds) { return base::Concat(seconds, "s"); };
    Wait(9);
    EXPECT_EQ(text, "Ends in 1s!");
    // Only one second is left, so nine of these ten pass after the end; the text must not go below
    // 0, nor OnOver be told again.
    Wait(10);
    EXPECT_EQ(text, "Ends in 0s!");
    EXPECT_EQ(listener->Take(), "confirmed ");
}

}

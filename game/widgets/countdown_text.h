#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

// A field of a label's owner. Tells in the label how much time is left, and goes on by itself while the label is shown.
class CountdownText : public base::Object
{
public:
    explicit CountdownText(engine::Drawable& label);
    // The pattern's "$time" is the time.
    void Init(const engine::SimpleTimeRemaining& remaining, std::string_view pattern);
    void Stop(); // leaves the text
    static std::string InWords(std::int32_t seconds); // "1 day 5 hours 0 minutes", in the last minute "59 seconds"
    Callback<std::string(std::int32_t seconds)> Format; // without it "1d 5h", and seconds in the last hour
    Callback<void()> OnOver; // the time is up while it is shown

private:
    void Run();
    void Pause() { timer.Stop(); }
    void Tick();
    void Write();

    engine::Drawable& label;
    engine::SimpleTimeRemaining remaining;
    std::string pattern;
    engine::SimpleTimer timer;
};

}

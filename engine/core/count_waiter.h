#pragma once

#include "base/callback.h"

namespace engine
{

enum class CountWaiterMode : std::uint8_t { Simple, WaitForGo };

// Calls back once when all awaited events have happened. With WaitForGo it waits for Go as well, for owners that start
// several things in a row.
class CountWaiter : public base::Object
{
public:
    explicit CountWaiter(CountWaiterMode mode = CountWaiterMode::Simple) : mode(mode) { }

    void Init(base::Callback<void()> callback) { Init(std::move(callback), mode); }
    void Init(base::Callback<void()> whenDone, CountWaiterMode newMode)
    {
        callback = std::move(whenDone);
        mode = newMode;
        count = 0;
        started = mode == CountWaiterMode::Simple;
    }

    void Wait() { ++count; }
    // Returns a callback that counts one event. The callback keeps this waiter alive, for waiters without another
    // owner.
    base::Callback<void()> WaitDoneCallback()
    {
        return base::Bind(this, [held = base::Ref<CountWaiter>(this)] { held->WaitDone(); });
    }
    void WaitMany(std::int32_t more) { count += more; }
    void WaitDone()
    {
        --count;
        if (started)
            CheckDone();
    }
    void Go()
    {
        started = true;
        CheckDone();
    }
    void Clear()
    {
        callback = nullptr;
        started = false;
        count = 0;
    }

private:
    void CheckDone()
    {
        if (count == 0)
            callback.CallOnce();
    }

    base::Callback<void()> callback;
    std::int32_t count = 0;
    bool started = false;
    CountWaiterMode mode;
};

}

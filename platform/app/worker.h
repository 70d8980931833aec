#pragma once

#include "base/callback.h"

namespace platform
{

// Work beside the game's loop. A job gets plain data and gives plain data: it must not touch objects, nor copies of
// callbacks. What it gives reaches the main thread once per frame, in the order of finishing.
class Worker
{
public:
    using Job = std::function<void()>;

    // On a thread of the pool.
    static void Run(Job job);

    // The same, and then `done` with the result on the main thread, unless its receiver is gone.
    template <class Result>
    static void Run(std::function<Result()> work, base::Callback<void(Result)> done)
    {
        const std::uint64_t ticket
            = Keep([done = std::move(done)](void* result) { done(std::move(*static_cast<Result*>(result))); });
        Run([ticket, work = std::move(work)] {
            auto result = std::make_shared<Result>(work());
            Post([ticket, result] { Finish(ticket, result.get()); });
        });
    }

    // From any thread: runs on the main thread at its place in the frame.
    static void Post(Job job);

    // For Application: what was posted until now; then the end, after the jobs that run. What waits is dropped.
    static void Deliver();
    static void Stop();

private:
    static std::uint64_t Keep(std::function<void(void*)> done);
    static void Finish(std::uint64_t ticket, void* result);
};

}

#pragma once

#include "base/callback.h"

namespace platform
{

// Runs jobs on other threads. A job takes and returns plain data: it must not touch objects or copy callbacks. Results
// reach the main thread once per frame, in the order in which jobs finish.
class Worker
{
public:
    using Job = std::function<void()>;

    // Runs the job on a thread of the pool.
    static void Run(Job job);

    // Runs the job, then calls `done` with its result on the main thread, unless the receiver of `done` is gone.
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

    // From any thread: runs the job on the main thread at a fixed place in the frame.
    static void Post(Job job);

    // For Application. Deliver runs the posted jobs. Stop waits for running jobs and drops the others.
    static void Deliver();
    static void Stop();

    // For tests: returns when all jobs have ended. Deliver then brings their results.
    static void Await();

private:
    static std::uint64_t Keep(std::function<void(void*)> done);
    static void Finish(std::uint64_t ticket, void* result);
};

}

/*
 * Moves pieces of slow work to one background thread and their results back: Add queues a piece,
 * Run does it outside the lock, and FinishDone runs the returned functions on its caller's thread.
 */
#include "playserver/slow_work.h"

namespace playserver
{

void SlowWork::Stop()
{
    {
        const std::lock_guard lock(guard);
        ends = true;
    }
    changed.notify_one();
    if (thread.joinable())
        thread.join();
}

void SlowWork::Add(Piece piece)
{
    {
        const std::lock_guard lock(guard);
        waiting.push_back(std::move(piece));
    }
    changed.notify_one();
    if (!thread.joinable())
        thread = std::thread([this] { Run(); });
}

void SlowWork::FinishDone()
{
    std::vector<Finish> finished;
    {
        const std::lock_guard lock(guard);
        finished.swap(done);
    }
    // The lock is free again here, so a finisher may call Add.
    for (const Finish& finish : finished)
        finish();
}

void SlowWork::Run()
{
    std::unique_lock lock(guard);
    while (true) {
        changed.wait(lock, [this] { return ends || !waiting.empty(); });
        if (ends)
            return;
        const Piece piece = std::move(waiting.front());
        waiting.pop_front();
        lock.unlock();
        Finish finish = piece();
        lock.lock();
        done.push_back(std::move(finish));
        // Called under the lock, so tellDone must not call Add or FinishDone.
        tellDone();
    }
}

}

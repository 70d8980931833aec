#pragma once

#include "base/forward.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace playserver
{

// A thread for slow work, which does one piece after the other. The thread that answers calls needn't wait for it.
class SlowWork
{
public:
    using Finish = std::function<void()>;
    using Piece = std::function<Finish()>; // runs on the other thread; what it returns runs in FinishDone

    explicit SlowWork(std::function<void()> tellDone) : tellDone(std::move(tellDone)) { }
    ~SlowWork() { Stop(); }
    SlowWork(const SlowWork&) = delete;
    SlowWork& operator=(const SlowWork&) = delete;

    void Add(Piece piece);
    void FinishDone();
    void Stop(); // drops what hasn't begun

private:
    void Run();

    const std::function<void()> tellDone; // called on the other thread
    std::mutex guard; // of all below
    std::condition_variable changed;
    std::deque<Piece> waiting;
    std::vector<Finish> done;
    bool ends = false;
    std::thread thread; // begins with the first piece
};

}

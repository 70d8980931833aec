/*
 * Runs jobs on a few threads, which start with the first job, and carries results back through a
 * second queue that Deliver empties on its caller's thread. One lock guards both queues and the
 * counters of the work. The waiting callbacks have no lock: they stay on the main thread in Keep
 * and Finish, and only their ticket travels through the worker. Stop leaves the pool empty but
 * usable, so a later Run starts new threads.
 */
#include "platform/app/worker.h"

#include "base/dictionary.h"
#include "base/log.h"
#include "base/text.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace platform
{

namespace
{

struct Pool {
    std::mutex lock;
    std::condition_variable news;
    std::deque<Worker::Job> jobs;
    std::vector<Worker::Job> posted; // taken each frame; mostly empty, which needs no memory
    std::vector<std::thread> threads;
    std::condition_variable rest; // no job is left
    int running = 0;
    bool ending = false;

    // Callbacks that wait for results. Main thread only.
    base::Dictionary<std::uint64_t, std::function<void(void*)>> waiting;
    std::uint64_t tickets = 0;
};

Pool& All()
{
    // Never deleted, so that a thread or a late call during the program's exit still finds the
    // lock.
    static Pool& pool = *new Pool;
    return pool;
}

// Runs a job and logs its exception, so that other jobs go on.
void Do(const Worker::Job& job, std::string_view what)
{
    try {
        job();
    } catch (const std::exception& error) {
        base::Log::Error(base::Concat(what, " failed: ", error.what()));
    }
}

void Work()
{
    Pool& pool = All();
    std::unique_lock lock(pool.lock);
    for (;;) {
        // The condition is tested under the lock before sleeping, so a job queued earlier isn't
        // missed.
        pool.news.wait(lock, [&] { return pool.ending || !pool.jobs.empty(); });
        if (pool.ending)
            return;
        Worker::Job job = std::move(pool.jobs.front());
        pool.jobs.pop_front();
        ++pool.running;
        // Other threads can take jobs meanwhile, and the job itself may call Run or Post, which
        // need the lock.
        lock.unlock();
        Do(job, "a worker's job");
        job = nullptr; // may take long, and the main thread must not wait for the lock
        lock.lock();
        // Counted down only after the job is destroyed, so Await also waits for the end of what
        // the job held.
        if (--pool.running == 0 && pool.jobs.empty())
            pool.rest.notify_all();
    }
}

}

void Worker::Run(Job job)
{
    Pool& pool = All();
    {
        const std::lock_guard lock(pool.lock);
        pool.jobs.push_back(std::move(job));
        // The number of processors may be reported as 0, which gives 2 threads; 16 processors give
        // 4.
        if (pool.threads.empty())
            for (unsigned i = std::clamp(std::thread::hardware_concurrency(), 2u, 4u); i > 0; --i)
                pool.threads.emplace_back(&Work);
    }
    pool.news.notify_one();
}

void Worker::Post(Job job)
{
    Pool& pool = All();
    const std::lock_guard lock(pool.lock);
    pool.posted.push_back(std::move(job));
}

std::uint64_t Worker::Keep(std::function<void(void*)> done)
{
    Pool& pool = All();
    // Counts up first, so the first ticket is 1.
    pool.waiting.Add(++pool.tickets, std::move(done));
    return pool.tickets;
}

void Worker::Finish(std::uint64_t ticket, void* result)
{
    Pool& pool = All();
    std::function<void(void*)> done;
    // The callback is taken out and its entry removed before the call, so it may itself change the
    // waiting callbacks. A ticket without an entry does nothing.
    if (auto* kept = pool.waiting.Find(ticket))
        done = std::move(*kept);
    pool.waiting.Remove(ticket);
    if (done)
        done(result);
}

void Worker::Deliver()
{
    Pool& pool = All();
    std::vector<Job> ready;
    {
        const std::lock_guard lock(pool.lock);
        // Holds the lock only for the swap. Jobs posted while these run wait for the next Deliver.
        ready.swap(pool.posted);
    }
    for (const Job& job : ready)
        Do(job, "taking what a worker brought");
}

void Worker::Await()
{
    Pool& pool = All();
    std::unique_lock lock(pool.lock);
    pool.rest.wait(lock, [&] { return pool.running == 0 && pool.jobs.empty(); });
}

void Worker::Stop()
{
    Pool& pool = All();
    {
        const std::lock_guard lock(pool.lock);
        pool.ending = true;
        // Queued jobs are dropped here. Running ones finish, since the threads are joined below,
        // after the lock is released: they need it to leave.
        pool.jobs.clear();
    }
    pool.news.notify_all();
    for (std::thread& thread : pool.threads)
        thread.join();
    pool.threads.clear();
    pool.posted.clear();
    pool.waiting.Clear();
    // Only after the join, or a thread could miss the sign to end. The tickets keep counting, so
    // an old number can't meet a new callback.
    pool.ending = false;
}

}

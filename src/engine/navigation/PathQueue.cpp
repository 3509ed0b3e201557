/*
 * Shares each job between two lists: `waiting` feeds the workers, `requested` keeps the order for
 * the main thread. A worker takes a job, searches without the lock and marks it done; Deliver then
 * hands over finished jobs from the front. A job whose search throws keeps its empty path and
 * arrives as a failure.
 */
#include "engine/navigation/PathQueue.h"

#include "engine/platform/Log.h"

#include <algorithm>

namespace
{
/// What goes wrong with one path must not end the others.
template <class Work>
void Attempt(const char* what, const Work& work)
{
    try
    {
        work();
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Exception, std::string(what) + ": " + error.what());
    }
}
} // namespace

PathQueue::PathQueue(NavWorld& world, int threads) : world(world), ownSearch(world)
{
    for (int i = 0; i < threads; ++i)
        workers.emplace_back([this](std::stop_token stop) { Work(stop); });
}

PathQueue::~PathQueue()
{
    // All are told to stop before the first is joined, so their last searches end side by side.
    for (std::jthread& worker : workers)
        worker.request_stop();
    workers.clear(); // while everything they use is still there
}

int PathQueue::Add(const PathRequest& request, Callback callback)
{
    const auto job = std::make_shared<Job>(Job{++lastNumber, request, std::move(callback)});
    requested.push_back(job);
    if (isRepeatable)
    {
        Attempt("Path search", [&] { job->path = ownSearch.Find(request); });
        // No worker ever sees this job, so the flag needs no lock.
        job->done = true;
        return lastNumber;
    }
    const std::lock_guard lock(mutex);
    waiting.push_back(job);
    added.notify_one();
    return lastNumber;
}

void PathQueue::Cancel(int number)
{
    // The job keeps its place and is still searched; Deliver drops it silently. Numbers start at
    // 1, so 0 cancels nothing.
    for (const std::shared_ptr<Job>& job : requested)
        if (job->number == number)
            job->callback = nullptr;
}

void PathQueue::Deliver()
{
    std::ptrdiff_t ready = 0;
    {
        const std::lock_guard lock(mutex);
        // Counts the finished jobs before the first unfinished one: with done, done, open, done it
        // is 2, and the fourth waits for the third. The lock ends here because callbacks may call
        // Add, which takes it again.
        ready = std::ranges::find(requested, false, &Job::done) - requested.begin();
    }
    for (; ready > 0; --ready)
    {
        const std::shared_ptr<Job> job = std::move(requested.front());
        requested.pop_front(); // before the callback, which may throw, request and cancel
        if (!job->path.HasFailed() && !job->path.nodes.front())
            job->path = {}; // the graphs have been scanned since
        if (job->callback)
            Attempt("Path callback", [&] { job->callback(job->path); });
    }
}

void PathQueue::Work(std::stop_token stop)
{
    PathSearch search(world);
    std::unique_lock lock(mutex);
    // The wait also answers true when stopped with jobs left, so the second test keeps a worker
    // from emptying the queue first.
    while (added.wait(lock, stop, [&] { return !waiting.empty(); }) && !stop.stop_requested())
    {
        const std::shared_ptr<Job> job = std::move(waiting.front());
        waiting.pop_front();
        lock.unlock();
        Attempt("Path search", [&] { job->path = search.Find(job->request); });
        lock.lock();
        // Set even after a failed search, or every later job would be held back.
        job->done = true;
    }
}

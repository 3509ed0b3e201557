#pragma once

#include "engine/navigation/PathSearch.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <thread>

/// Searches paths on worker threads and hands them back on the main thread, in the order of the requests.
class PathQueue
{
public:
    using Callback = std::function<void(const Path&)>;

    PathQueue(NavWorld& world, int threads);
    ~PathQueue();

    int Add(const PathRequest& request, Callback callback); // answers the number to cancel it with
    void Cancel(int number);                                // its callback is not called
    void Deliver();                                         // calls back; once a frame

    bool isRepeatable = false; // searches within Add: the same calls give the same paths

private:
    struct Job
    {
        int number;
        PathRequest request;
        Callback callback;
        Path path = {};
        bool done = false;
    };

    void Work(std::stop_token stop);

    NavWorld& world;
    std::mutex mutex; // guards `waiting` and every job's `done`
    std::condition_variable_any added;
    std::deque<std::shared_ptr<Job>> waiting;
    std::deque<std::shared_ptr<Job>> requested; // the main thread's own list, oldest first
    PathSearch ownSearch;                       // the main thread's
    int lastNumber = 0;
    std::vector<std::jthread> workers;
};

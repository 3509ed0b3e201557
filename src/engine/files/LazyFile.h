#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

/// Writes a file that changes often, on a thread of its own. Only the newest text counts.
class LazyFile
{
public:
    explicit LazyFile(std::string path);
    ~LazyFile(); // writes what is still to write

    void Write(std::string text);
    void TryAgain(); // if the last text couldn't be written
    bool IsWritten();

private:
    void Work(std::stop_token stop);

    const std::string path;
    std::mutex mutex;
    std::condition_variable_any changed;
    std::optional<std::string> next;
    bool isDue = false; // what has failed waits until somebody asks again
    bool isWriting = false;
    std::jthread worker; // last, because it uses the others
};

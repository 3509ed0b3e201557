/*
 * Hands texts from callers to a worker thread through a single slot under a mutex, where a newer
 * text replaces one not yet taken. The worker writes with the mutex released, so that callers
 * needn't wait for the disk.
 */
#include "engine/files/LazyFile.h"

#include "engine/files/File.h"
#include "engine/platform/Log.h"

LazyFile::LazyFile(std::string path)
    : path(std::move(path)), worker([this](std::stop_token stop) { Work(stop); })
{
}

LazyFile::~LazyFile()
{
    // The jthread then asks for a stop and joins. Even after that request the wait returns true
    // while isDue is set, so one last attempt is made.
    TryAgain();
}

void LazyFile::Write(std::string text)
{
    const std::lock_guard lock(mutex);
    next = std::move(text);
    isDue = true;
    changed.notify_one();
}

void LazyFile::TryAgain()
{
    const std::lock_guard lock(mutex);
    isDue = next || isWriting; // that may still fail
    changed.notify_one();
}

bool LazyFile::IsWritten()
{
    const std::lock_guard lock(mutex);
    return !next && !isWriting;
}

void LazyFile::Work(std::stop_token stop)
{
    std::unique_lock lock(mutex);
    while (changed.wait(lock, stop, [&] { return isDue; }))
    {
        isDue = false;
        if (!next) // it has been written since somebody asked
            continue;
        std::string text = std::move(*next);
        next.reset();
        isWriting = true;
        lock.unlock();
        bool isWritten = true;
        try
        {
            WriteFile(path, text);
        }
        catch (const std::exception& error)
        {
            Log(LogKind::Error, error.what());
            isWritten = false;
        }
        lock.lock();
        isWriting = false;
        // A text that arrived meanwhile is newer and wins.
        if (!isWritten && !next)
            next = std::move(text);
    }
}

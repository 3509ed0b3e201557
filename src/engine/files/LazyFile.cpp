#include "engine/files/LazyFile.h"

#include "engine/files/File.h"
#include "engine/platform/Log.h"

LazyFile::LazyFile(std::string path)
    : path(std::move(path)), worker([this](std::stop_token stop) { Work(stop); })
{
}

LazyFile::~LazyFile() = default;

void LazyFile::Write(std::string text)
{
    const std::lock_guard lock(mutex);
    next = std::move(text);
    changed.notify_one();
}

void LazyFile::Work(std::stop_token stop)
{
    std::unique_lock lock(mutex);
    while (changed.wait(lock, stop, [&] { return next.has_value(); }))
    {
        const std::string text = std::move(*next);
        next.reset();
        lock.unlock();
        try
        {
            WriteFile(path, text);
        }
        catch (const std::exception& error)
        {
            Log(LogKind::Error, error.what());
        }
        lock.lock();
    }
}

#include "engine/files/Preferences.h"

#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"

#include <algorithm>
#include <condition_variable>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <sys/stat.h>
#include <thread>
#include <tuple>

namespace
{
using Values = std::map<std::string, Json>;

/// What is done to a value. One that isn't there is null.
using Change = std::function<void(Json& value)>;
using Changes = std::map<std::string, std::vector<Change>>;

void Apply(const Changes& changes, Values& values)
{
    for (const auto& [key, all] : changes)
    {
        Json& value = values[key];
        for (const Change& change : all)
            change(value);
        if (value.is_null())
            values.erase(key);
    }
}

void Append(Changes& changes, const Changes& later)
{
    for (const auto& [key, all] : later)
        changes[key].insert(changes[key].end(), all.begin(), all.end());
}

/// Tells apart the versions of a file that is always replaced as a whole.
using Version = std::tuple<ino_t, time_t, long>;
Version GetVersion(const std::string& path)
{
    struct stat status;
    if (stat(path.c_str(), &status) != 0)
        return {};
    return {status.st_ino, status.st_mtim.tv_sec, status.st_mtim.tv_nsec};
}

/// The values of one file, which a second game may change at the same time. A thread does what has to be done
/// to them there, so that no frame waits for the disk.
class Store
{
public:
    Store() : path(Folders::GetPersistent() + "/preferences.json"), worker([this](auto stop) { Work(stop); })
    {
    }
    ~Store() { Save(); }

    /// As they lie in the file now, with all that this game has done to them since.
    const Values& Get()
    {
        const std::lock_guard lock(mutex);
        const Version now = GetVersion(path);
        if (isWriting || now == seen)
            return values;
        seen = now;
        if (std::optional<Values> found = Read())
        {
            values = std::move(*found);
            Apply(saved, values);
            Apply(unsaved, values);
        }
        return values;
    }

    void Do(const std::string& key, const Change& change)
    {
        unsaved[key].push_back(change);
        Apply({{key, {change}}}, values);
    }

    void Save()
    {
        const std::lock_guard lock(mutex);
        if (!unsaved.empty())
            whole = values;
        Append(saved, std::exchange(unsaved, {}));
        isDue = !saved.empty() || isWriting; // what is being written may still fail
        changed.notify_one();
    }

    void Forget() { unsaved.clear(); }

private:
    std::optional<Values> Read() const // none: there is nothing that could be read
    try
    {
        if (!std::filesystem::exists(path))
            return {};
        return ParseJson(ReadFile(path)).get<Values>();
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Error, path + " is set aside: " + error.what());
        SetAside(path);
        return {};
    }

    void Work(const std::stop_token& stop)
    {
        std::unique_lock lock(mutex);
        while (changed.wait(lock, stop, [&] { return isDue; }))
        {
            isDue = false;
            if (saved.empty()) // they have been written since somebody asked
                continue;
            isWriting = true;
            Changes writing = std::exchange(saved, {});
            const Values otherwise = whole;
            lock.unlock();
            const bool isWritten = Write(writing, otherwise);
            lock.lock();
            isWriting = false;
            if (isWritten)
                continue;
            Append(writing, saved);
            saved = std::move(writing);
        }
    }

    bool Write(const Changes& changes, const Values& otherwise) const
    try
    {
        RewriteFile(path, [&] {
            std::optional<Values> found = Read();
            if (found)
                Apply(changes, *found);
            return PrintJson(found.value_or(otherwise));
        });
        return true;
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Error, error.what());
        return false;
    }

    const std::string path;
    Values values;
    Version seen{};
    Changes unsaved;

    std::mutex mutex; // for all that follows
    std::condition_variable_any changed;
    Changes saved; // and not yet in the file
    Values whole;  // at the last Save, in case that the file is gone
    bool isDue = false, isWriting = false;
    std::jthread worker; // last, because it uses the others
};

std::unique_ptr<Store> store;

Store& GetStore()
{
    if (!store)
        store = std::make_unique<Store>();
    return *store;
}

template <class V>
V Get(const std::string& key, bool (Json::*isOfKind)() const noexcept, const V& otherwise)
{
    const Values& values = GetStore().Get();
    const auto found = values.find(key);
    return found != values.end() && (found->second.*isOfKind)() ? found->second.get<V>() : otherwise;
}

void Set(const std::string& key, const Json& value)
{
    const Values& values = GetStore().Get();
    if (const auto found = values.find(key); found == values.end() || found->second != value)
        store->Do(key, [value](Json& stored) { stored = value; });
}
} // namespace

int Preferences::GetInt(const std::string& key, int otherwise)
{
    return Get(key, &Json::is_number_integer, otherwise);
}

float Preferences::GetFloat(const std::string& key, float otherwise)
{
    return Get(key, &Json::is_number_float, otherwise);
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise)
{
    return Get(key, &Json::is_string, otherwise);
}

void Preferences::SetInt(const std::string& key, int value)
{
    Set(key, value);
}

void Preferences::SetFloat(const std::string& key, float value)
{
    Set(key, ToJson(value));
}

void Preferences::SetText(const std::string& key, const std::string& value)
{
    Set(key, value);
}

void Preferences::Add(const std::string& key, int more, int beginning, int most)
{
    GetStore().Get();
    store->Do(key, [=](Json& stored) {
        const long before = stored.is_number_integer() ? stored.get<int>() : beginning;
        stored = static_cast<int>(std::min<long>(before + more, most));
    });
}

bool Preferences::Has(const std::string& key)
{
    return GetStore().Get().contains(key);
}

void Preferences::Delete(const std::string& key)
{
    if (Has(key))
        store->Do(key, [](Json& stored) { stored = nullptr; });
}

void Preferences::DeleteAll()
{
    for (const auto& [key, value] : Values(GetStore().Get()))
        Delete(key);
}

void Preferences::Save()
{
    GetStore().Save();
}

void Preferences::Reload()
{
    if (store)
        store->Forget();
    store.reset();
}

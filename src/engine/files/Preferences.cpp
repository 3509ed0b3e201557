#include "engine/files/Preferences.h"

#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/files/LazyFile.h"
#include "engine/platform/Log.h"

#include <filesystem>
#include <memory>
#include <set>

namespace
{
/// The values of one file, and the thread that writes it.
class Store
{
public:
    Store() : path(Folders::GetPersistent() + "/preferences.json"), file(path) { Read(); }
    ~Store() { Save(); }

    /// A second game may be open: whatever this one hasn't changed is left as it is there.
    void Save()
    {
        if (changed.empty())
            return file.TryAgain();
        if (file.IsWritten())
            unwritten.clear();
        unwritten.merge(std::exchange(changed, {}));
        const std::map<std::string, Json> own = values;
        Read();
        for (const std::string& key : unwritten)
            if (const auto value = own.find(key); value != own.end())
                values[key] = value->second;
            else
                values.erase(key);
        file.Write(PrintJson(values));
    }

    std::map<std::string, Json> values;
    std::set<std::string> changed; // or deleted, since the last Save

private:
    void Read()
    try
    {
        if (std::filesystem::exists(path))
            values = ParseJson(ReadFile(path)).get<std::map<std::string, Json>>();
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Error, path + " is set aside: " + error.what());
        SetAside(path);
    }

    const std::string path;
    std::set<std::string> unwritten; // the same on its way to the disk
    LazyFile file;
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
    const auto found = GetStore().values.find(key);
    return found != store->values.end() && (found->second.*isOfKind)() ? found->second.get<V>() : otherwise;
}

void Set(const std::string& key, const Json& value)
{
    Json& stored = GetStore().values[key];
    if (stored != value)
        store->changed.insert(key);
    stored = value;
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

bool Preferences::Has(const std::string& key)
{
    return GetStore().values.contains(key);
}

void Preferences::Delete(const std::string& key)
{
    Store& all = GetStore();
    if (all.values.erase(key) > 0)
        all.changed.insert(key);
}

void Preferences::DeleteAll()
{
    for (const auto& [key, value] : std::exchange(GetStore().values, {}))
        store->changed.insert(key);
}

void Preferences::Save()
{
    GetStore().Save();
}

void Preferences::Reload()
{
    if (store)
        store->changed.clear();
    store.reset();
}

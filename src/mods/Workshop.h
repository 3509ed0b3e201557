#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

/// Where players share their mods. Until a service is put in its place nothing is connected.
class Workshop
{
public:
    struct Item
    {
        std::uint64_t id = 0;
        std::string title, description;
    };
    using Answer = std::function<void(bool isOk, const std::vector<Item>& items)>;

    virtual ~Workshop() = default;
    virtual bool IsConnected() const { return false; }
    virtual std::vector<std::uint64_t> GetSubscribedItems() const { return {}; }
    virtual bool IsSubscribedItemInstalled(std::uint64_t /*item*/) const { return false; }
    virtual std::string GetSubscribedItemPath(std::uint64_t /*item*/) const { return {}; }
    virtual void QuickQueryItemInfo(const std::vector<std::uint64_t>& /*items*/, const Answer& answer)
    {
        answer(false, {});
    }

    static Workshop& Get() { return *current; }
    static void Use(Workshop& service) { current = &service; }

private:
    static Workshop none;
    static inline Workshop* current = &none;
};

inline Workshop Workshop::none;

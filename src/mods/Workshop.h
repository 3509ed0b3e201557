#pragma once

#include "engine/scene/Event.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

/// Where players share their mods and maps. Until a service is put in its place nothing is connected.
class Workshop
{
public:
    struct Item
    {
        std::uint64_t id = 0;
        std::string title = {}, description = {};
        bool isPublic = true;
        bool isBanned = false;
        std::string previewImageURL = {};
    };
    struct Upload
    {
        Item item;
        std::string folder, previewImagePath; // an empty one leaves the item's picture as it is
        std::vector<std::string> tags;
        std::string changeNote;
    };
    using Answer = std::function<void(bool isOk, const std::vector<Item>& items)>;

    virtual ~Workshop() = default;
    virtual bool Connect() { return false; }
    virtual bool IsConnected() const { return false; }
    virtual void Update() {} // hands on the answers that have come
    virtual std::string GetUsername() const { return {}; }
    virtual std::string GetLastError() const { return {}; }
    virtual bool HasTimedOut() const { return false; }

    virtual std::vector<std::uint64_t> GetSubscribedItems() const { return {}; }
    virtual bool IsSubscribedItemInstalled(std::uint64_t /*item*/) const { return false; }
    virtual std::string GetSubscribedItemPath(std::uint64_t /*item*/) const { return {}; }
    virtual void QuickQueryItemInfo(const std::vector<std::uint64_t>& /*items*/, const Answer& answer)
    {
        answer(false, {});
    }

    virtual void CreateItem(const Answer& answer) { answer(false, {}); }
    virtual void SubmitItem(const Upload& /*upload*/, const Answer& answer) { answer(false, {}); }
    virtual bool IsUploading() const { return false; }
    virtual float GetUploadProgress() const { return 0; }
    virtual void OpenItemPage(std::uint64_t /*item*/) {}
    virtual void OpenLegalAgreement() {}

    /// A service raises them for items of this game.
    static inline Event<std::uint64_t> onSubscribed, onUnsubscribed, onItemInstalled;

    static Workshop& Get() { return *current; }
    static void Use(Workshop& service) { current = &service; }
    static void UseNone() { current = &none; }

private:
    static Workshop none;
    static inline Workshop* current = &none;
};

inline Workshop Workshop::none;

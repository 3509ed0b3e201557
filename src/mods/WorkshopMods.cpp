/*
 * Keeps the list of mods in step with the workshop. Subscribing, unsubscribing and finished
 * installs arrive as events, change the list or load content, and then raise onModsChanged. Titles
 * and descriptions come separately, through a query whose answer may arrive much later.
 */
#include "mods/ModManager.h"

#include "engine/platform/Log.h"
#include "game/GameManager.h"
#include "mods/ModInformation.h"
#include "mods/Workshop.h"

#include <algorithm>

void ModManager::ListenToWorkshop()
{
    Workshop::onSubscribed.AddListener(*this,
                                       [this](std::uint64_t item) { OnRemotePublishedFileSubscribed(item); });
    // The id is dropped, as the handler reloads the whole list instead of taking out one entry.
    Workshop::onUnsubscribed.AddListener(*this,
                                         [this](std::uint64_t) { OnRemotePublishedFileUnsubscribed(); });
    Workshop::onItemInstalled.AddListener(*this, [this](std::uint64_t item) { OnItemInstalled(item); });
}

void ModManager::Update()
{
    Workshop::Get().Update();
}

void ModManager::AddSubscribedMods()
{
    if (noWorkshopMods)
        return;
    for (const std::uint64_t item : Workshop::Get().GetSubscribedItems())
        mods.emplace_back(ModInformation::Create(item));
    QueryWorkshopItemInformation();
}

void ModManager::OnRemotePublishedFileSubscribed(std::uint64_t itemId)
{
    if (GameManager::IsIngame())
        return;
    Log("Subscribed to item #" + std::to_string(itemId));
    // If the content is there at once it is announced here; otherwise that is left to
    // OnItemInstalled.
    if (mods.emplace_back(ModInformation::Create(itemId))->HasLoadedContent())
        ContentChanged();
    onModsChanged.Raise();
    QueryWorkshopItemInformation();
}

void ModManager::OnRemotePublishedFileUnsubscribed()
{
    if (GameManager::IsIngame())
        return;
    Log("Unsubscribed to an item, reload all mods");
    ReloadMods();
    onModsChanged.Raise();
}

void ModManager::OnItemInstalled(std::uint64_t itemId)
{
    Log("Workshop item was installed: #" + std::to_string(itemId));
    const auto mod = std::ranges::find(mods, itemId, [](const auto& each) { return each->workshopItemId; });
    // 0 stands for no workshop item, so it is refused even if the search hit a mod with that id.
    if (itemId == 0 || mod == mods.end())
        return;
    Log("Autoloading mod " + (*mod)->title + " (item #" + std::to_string(itemId) + ")");
    if ((*mod)->TryLoadContent())
        ContentChanged();
    onModsChanged.Raise();
}

/// Their names come later.
void ModManager::QueryWorkshopItemInformation()
{
    std::vector<std::uint64_t> items;
    for (const Ref<ModInformation>& mod : mods)
        if (mod->IsWorkshopItem())
            items.push_back(mod->workshopItemId);
    if (items.empty())
        return;
    // The answer goes through instance and matches by id, since the list may have changed in the
    // meantime. On failure the mods keep the names they have.
    Workshop::Get().QuickQueryItemInfo(items, [](bool isOk, const std::vector<Workshop::Item>& results) {
        if (!isOk)
            return;
        for (const Workshop::Item& item : results)
            for (const Ref<ModInformation>& mod : instance->mods)
                if (mod->workshopItemId == item.id && item.id != 0)
                    mod->UpdateInfo(item.title, item.description);
        onModsChanged.Raise();
    });
}

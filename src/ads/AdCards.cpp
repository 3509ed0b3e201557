/*
 * Plays the part of the advert libraries inside the game. Once installed, the bridge leads each
 * call to Hear, which compares it with the calling manager's words in the table and loads, shows
 * or closes accordingly. Films and other cards share one place and queue up for it, while a banner
 * has its own place and time. Update counts both down, and Answer sends each result to the
 * manager's object as the message that the table names for it.
 */
#include "ads/AdCards.h"

#include "ads/AdManager.h"
#include "engine/content/Content.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/ui/Text.h"

#include <cmath>
#include <utility>

namespace
{
constexpr float shortCard = 4, film = 8, strip = 10, farewell = 0.3f; // seconds
constexpr std::size_t mostWaiting = 2;

class CardBridge final : public Bridge
{
    bool Knows(const std::string& library) const override { return AdKind::IsNetwork(library); }
    bool Call(const std::string&, const std::string& method, const std::vector<BridgeValue>&) override
    {
        // The library's name and the values are ignored: the manager that is calling says enough.
        return AdCards::instance && AdCards::instance->Hear(method);
    }
};

std::string Describe(const AdManager& manager)
{
    return manager.GetKind().manager + " " + manager.GetSlot();
}

bool IsFilm(const Ref<AdManager>& manager)
{
    return manager && manager->GetKind().style == EADStyle::RewardVideo;
}
} // namespace

void AdCards::Describe(Class<AdCards>& type)
{
    type.Field("card", &AdCards::card);
    type.Field("banner", &AdCards::banner);
    type.Field("cardText", &AdCards::cardText);
    type.Field("secondsText", &AdCards::secondsText);
    type.Field("bannerText", &AdCards::bannerText);
    type.Method("Skip", &AdCards::Skip);
}

void AdCards::Install()
{
    // A second call changes nothing, so there is one set of cards and one bridge.
    if (instance)
        return;
    GameObject& cards = Instantiate(Content::Get<GameObject>("ui/advert"));
    Scene::Keep(cards);
    instance = cards.GetComponent<AdCards>();
    Bridge::installed = std::make_unique<CardBridge>();
}

/// The first word of a call in the table is the method's name.
bool AdCards::Hear(const std::string& method)
{
    // Hear may only run while a manager is making a call, since this is used unchecked.
    AdManager& manager = *AdManager::calling;
    const auto is = [&](const char* call) {
        const std::string& words = manager.GetKind().GetWord(call);
        return words.substr(0, words.find(' ')) == method;
    };
    if (is("cachedCall"))
        return cached.contains(manager.GetKind().manager);
    // Some kinds load and show with the same method. For them the call shows an advert if one is
    // cached and loads one otherwise.
    if (is("showCall") && (!is("loadCall") || cached.contains(manager.GetKind().manager)))
        Show(manager);
    else if (is("loadCall"))
        Load(manager);
    else if (method.starts_with("close"))
        bannerLeft = 0;
    // Methods that match nothing are accepted, too. A closed banner goes with the next Update,
    // which also sends the answer.
    return true;
}

/// Whatever comes after a film waits until it is asked for, or films would follow each other for ever.
void AdCards::Load(AdManager& manager)
{
    // The card on show is not in the queue, so loads fail from one shown and two waiting cards on.
    // Banners never queue and are always loaded.
    if (waiting.size() >= mostWaiting && manager.GetKind().style != EADStyle::Banner)
        return Answer(manager, "failed");
    Answer(manager, "loaded");
    if (manager.GetKind().Is("showsAtOnce") && !IsFilm(shown))
        Show(manager);
    else
        cached.insert(manager.GetKind().manager);
}

void AdCards::Show(AdManager& manager)
{
    // Showing uses up what was loaded; the next one has to be loaded again.
    cached.erase(manager.GetKind().manager);
    if (manager.GetKind().style == EADStyle::Banner)
        return ShowBanner(manager);
    // The colons are needed: within the class, the plain name means the static Describe that takes
    // a Class.
    waiting.push_back({manager, ::Describe(manager)});
    if (!shown)
        ShowNext();
}

void AdCards::ShowBanner(AdManager& manager)
{
    // The old banner is reported as closed before the new one takes its place, even if both belong
    // to the same manager.
    if (shownBanner)
        Answer(*shownBanner, "closed");
    shownBanner = manager;
    bannerLeft = strip;
    bannerText->text = ::Describe(manager);
    banner->SetActive(true);
    Answer(manager, "shown");
}

void AdCards::ShowNext()
{
    if (waiting.empty())
        return;
    shown = waiting.front().manager;
    cardText->text = waiting.front().text;
    waiting.pop_front();
    // Only a film has an end to be reached. Other cards count as complete from the start, so they
    // close after their first countdown.
    isComplete = !IsFilm(shown);
    secondsLeft = isComplete ? shortCard : film;
    card->SetActive(true);
    Answer(*shown, "shown");
}

void AdCards::Update()
{
    if (shownBanner && (bannerLeft -= Time::realDelta) <= 0)
    {
        banner->SetActive(false);
        Answer(*std::exchange(shownBanner, {}), "closed");
    }
    if (!shown)
        return;
    secondsLeft -= Time::realDelta;
    // Rounded up, so 7.2 seconds read as 8, and 0 appears only when the time is over.
    secondsText->text = std::to_string(std::max(static_cast<int>(std::ceil(secondsLeft)), 0));
    if (secondsLeft > 0)
        return;
    if (isComplete)
        return Close();
    // A film passes here once: after 8 seconds it is reported as completed, then the countdown
    // runs for another 0.3 seconds and the card closes.
    isComplete = true;
    secondsLeft = farewell; // it is still there while the next one is loaded
    Answer(*shown, "completed");
}

// A film skipped before its countdown ends is reported as closed but never as completed, so it
// earns no reward.
void AdCards::Skip()
{
    if (shown)
        Close();
}

void AdCards::Close()
{
    // The place is emptied and the card hidden before ShowNext, which may fill and show the same
    // card again at once.
    Answer(*std::exchange(shown, {}), "closed");
    card->SetActive(false);
    ShowNext();
}

/// Some libraries tell of the view first, and their managers pass it on.
void AdCards::Answer(const AdManager& manager, const std::string& what)
{
    const auto& names = manager.GetKind().names;
    const bool hasViews = names.contains("viewLoaded");
    const std::string name = !hasViews          ? what
                             : what == "loaded" ? "viewLoaded"
                             : what == "failed" ? "viewFailed"
                             : what == "closed" ? "viewClosed"
                                                : "viewSeen";
    // An answer for which the table has no name is not sent.
    if (const auto found = names.find(name); found != names.end())
        PostMessage(manager.GetGameObject().name, found->second, what);
}

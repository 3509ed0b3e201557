#pragma once

#include "engine/scene/Behaviour.h"

#include <deque>
#include <set>

class AdManager;
class Text;

/// Stands in for all networks: a card says what would be shown, counts down, and answers as a network would.
class AdCards : public Behaviour
{
public:
    static void Describe(Class<AdCards>& type);

    static void Install(); // from now on all calls lead here

    void Update() override;
    void Skip();

    bool Hear(const std::string& method); // what the manager that is calling asks for

    static inline Ref<AdCards> instance;

    Ref<GameObject> card, banner;
    Ref<Text> cardText, secondsText, bannerText;

private:
    void Load(AdManager& manager);
    void Show(AdManager& manager);
    void ShowBanner(AdManager& manager);
    void ShowNext();
    void Close();
    static void Answer(const AdManager& manager, const std::string& what);

    struct Wish
    {
        Ref<AdManager> manager;
        std::string text; // of its card
    };

    std::deque<Wish> waiting;
    std::set<std::string> cached; // who has one ready
    Ref<AdManager> shown, shownBanner;
    float secondsLeft = 0, bannerLeft = 0;
    bool isComplete = false;
};

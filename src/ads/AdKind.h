#pragma once

#include <map>
#include <string>
#include <vector>

enum class EADStyle
{
    None = -1,
    Banner,
    Interstitial,
    RewardVideo,
    FullScreenVideo
};

/// One entry of content/adverts.json: how the game talks to one kind of advert of one network.
struct AdKind
{
    static const AdKind* Find(const std::string& manager); // none: nobody is called so
    static const AdKind* FindNumber(int number);           // none: it stands for nobody

    static bool IsNetwork(const std::string& library);

    const std::string& GetWord(const std::string& key) const; // empty: it has none
    bool Is(const std::string& key) const { return GetWord(key) == "yes"; }
    const std::string* FindAnswer(const std::string& message) const; // which list a message stands for

    std::string manager;
    int type = -1;
    EADStyle style = EADStyle::None;
    std::map<std::string, std::string> words = {}, names = {};
    std::map<std::string, std::vector<std::string>> works = {};
};

#pragma once

#include "ads/AdKind.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"

#include <deque>
#include <functional>
#include <optional>

class AdManager;

enum class AdEvent
{
    Show,
    Close,
    Complete, // a film has been watched to its end
    LoadFail,
    LoadOk,
    Clicked,
    Skiped
};

/// What has happened to an advert.
struct AdNews
{
    AdEvent event;
    int type; // of its network and kind
    std::string typeName, message;
};

/// The game's way to all networks of adverts that the publisher's settings name. Without any it does nothing.
class ADMgr : public Behaviour
{
public:
    static constexpr int FILM = 1103; // the one that is always kept ready

    static void Describe(Class<ADMgr>& type);

    void Awake() override;
    void Update() override;

    void ShowAdWithReward(std::function<void()> reward); // for whoever watches it to its end
    void InitSDK(const std::string& jsonConfig);
    void InitSDKByType(int sdkType);             // without settings
    void ParseConfig(const std::string& config); // further types: "1101,1103"
    bool IsConfigAD() const { return !mAdMgrDic.empty(); }
    void ADLoad(int sdkType); // unless it is ready; -1: all of the settings
    void LoadADAutoAll();
    void LoadAD(int sdkType, const std::string& userId, bool useCount);
    void LoadAD(int sdkType); // for a user with a new number
    bool HasCached(int sdkType, EADStyle style) const;
    bool HasCached(EADStyle style) const;
    EADStyle GetADStyle(int sdkType) const; // a film's if nobody knows
    void ADShowBase(EADStyle style);        // the first one that is ready, or else another try after a second
    bool ShowADByADType(int sdkType) const;
    void ADForceClose(int sdkType) const;
    void AsyncLoadAD(); // the film that somebody may soon want to see

    static inline Ref<ADMgr> Instance;

    Event<AdNews> onNews;

private:
    void OnConfigured(const std::string& settings);
    void OnNews(const AdNews& news);
    Ref<AdManager> Find(int sdkType) const;
    bool ShowFirst(EADStyle style);

    std::map<int, Ref<AdManager>> mAdMgrDic;
    std::vector<int> mAllADType;        // in the order of the settings
    std::function<void()> rewardAction; // waits for its film
    bool mHasInitSDK = false, wasUpright = false;
    long id_gen = 1;
};

/// Writes down what happens to adverts, tries once more to show one, and spaces out the rewards.
class ADMgrListener : public Behaviour
{
public:
    static void Describe(Class<ADMgrListener>&) {}

    void Awake() override;
    void Update() override;

    void Register(std::function<void()> callback);
    void Clear() { m_ShowADCallback = {}; }
    void RequestReward(int adSdkType);

    static inline Ref<ADMgrListener> Instance;

    Event<int> onReward; // for an advert of this type

private:
    std::deque<int> requests;
    double m_RewardTime = 0, m_ShowADTime = 0; // real time
    std::function<void()> m_ShowADCallback;
};

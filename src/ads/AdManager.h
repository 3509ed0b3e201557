#pragma once

#include "ads/AdKind.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Messages.h"
#include "services/Bridge.h"

/// Loads and shows one kind of advert of one network, as its entry in the table says.
class AdManager : public Component, public MessageListener
{
public:
    static constexpr int TRIES = 5; // after a failure

    /// There is one for each entry, from the first time that somebody asks for it.
    static AdManager& Get(const std::string& manager);

    void OnDestroy() override { Do("end"); }
    void Configure(const std::string& operation, const std::string& value); // SetAPPKEY or SetPOSID
    void InitSDK() { Do("init"); }
    void ADLoad(const std::string& userId, bool useCount);
    void ADLoadNew(const std::string& posId); // another place than its own
    bool ADShow() { return Do("show"); }
    void ADClose() { Do("close"); }
    bool HasCached() { return Do("cached"); }
    void Turn() { Do("turn"); } // the screen has been turned

    bool OnMessage(const std::string& method, const std::string& text) override;

    const AdKind& GetKind() const { return *kind; }
    const std::string& GetSlot() const { return slot; }

    static inline Ref<AdManager> calling; // who uses the bridge just now
#ifdef NDEBUG
    static inline bool isDevelopment = false;
#else
    static inline bool isDevelopment = true; // writes more
#endif
    bool m_WhenLoadFailIsReload = false; // wants another try after a failure

private:
    /// One run through a list of the table.
    struct Work
    {
        std::string text, message, error; // what came with it, and what went wrong
        bool answer = false;
    };
    using Verb = bool (AdManager::*)(Work& work, const std::string& rest); // false: that was all

    bool Do(const std::string& list, const std::string& text = "");
    bool Step(Work& work, const std::string& step);
    std::string Fill(const Work& work, const std::string& text) const;
    BridgeValue ReadValue(const Work& work, const std::string& word) const;

    static const std::map<std::string, Verb>& GetVerbs();
    bool Write(Work& work, const std::string& rest);
    bool WriteInDebug(Work& work, const std::string& rest);
    bool Warn(Work& work, const std::string& rest);
    bool Complain(Work& work, const std::string& rest);
    bool ComplainInDebug(Work& work, const std::string& rest);
    bool Print(Work& work, const std::string& rest);
    bool Develop(Work& work, const std::string& rest);
    bool Open(Work& work, const std::string& rest);
    bool Call(Work& work, const std::string& rest);
    bool CallInDebug(Work& work, const std::string& rest);
    bool Ask(Work& work, const std::string& rest);
    bool If(Work& work, const std::string& flag);
    bool Unless(Work& work, const std::string& flag);
    bool Set(Work& work, const std::string& flag);
    bool Clear(Work& work, const std::string& flag);
    bool Answer(Work& work, const std::string& flag);
    bool NeedCached(Work& work, const std::string& rest);
    bool Refill(Work& work, const std::string& rest);
    bool Count(Work& work, const std::string& rest);
    bool NeedBudget(Work& work, const std::string& rest);
    bool Raise(Work& work, const std::string& rest);
    bool Retry(Work& work, const std::string& rest);
    bool Reward(Work& work, const std::string& rest);
    bool DoOther(Work& work, const std::string& list);

    const AdKind* kind = nullptr;
    std::string app, slot, user = "user123";
    std::map<std::string, bool> flags;
    bool isRetry = false; // this load
    int triesLeft = TRIES;
};

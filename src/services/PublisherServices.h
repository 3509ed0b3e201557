#pragma once

#include "engine/scene/Behaviour.h"

/// Counts what is played, if the publisher has a key for it and the player has agreed.
class UmengSDKHost : public Behaviour
{
public:
    static void Describe(Class<UmengSDKHost>& type);

    void Awake() override;

    void Event(const std::string& id, const std::string& label = "") const;
    void StartLevel(const std::string& name) const { Count("StartLevel", name); }
    void FinishLevel(const std::string& name) const { Count("FinishLevel", name); }
    void FailLevel(const std::string& name) const { Count("FailLevel", name); }
    void SetUserLevel(int lv) const;
    void UseItem(const std::string& itemId, int itemCount, int price) const;

    static inline Ref<UmengSDKHost> ins;

    std::string appKey;

private:
    void Run();
    void Count(const std::string& method, const std::string& name) const;
    static std::string GetLevelName();

    bool hasRun = false;
};

/// Starts other services of the publisher's, each if there is a key for it.
class TalkingDateMangger : public Behaviour
{
public:
    static void Describe(Class<TalkingDateMangger>& type);

    void Awake() override;
    void ReportNewPlayer() const { Send("OnRegister"); } // a new player
    void Login() const { Send("OnLogin"); }

    std::string appId, gameId; // of the counter, and of the other store's login

private:
    void Run();
    void Send(const std::string& method) const;

    bool hasRun = false;
};

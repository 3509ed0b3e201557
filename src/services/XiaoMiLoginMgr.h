#pragma once

#include "engine/scene/Behaviour.h"

/// Signs the player in where the game was bought. Nobody waits for an answer.
class XiaoMiLoginMgr : public Behaviour
{
public:
    void Awake() override;
    void InitSDK() { Try("Init"); }
    void Login() { Try("Login"); }
    void XiaoMiAgreeToPrivacy() { Call("AgreenPrivacy"); }
    static void XiaoMiQuit(); // the platform asks him whether he means it; without one the game ends

    static inline Ref<XiaoMiLoginMgr> ins;

private:
    void Try(const std::string& method) const;
    static void Call(const std::string& method);
};

#pragma once

/// What the publisher has set for all players. There is none until it has been fetched.
struct ConfigDyncmicClient
{
    static inline const ConfigDyncmicClient* instance = nullptr;

    int EnableADBattleUIRun = 0, EnableADBattleUIJump = 0, EnableADBattleUIAim = 0,
        EnableADBattleUISetting = 0, EnableADSceneLoading = 0,
        EnableADBattleDie = 0; // moments at which something may be advertised
};

#pragma once

/// Shows what is to be advertised at numbered moments of the game.
class AdMgrHelper
{
public:
    static void ShowADS(int /*point*/) {}
    static bool ShowADGeneral(int /*type*/) { return false; }
};

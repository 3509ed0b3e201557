#pragma once

/// Shows what is to be advertised at numbered points of the game.
class AdMgrHelper
{
public:
    static void ShowADS(int point);
    static bool ShowADGeneral(int /*type*/) { return false; }
};

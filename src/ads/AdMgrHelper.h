#pragma once

#include <string>

/// Shows what the publisher's settings ask for at a moment of the game. Nobody waits for it.
class AdMgrHelper
{
public:
    static void ShowADS(int point); // one of the numbered ones
    // What an advert of this type is. Those of the network that the game asks itself are none of these.
    static bool IsRewardType(int type);
    static bool IsBannerType(int type);
    static bool IsFullScreenType(int type);
    static bool ShowADGeneral(int /*type*/) { return false; }

    // An advert that is ready, or else one is loaded. `Num`: which network of the publisher's order is asked.
    static bool ShowBanner(int Num);
    static bool ShowReward(int Num);
    static bool ShowInterstitial(int Num);
    static bool ShowNative(int Num);
    static bool ShowSplash(int Num);

    /// ShowInter1 to 3, ShowVideo1 to 6, ShowNative1 to 5: their networks show them as soon as they are
    /// loaded.
    static bool Load(const std::string& function);

    static inline int (*roll)() = nullptr; // tests throw the dice: 0 to 99
};

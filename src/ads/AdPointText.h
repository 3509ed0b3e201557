#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

/// What the publisher has written for one numbered point: "30#50,0;20#25,25,25,25,0,0,0,0;10#...". That is
/// for banners, interstitials and natives how many of 100 times one comes, and how often from which place.
struct AdPointText
{
    enum Kind
    {
        Banner,
        Interstitial,
        Native
    };
    struct Section
    {
        int percent = 0;
        std::vector<int> weights;
    };

    static std::optional<AdPointText> Read(const std::string& text); // none: it can't be one

    std::optional<Kind> ChooseKind(int roll) const;
    /// A number from 1 on among all places of the settings; 0: none.
    int ChoosePlace(Kind kind, int roll) const;

    std::array<Section, 3> sections;
};

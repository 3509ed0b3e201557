#pragma once

#include "editor/windows/WindowBase.h"

class ListView;

/// Says what the map still lacks. Each entry leads to where it can be mended.
class SanityCheckUI : public WindowBase
{
public:
    static void Describe(Class<SanityCheckUI>& type);

    static bool IsLevelValid(Text& counter, ListView& problems); // and lists what isn't

    Ref<Text> textProblemCounter;
    Ref<ListView> listViewProblems;

protected:
    void OnShow() override;
};

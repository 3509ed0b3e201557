/*
 * Declares a window that shows one fixed text.
 */
#pragma once

#include "editor/windows/WindowBase.h"

class HelpUI : public WindowBase
{
public:
    static void Describe(Class<HelpUI>& type);

    std::string content;
    Ref<Text> label;

protected:
    void OnInitialize() override;
};

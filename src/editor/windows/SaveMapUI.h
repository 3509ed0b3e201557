#pragma once

#include "editor/windows/WindowBase.h"

class InputWithText;
class ListView;
class Toggle;

/// Writes the map into a file, under a name that the map maker chooses.
class SaveMapUI : public WindowBase
{
public:
    enum class DialogResult
    {
        Saved,
        Canceled
    };
    using Callback = std::function<void(DialogResult result, const std::string& savedFilePath)>;

    static void Describe(Class<SaveMapUI>& type);

    void QuickSave(); // without questions; a map without a file needs a name first
    void SetCallback(const Callback& answer) { callback = answer; } // called once, when the window goes
    static bool AreAllNeighboursAssigned();

    Ref<ListView> mapList;
    Ref<InputWithText> mapName;
    Ref<Button> buttonSave, buttonCancel;
    Ref<Toggle> togglePathfinding;

protected:
    void OnInitialize() override;
    void OnShow() override;
    void OnHidden() override;

private:
    void StartSaving(bool quick);
    Routine Save(bool quick);
    Routine SaveAs(std::string name, bool quick);
    Routine ConfirmPath(std::string path, bool quick);
    void Write(const std::string& path, bool savesWays);

    DialogResult dialogResult = DialogResult::Canceled;
    std::string savedFilePath;
    Callback callback;
    bool mayWrite = false; // the last question's answer, until somebody cancels
};

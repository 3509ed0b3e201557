/*
 * Saves the current team setup as a named file and lets the player frame a picture for it. Awake
 * connects the widgets, and OnEnable resets them and then applies their values once by hand. Save
 * checks the name, writes the file and selects it in InstantActionMaps, and its outcome reaches
 * the player through ShowResult.
 */
#include "menus/SaveConfigurationPage.h"

#include "engine/files/Folders.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/GameManager.h"
#include "menus/GamePreview.h"
#include "menus/InstantActionMaps.h"
#include "mods/SerializedGameInfo.h"

#include <algorithm>

namespace
{
// Suggested when no configuration is chosen, and used again if the player leaves the name empty.
constexpr const char* standardName = "MyNewConfig";

/// It becomes the name of a file, and must not lead anywhere else. Empty: it is fine.
std::string FindFault(const std::string& name)
{
    constexpr std::size_t longest = 100; // bytes; folders take no more than 255 with the ending
    // The parameter is unsigned because a plain char may be negative for bytes above 127. Those
    // would count as below a space, and Chinese names would be refused.
    const auto isBad = [](unsigned char c) { return c == '/' || c == '\\' || c < ' ' || c == 127; };
    // The dot rule also keeps out "." and "..", which contain no slash.
    if (std::ranges::any_of(name, isBad) || name.starts_with('.'))
        return "名称不能以点开头，也不能含有斜线";
    // Exactly 100 bytes still pass. A common Chinese character takes 3 bytes in UTF-8, so 33 of
    // them fit with 99, and 34 make 102.
    return name.size() > longest ? "名称太长" : "";
}
} // namespace

void SaveConfigurationPage::Describe(Class<SaveConfigurationPage>& type)
{
#define FIELD(name) type.Field(#name, &SaveConfigurationPage::name)
    FIELD(nameField);
    FIELD(iconHeaderInput);
    FIELD(iconFooterInput);
    FIELD(okFeedbackObject);
    FIELD(header);
    FIELD(footer);
    FIELD(headerText);
    FIELD(footerText);
    FIELD(failureText);
    FIELD(iconHorizontalSlider);
    FIELD(iconVerticalSlider);
    FIELD(iconZoomSlider);
    FIELD(iconHeaderToggle);
    FIELD(iconFooterToggle);
#undef FIELD
    type.Method("Save", &SaveConfigurationPage::Save);
}

void SaveConfigurationPage::Awake()
{
    for (const Ref<Slider>& slider : {iconHorizontalSlider, iconVerticalSlider, iconZoomSlider})
        slider->onValueChanged.AddListener(*this, [this](float) { OnIconCameraChanged(); });
    for (const Ref<Toggle>& toggle : {iconHeaderToggle, iconFooterToggle})
        toggle->onValueChanged.AddListener(*this, [this](bool) { OnIconUiChanged(); });
    for (const Ref<InputField>& field : {iconHeaderInput, iconFooterInput})
        field->onValueChanged.AddListener(*this, [this](const std::string&) { OnIconUiChanged(); });
}

void SaveConfigurationPage::OnEnable()
{
    okFeedbackObject->SetActive(false);
    failureText->text = "";
    const std::string chosen = InstantActionMaps::instance->GetGameConfiguration();
    nameField->SetText(chosen.empty() ? standardName : chosen);
    // Setting values without notice keeps the listeners from Awake quiet while the widgets are
    // only partly reset. The two calls at the end apply everything together.
    for (const Ref<Slider>& slider : {iconHorizontalSlider, iconVerticalSlider, iconZoomSlider})
        slider->SetValueWithoutNotify(0);
    iconHeaderInput->SetTextWithoutNotify("A GAME CONFIGURATION");
    iconFooterInput->SetTextWithoutNotify("BY *YOUR NAME HERE*");
    iconHeaderToggle->SetOnWithoutNotify(true);
    iconFooterToggle->SetOnWithoutNotify(true);
    GamePreview::UpdatePreview();
    OnIconCameraChanged();
    OnIconUiChanged();
}

void SaveConfigurationPage::OnIconCameraChanged() const
{
    GamePreview::instance->UpdateIconCamera(iconHorizontalSlider->GetValue(), iconVerticalSlider->GetValue(),
                                            iconZoomSlider->GetValue());
}

void SaveConfigurationPage::OnIconUiChanged() const
{
    header->SetActive(iconHeaderToggle->IsOn());
    footer->SetActive(iconFooterToggle->IsOn());
    headerText->text = iconHeaderInput->GetText();
    footerText->text = iconFooterInput->GetText();
}

std::string SaveConfigurationPage::GetFolderPath()
{
    return Folders::GetPersistent() + FILE_DATA_FOLDER;
}

// The try block spans the whole body, so an exception from collecting or writing the data ends as
// a message on the page instead of leaving the method.
void SaveConfigurationPage::Save()
try
{
    // An empty name is replaced before the check, since FindFault would let it pass.
    const std::string name = nameField->GetText().empty() ? standardName : nameField->GetText();
    if (const std::string fault = FindFault(name); !fault.empty())
        return ShowResult(fault);
    SerializedGameInfo info(GameManager::instance->teamInfo);
    info.playerHasAllWeapons = InstantActionMaps::instance->playerHasAllWeaponsToggle->IsOn();
    info.WriteToFile(GetFolderPath() + name + FILE_EXTENSION);
    // Reached only if writing didn't throw. The paths are then set up again before the name is
    // selected, as the file may be new.
    ShowResult("");
    InstantActionMaps::instance->SetupGameConfigurationPaths();
    InstantActionMaps::instance->SelectGameConfiguration(name);
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    ShowResult("没有保存成功");
}

void SaveConfigurationPage::ShowResult(const std::string& failure) const
{
    // An empty text means success. Both widgets are set each time, so no earlier result lingers.
    okFeedbackObject->SetActive(failure.empty());
    failureText->text = failure;
}

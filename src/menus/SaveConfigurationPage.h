/*
 * Declares the page that saves a game configuration by name, along with the folder and ending of
 * its files.
 */
#pragma once

#include "engine/scene/Behaviour.h"

class InputField;
class Slider;
class Text;
class Toggle;

/// Keeps what both teams may use under a name, and frames a picture of it.
class SaveConfigurationPage : public Behaviour
{
public:
    // The folder brings its own slashes at both ends, so path and name are simply joined, as in
    // /GameConfigurations/MyNewConfig.cwg.
    static constexpr const char *FILE_EXTENSION = ".cwg", *FILE_DATA_FOLDER = "/GameConfigurations/";

    static void Describe(Class<SaveConfigurationPage>& type);

    void Awake() override;
    void OnEnable() override;

    static std::string GetFolderPath();
    void Save();
    void OnIconCameraChanged() const;
    void OnIconUiChanged() const;

    Ref<InputField> nameField, iconHeaderInput, iconFooterInput;
    Ref<GameObject> okFeedbackObject, header, footer;
    Ref<Text> headerText, footerText, failureText;
    Ref<Slider> iconHorizontalSlider, iconVerticalSlider, iconZoomSlider;
    Ref<Toggle> iconHeaderToggle, iconFooterToggle;

private:
    // Takes the reason for a failure, or an empty text for success.
    void ShowResult(const std::string& failure) const;
};

/*
 * Shows one of two objects on waking, by the quality setting, and notes it in activeObject.
 */
#include "ui/options/QualitySwitcher.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "ui/options/Options.h"

void QualitySwitcher::Describe(Class<QualitySwitcher>& type)
{
    type.Field("hqLevel", &QualitySwitcher::hqLevel);
    type.Field("hqObject", &QualitySwitcher::hqObject);
    type.Field("lqObject", &QualitySwitcher::lqObject);
}

void QualitySwitcher::Awake()
{
    // Without Options the detailed object is shown. With hqLevel 5, quality 5 shows it too.
    const bool isHigh = !Options::IsInitialized() || Options::GetDropdown(OptionDropdown::Quality) >= hqLevel;
    hqObject->SetActive(isHigh);
    if (lqObject)
        lqObject->SetActive(!isHigh);
    activeObject = isHigh || !lqObject ? hqObject : lqObject;
}

/*
 * Switches two objects to opposite states by one toggle option.
 */
#include "ui/options/ObjectOptionsToggler.h"

#include "engine/scene/Class.h"
#include "ui/options/Options.h"

void ObjectOptionsToggler::Describe(Class<ObjectOptionsToggler>& type)
{
    type.Field("option", &ObjectOptionsToggler::option);
    type.Field("trueObject", &ObjectOptionsToggler::trueObject);
    type.Field("falseObject", &ObjectOptionsToggler::falseObject);
}

void ObjectOptionsToggler::Awake()
{
    // Read only in Awake, so a later change of the option doesn't reach these objects. Either of
    // them may be left out.
    const bool isOn = Options::GetToggle(option);
    if (trueObject)
        trueObject->SetActive(isOn);
    if (falseObject)
        falseObject->SetActive(!isOn);
}

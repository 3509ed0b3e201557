/*
 * Shows a message for duration seconds; showing it again drops the pending Hide and starts the
 * wait anew.
 */
#include "services/panels/ShortTip.h"

#include "engine/scene/Class.h"

void ShortTip::Describe(Class<ShortTip>& type)
{
    type.Field("duration", &ShortTip::duration);
    type.Method("Hide", &ShortTip::Hide);
}

void ShortTip::Show()
{
    GetGameObject().SetActive(true);
    CancelInvoke("Hide");
    Invoke("Hide", duration);
}

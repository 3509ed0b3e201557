/*
 * Puts the title and text of a scripture on a sheet when its read event fires. Awake registers the
 * one instance that the static Show writes to; Show starts a timer, and Update keeps the sheet
 * visible while it runs.
 */
#include "ui/modes/ScriptureUI.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "modes/haunted/HalloweenScripture.h"

void ScriptureUI::Describe(Class<ScriptureUI>& type)
{
    type.Field("sheet", &ScriptureUI::sheet);
    type.Field("title", &ScriptureUI::title);
    type.Field("text", &ScriptureUI::text);
}

void ScriptureUI::Awake()
{
    instance = *this;
    HalloweenScripture::onRead.AddListener(
        *this, [](const Ref<HalloweenScripture>& scripture) { Show(*scripture); });
}

void ScriptureUI::Show(const HalloweenScripture& scripture)
{
    if (!instance)
        return;
    instance->title->text = scripture.title;
    instance->text->text = scripture.text;
    // Each reading starts the 20 seconds afresh.
    instance->textShowAction.Start();
}

void ScriptureUI::Update()
{
    sheet->SetActive(!textShowAction.TrueDone());
}

/*
 * Overwrites each text in place with what the lookup returns for it, so the wording that served as
 * the key is gone afterwards.
 */
#include "localisation/Translate.h"

#include "engine/render/TextMesh.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Text.h"
#include "localisation/multiLangConst.h"

void Translate(const GameObject& tree)
{
    for (const Ref<Text>& text : tree.FindAllInChildren<Text>(true))
        text->text = multiLangConst::GetValue(text->text);
    for (const Ref<TextMesh>& text : tree.FindAllInChildren<TextMesh>(true))
        text->text = multiLangConst::GetValue(text->text);
}

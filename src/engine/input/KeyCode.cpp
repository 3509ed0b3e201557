/*
 * Gives the enum's scene type one text per key, by expanding EACH_KEY once more.
 */
#include "engine/input/KeyCode.h"

#include "engine/scene/types/EnumType.h"

void Describe(Enum<KeyCode>& type)
{
// KEY(Tab, 9) becomes type.Value("Tab", KeyCode::Tab); the number goes unused here.
#define NAME_KEY(name, number) type.Value(#name, KeyCode::name);
    EACH_KEY(NAME_KEY)
#undef NAME_KEY
}

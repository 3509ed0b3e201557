/*
 * Checks that the script reference in the docs is exactly what WriteReference makes of the present
 * bindings.
 */
#include "support/Project.h"
#include "support/ScriptReference.h"
#include "support/TestLevel.h"

#include "engine/files/File.h"

TEST(Scripting, ModdersCanReadAboutEveryMember)
{
    TestLevel::StartGame();
    // A plain == keeps a failure from printing both pages.
    EXPECT_TRUE(ReadText(InProject("docs/script-reference.md")) == WriteReference())
        << "The bindings have changed. This writes the page again:\n"
           "build/dev/members --reference > docs/script-reference.md";
}

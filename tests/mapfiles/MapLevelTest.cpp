/*
 * Prints a small map, reads it back, header first and then the data, and expects the second print
 * to equal the first byte for byte.
 */
#include "support/SmallMap.h"
#include "support/TestLevel.h"

#include "mapfiles/MapDescriptor.h"

#include <gtest/gtest.h>

TEST(MapFiles, ReadWhatTheyWrote)
{
    const std::string text = MapDescriptor::Print(MakeSmallMap());
    EXPECT_TRUE(text.starts_with("\xEF\xBB\xBF{\"version\":3,\"name\":\"Small map\",\"isAutosave\":false,"));
    // Drops the three bytes of the byte order mark, so the parsers get plain JSON.
    const std::string json = text.substr(3);
    EXPECT_EQ(MapDescriptor::Print(MapDescriptor::ParseData(json, MapDescriptor::ParseHeader(json))), text);
}

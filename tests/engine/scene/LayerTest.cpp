/*
 * Checks how layers and masks of layers are written in files: by name, by number, and for masks as
 * a list or as all but a few. Good texts must give the expected value, and bad ones a
 * ContentError.
 */
#include "support/TestWorld.h"

#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/types/MemberType.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

TEST(Layer, FilesKnowLayersByNameAndNumber)
{
    const TestWorld world;
    // Layer 13 can be given by its number in quotes. The doubled braces in the format string come
    // out as single ones.
    for (const auto& [text, layer] : {std::pair{"\"Vehicle\"", Layer::Vehicle},
                                      {"12", Layer::Vehicle},
                                      {"0", Layer::Scenery},
                                      {"\"13\"", ToLayer(13)}})
        EXPECT_EQ(ReadTemplate(fmt::format(R"({{"layer": {}}})", text), "file").GetLayer(), layer) << text;
    for (const char* const text : {"32", "-1", "1.5", "\"Vehicles\"", "true"})
        EXPECT_THROW(ReadTemplate(fmt::format(R"({{"layer": {}}})", text), "file"), ContentError) << text;
}

TEST(Layer, MasksAreTextsAndComeBackFromThem)
{
    const MemberType& type = TypeFor(TypeTag<LayerMask>());
    for (const auto& [text, mask] :
         {std::pair<std::string, LayerMask>{"Scenery, Vehicle", Layer::Scenery | Layer::Vehicle},
          {"Studio", Layer::Studio},
          {"all but FirstPerson", ~Layer::FirstPerson},
          {"all but Ignored, Hitbox", ~(Layer::Ignored | Layer::Hitbox)},
          {"all", allLayers},
          {"", LayerMask()}})
    {
        EXPECT_EQ(type.ToText(&mask), text);
        LayerMask read;
        type.FromText(&read, text);
        EXPECT_EQ(read, mask) << text;
    }
    LayerMask mask;
    // In two's complement -262145 is every bit but 18, since 262144 is 2 to the power of 18, and
    // that bit is FirstPerson's.
    type.FromText(&mask, "-262145"); // as older files have it
    EXPECT_EQ(mask, ~Layer::FirstPerson);
    // The last text is a number too large for 32 bits.
    for (const char* const text : {"Scenery Vehicle", "all but", "Scenery, ", "1.5", "99999999999"})
        EXPECT_THROW(type.FromText(&mask, text), ContentError) << text;
}

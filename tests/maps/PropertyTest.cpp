/*
 * Checks the properties that a map sets by name: how members are titled, how values turn into text
 * and back, and how a change reaches its target. A GoPropertyProvider offers PropertyBindings for
 * one target and converts texts through them, while Convert tries the TypeSerializer of a type by
 * itself. Bindings to the same field of several objects can be joined into one that writes to them
 * together.
 */
#include "support/TestWorld.h"

#include "engine/platform/Log.h"
#include "engine/render/Light.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "maps/Register.h"
#include "maps/ground/MaterialList.h"
#include "maps/properties/GoPropertyProvider.h"
#include "maps/properties/MeComponents.h"
#include "maps/properties/TypeSerializer.h"

#include <gtest/gtest.h>

// A space goes in where a capital follows a small letter, but not after a digit or between
// capitals: a1B becomes A1B. The first letter of a word is raised.
TEST(Properties, AreCalledByTheirMembers)
{
    for (const auto& [member, title] : {std::pair{"captureRange", "Capture Range"},
                                        {"applyToAllTypes", "Apply To All Types"},
                                        {"name", "Name"},
                                        {"FT136HAW", "FT136HAW"},
                                        {"a1B", "A1B"},
                                        {"two words", "Two Words"}})
        EXPECT_EQ(PropertyBinding::TitleCase(member), title);
}

namespace
{
/// What a value becomes when a map says this about it. Texts of no use leave it alone.
template <class V>
std::string Convert(const V& value, const std::string& text)
{
    const TypeSerializer& serializer = *TypeSerializer::Find(TypeFor(TypeTag<V>()));
    // A useless text gives an empty optional rather than an exception, and value_or then falls
    // back on the value passed in.
    return serializer.Serialize(serializer.Deserialize(text, nullptr).value_or(AnyValue(value)));
}
} // namespace

TEST(Properties, ReadAndWriteTheirTexts)
{
    // The text yes isn't understood: the result is True because the value was true before. In the
    // same way, a 7 below marks a text that was refused.
    for (const auto& [text, result] : {std::pair{"TRUE", "True"}, {" false ", "False"}, {"yes", "True"}})
        EXPECT_EQ(Convert(true, text), result) << text;
    for (const auto& [text, result] :
         {std::pair{" -12 ", "-12"}, {"+3", "3"}, {"12.5", "7"}, {"99999999999", "7"}, {"", "7"}})
        EXPECT_EQ(Convert(7, text), result) << text;
    // Seven digits are kept, a comma may group thousands, and a number too large for a float is
    // refused like one with a unit.
    for (const auto& [text, result] : {std::pair{"0.33333333333", "0.3333333"},
                                       {"1,250.5", "1250.5"},
                                       {"0.00001", "1E-05"},
                                       {"nan", "7"},
                                       {"1e99", "7"},
                                       {"2 m", "7"}})
        EXPECT_EQ(Convert(7.0f, text), result) << text;
    // The broken text leaves 1.5 in place, so writing doesn't clamp a colour; reading does, and
    // turns 1.5 into 1. Members that the text leaves out come back as 0.
    EXPECT_EQ(Convert(Color{1.5f, 0, 0, 1}, "{"), R"({"r":1.5,"g":0.0,"b":0.0,"a":1.0})");
    EXPECT_EQ(Convert(Color(), R"({"r":1.5,"a":1})"), R"({"r":1.0,"g":0.0,"b":0.0,"a":1.0})");
    EXPECT_EQ(Convert(Vector3(), R"({"x":1,"z":-2.5})"), R"({"x":1.0,"y":0.0,"z":-2.5})");
}

TEST(Properties, BelongToTheTargetAndReachIt)
{
    const TestWorld world;
    RegisterMaps();
    MeLight& light = TestWorld::Add<MeLight>("Lamp", {});
    GoPropertyProvider& provider = light.GetGameObject().AddComponent<GoPropertyProvider>();
    provider.SetTarget(light);
    const std::vector<PropertyBinding>& bindings = provider.GetBindings();
    ASSERT_EQ(bindings.size(), 4u);
    EXPECT_EQ(bindings[2].name, "Name"); // by name, as none has an order

    // If range were missing from the bindings, these checks would be skipped, but the 25 expected
    // after the loop would then fail.
    for (const PropertyBinding& binding : bindings)
        if (binding.memberName == "range")
        {
            EXPECT_EQ(GoPropertyProvider::Serialize(binding), "10");
            EXPECT_TRUE(GoPropertyProvider::Deserialize(binding, "25", nullptr));
            EXPECT_FALSE(GoPropertyProvider::Deserialize(binding, "far", nullptr));
        }
    EXPECT_EQ(light.GetComponent<Light>().range, 25);

    const LogRecorder log;
    // A second call is refused even for the same target, and an unknown name is logged rather than
    // thrown.
    provider.SetTarget(light);
    provider.SetValue("power", AnyValue(1));
    EXPECT_EQ(log.texts, (std::vector<std::string>{"Target already set", "Unable to find property: power"}));
}

TEST(Properties, SeveralCanBeOne)
{
    const TestWorld world;
    RegisterMaps();
    std::vector<PropertyBinding> ranges;
    for (int i = 0; i < 3; ++i)
    {
        MeLight& light = TestWorld::Add<MeLight>("Lamp", {});
        light.range = static_cast<float>(i);
        ranges.emplace_back(light, *classOf<MeLight>->FindField("range"));
    }
    const PropertyBinding all(ranges);
    EXPECT_EQ(all.name, "Range [3]");
    // The joined binding reads from the first lamp, whose range is 0, but writes to all three.
    EXPECT_EQ(all.GetValue().As<float>(), 0);
    all.SetValue(AnyValue(5.0f));
    for (const Ref<MeLight>& light : World::FindAll<MeLight>())
        EXPECT_EQ(light->GetComponent<Light>().range, 5);
    // Equal means the same field of the same object: two lamps differ, a copy of a binding
    // doesn't.
    EXPECT_NE(ranges[0], ranges[1]);
    ranges.emplace_back(ranges[0]);
    EXPECT_EQ(ranges[0], ranges[3]);
    ranges.emplace_back("other", TypeFor(TypeTag<int>()), nullptr, nullptr);
    EXPECT_THROW(PropertyBinding{ranges}, std::invalid_argument);
}

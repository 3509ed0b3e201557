/*
 * Checks that a described member behaves by its markings: what a file may set, what a copy takes
 * along, what an editor lists, and how a value is read, changed and put back through FieldInfo
 * without knowing its type. Beacon carries one member for each marking and inherits letter from
 * Witness. Read feeds it JSON through a template, while the undo test goes through AnyValue and
 * the field's own type.
 */
#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"

#include "Witness.h"

#include <algorithm>

namespace
{
enum class Pattern
{
    Steady,
    Flashing
};
void Describe(Enum<Pattern>& type)
{
    type.Value("Steady", Pattern::Steady).Value("Flashing", Pattern::Flashing);
}

/// A member of each kind.
class Beacon : public Witness
{
public:
    static void Describe(Class<Beacon>& type)
    {
        type.Field("pattern", &Beacon::pattern).Edit(2);
        type.Field("reach", &Beacon::reach).Edit(1, "range").Range(0, 50);
        type.Field("id", &Beacon::id).Edit(1).Hide();
        // Unsaved keeps owner out of files, where naming it is an error, but Instantiate still
        // copies it. Uncopied does the reverse for lit: a file may set it, and a copy starts with
        // false.
        type.Field("owner", &Beacon::owner).Unsaved();
        type.Field("lit", &Beacon::lit).Uncopied();
        type.Property("power", &Beacon::GetPower, &Beacon::SetPower).Edit(2);
    }

    void OnPropertyChanged() override { diary += "changed "; }
    const float& GetPower() const { return power; }
    // The check comes before the assignment, so a refused value leaves power as it was. When the
    // value comes from a file, the reader turns this exception into a ContentError.
    void SetPower(float value)
    {
        if (value < 0)
            throw std::invalid_argument("power can't be negative");
        power = value;
    }

    Pattern pattern = Pattern::Steady;
    float reach = 10;
    int id = 0;
    Ref<GameObject> owner;
    bool lit = false;

private:
    float power = 1;
};

class FieldTest : public WitnessTest
{
protected:
    FieldTest() { Register<Beacon>(); }

    static Beacon& Read(const std::string& fields)
    {
        return ReadTemplate(R"({"name": "Beacon", "components": {"Beacon": )" + fields + "}}", "test")
            .GetComponent<Beacon>();
    }
};
} // namespace

TEST_F(FieldTest, EachPurposeSeesItsOwn)
{
    Beacon& original = Read(R"({"reach": 20, "power": 3, "pattern": "Flashing", "lit": true})");
    original.owner = GameObject::Create("Owner");
    const Beacon& copy = Instantiate(original);
    EXPECT_EQ(copy.reach, 20);
    EXPECT_EQ(copy.GetPower(), 3);
    EXPECT_EQ(copy.pattern, Pattern::Flashing);
    EXPECT_EQ(copy.owner, original.owner);
    EXPECT_FALSE(copy.lit);
    EXPECT_THROW(Read(R"({"owner": null})"), ContentError);
    EXPECT_THROW(Read(R"({"power": -1})"), ContentError);

    std::vector<std::pair<int, std::string>> shown;
    // The title stands in for the name if there is one, so reach is listed as range. The id has
    // order 1 too but is hidden, and letter is not marked for editing.
    for (const FieldInfo& field : classOf<Beacon>->fields)
    {
        if (field.isEdited && !field.isHidden)
            shown.push_back({field.order, *field.title ? field.title : field.name});
    }
    // Pairs sort by order and then by text, which puts pattern before power at the shared 2.
    std::ranges::sort(shown);
    EXPECT_EQ(shown, (std::vector<std::pair<int, std::string>>{{1, "range"}, {2, "pattern"}, {2, "power"}}));
}

/// What an editor does with any member, whatever its type.
TEST_F(FieldTest, EditsCanBeUndone)
{
    Beacon& beacon = GameObject::Create("Beacon").AddComponent<Beacon>();
    // Adding the component to an active object already wrote callbacks, which would spoil the
    // comparison at the end.
    diary.clear();
    for (const auto& [name, text, shown] : {std::tuple{"reach", "12.5", "12.5"},
                                            {"pattern", "Flashing", "Flashing"},
                                            {"power", "7", "7.0"},
                                            {"owner", "scene:Beacon", "scene:Beacon"},
                                            {"letter", "5", "5"}})
    {
        const FieldInfo& field = *classOf<Beacon>->FindField(name);
        const AnyValue before = field.Get(&beacon);
        // Starting from a copy of the present value gives after the right type for FromText to
        // write into. The text must differ from the value the beacon has, or the next check fails.
        AnyValue after = before;
        field.type->FromText(after.GetData(), text);
        EXPECT_FALSE(after == before);

        field.Set(&beacon, after);
        beacon.OnPropertyChanged();
        EXPECT_EQ(field.type->ToText(field.Get(&beacon).GetData()), shown);
        field.Set(&beacon, before);
        EXPECT_TRUE(field.Get(&beacon) == before);
    }
    EXPECT_EQ(diary, "changed changed changed changed changed ");
    // The 5 is an int and reach a float: Set does not convert, it refuses.
    EXPECT_THROW(classOf<Beacon>->FindField("reach")->Set(&beacon, AnyValue(5)), std::invalid_argument);
}

/*
 * Checks how game objects are found, how transforms follow their parents, and what references do
 * once their object is destroyed. The tests build small hierarchies by hand and use the fixture
 * from Witness.h, which empties the world and the diary between them.
 */
#include "engine/content/Template.h"
#include "engine/scene/MissingReference.h"
#include "engine/scene/Scene.h"

#include "Witness.h"

#include <unordered_map>

namespace
{
using ObjectTest = WitnessTest;

void ExpectNear(const Vector3& found, const Vector3& expected, const char* what)
{
    // The rotations go through floating-point quaternions, so places are compared within a
    // ten-thousandth and not exactly.
    EXPECT_LT(Distance(found, expected), 1e-4f)
        << what << ": " << found.x << ", " << found.y << ", " << found.z;
}
} // namespace

TEST_F(ObjectTest, TheOldestActiveOneIsFound)
{
    GameObject& camp = GameObject::Create("Camp");
    GameObject& tent = GameObject::Create("Tent", &camp.GetTransform());
    GameObject& sleeping = GameObject::Create("Lamp", &tent.GetTransform());
    GameObject& second = GameObject::Create("Lamp");
    GameObject& first = GameObject::Create("Lamp", &camp.GetTransform());
    sleeping.SetActive(false);
    first.tag = second.tag = sleeping.tag = "Light";
    // In spite of their names, second was created before first. Moving it to the front of its
    // siblings makes it the earlier one in the hierarchy as well.
    second.GetTransform().SetSiblingIndex(0);

    EXPECT_EQ(GameObject::Find("Lamp"), Ref(second));
    EXPECT_EQ(GameObject::Find("Camp/Lamp"), Ref(first));
    EXPECT_EQ(GameObject::Find("Tent/Lamp"), Ref<GameObject>()) << "asleep";
    EXPECT_EQ(GameObject::Find("Cam"), Ref<GameObject>());
    EXPECT_EQ(GameObject::FindWithTag("Light"), Ref(second));
    EXPECT_EQ(GameObject::FindAllWithTag("Light").size(), 2u);
    // The search includes the camp itself: camp, tent and the active lamp make 3, and asking for
    // inactive ones adds the sleeping lamp.
    EXPECT_EQ(camp.FindAllInChildren<Transform>().size(), 3u);
    EXPECT_EQ(camp.FindAllInChildren<Transform>(true).size(), 4u);
    EXPECT_EQ(camp.FindAllInChildren(*classOf<Transform>).size(), 3u) << "as scripts ask";

    const GameObject& plan = ReadTemplate(R"({"children": [{"active": false, "components": {"Witness": {}}},
        {"components": {"Witness": {"letter": "b"}}}]})",
                                          "plan");
    // The first child is inactive and is passed over, although no template is part of the running
    // world.
    EXPECT_EQ(plan.FindInChildren<Witness>()->letter, "b") << "templates answer too";
}

TEST_F(ObjectTest, PlacesFollowTheirParents)
{
    Transform& crane = GameObject::Create("Crane").GetTransform();
    Transform& hook = GameObject::Create("Hook", &crane).GetTransform();
    // The quarter turn about y points the crane's z along the world's x. With the scale of 2, the
    // hook's local 3 becomes 6, and 10 + 6 gives 16. A point takes position, turn and scale, a
    // vector leaves out the position, and a direction keeps only the turn.
    crane.SetPositionAndRotation({10, 0, 0}, Quaternion::Euler({0, 90, 0}));
    crane.SetLocalScale({2, 2, 2});
    hook.SetLocalPosition({0, 0, 3});

    ExpectNear(hook.GetPosition(), {16, 0, 0}, "position");
    ExpectNear(crane.TransformPoint({0, 0, 1}), {12, 0, 0}, "point");
    ExpectNear(crane.TransformVector({0, 0, 1}), {2, 0, 0}, "vector");
    ExpectNear(crane.TransformDirection({0, 0, 1}), {1, 0, 0}, "direction");
    ExpectNear(crane.InverseTransformPoint({12, 0, 0}), {0, 0, 1}, "point back");
    ExpectNear(crane.InverseTransformVector({2, 0, 0}), {0, 0, 1}, "vector back");
    ExpectNear(crane.InverseTransformDirection({1, 0, 0}), {0, 0, 1}, "direction back");

    hook.LookAt({16, 0, 5});
    ExpectNear(hook.GetForward(), {0, 0, 1}, "look");
    // The hook is 6 along x from the pivot; a quarter turn brings that to -6 along z, and its
    // forward from z to x.
    hook.RotateAround({10, 0, 0}, Vector3::up, 90);
    ExpectNear(hook.GetPosition(), {10, 0, -6}, "carried around");
    ExpectNear(hook.GetForward(), {1, 0, 0}, "and turned");
    // Letting go keeps the place and size in the world, so the parent's scale of 2 has to move
    // into the hook's own.
    hook.SetParent(nullptr);
    ExpectNear(hook.GetPosition(), {10, 0, -6}, "let go");
    ExpectNear(hook.GetWorldScale(), {2, 2, 2}, "in its size");
    EXPECT_EQ(hook.GetGameObject().FindScene(), crane.GetGameObject().FindScene());
    EXPECT_THROW(crane.SetParent(&crane), std::invalid_argument);
}

TEST_F(ObjectTest, ReferencesOutliveTheirObjects)
{
    std::unordered_map<Ref<GameObject>, int> score;
    const Ref<GameObject> first = GameObject::Create("First"), second = GameObject::Create("Second");
    score[first] = 1;
    score[second] = 2;
    // A plain reference is kept because the check below makes a new Ref from an object that is
    // already destroyed, which must come out empty.
    GameObject& fallen = *first;
    DestroyNow(fallen);
    EXPECT_FALSE(Ref(fallen)) << "made too late";
    DestroyNow(*GameObject::Create("Third").FindComponent<Transform>()); // refused
    Run(1);
    EXPECT_FALSE(first);
    EXPECT_THROW(first->SetActive(true), MissingReference);
    // An emptied Ref must keep its hash and stay distinct as a key: the entry of the destroyed
    // object remains and the other is still found.
    EXPECT_EQ(score.at(second), 2);
    EXPECT_EQ(score.size(), 2u);
    EXPECT_EQ(log.texts, std::vector<std::string>{"Third can't be without its transform"});

    // A script may make a component before anything carries it.
    Witness& loose = static_cast<Witness&>(*classOf<Witness>->create());
    EXPECT_THROW(loose.GetTransform(), MissingReference);
    EXPECT_EQ(loose.GetClass().name, "Witness");
    // Disabling and destroying a component that no object carries must call nothing, so the diary
    // stays empty.
    loose.SetEnabled(false);
    DestroyNow(loose);
    EXPECT_EQ(diary, "");
}

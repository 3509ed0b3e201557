/*
 * Checks what bodies, triggers and characters report when they touch, and that layers can be kept
 * apart. Toucher listens on an object and adds each hit, entry and exit to the shared diary, so
 * one string shows both what happened and in which order; stays are only counted. The constructor
 * empties the diary and lays the ground, a box named Box. Tests place the objects, run the engine
 * and compare the diary or the positions.
 */
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Listeners.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

namespace
{
// It outlives each test, and touchers of one test all write to it.
std::string diary;

/// Writes down what it touches, and can be told to do something about it.
class Toucher : public Behaviour, public CollisionListener, public TriggerListener
{
public:
    void OnCollision(const Collision& collision) override
    {
        last = collision;
        Write("hits ", *collision.other);
    }
    void OnTriggerEnter(Collider& other) override { Write("in ", other); }
    void OnTriggerStay(Collider&) override { ++stays; }
    void OnTriggerExit(Collider& other) override { Write("out ", other); }

    std::function<void()> act;
    Collision last;
    int stays = 0;

private:
    void Write(const char* what, const Collider& other)
    {
        // The entry is written before act runs, because act may destroy this very object.
        diary += what + other.GetGameObject().name + " ";
        if (act)
            act();
    }
};

class ContactTest : public testing::Test, protected TestWorld
{
protected:
    ContactTest()
    {
        Register<Toucher>();
        diary.clear();
        AddBox({0, -1, 0}, {50, 2, 50});
    }

    static Rigidbody& AddBall(const char* name, const Vector3& position, Layer layer = Layer::Scenery)
    {
        return Add<SphereCollider>(name, position, layer).GetGameObject().AddComponent<Rigidbody>();
    }
    template <class T>
    static Toucher& AddZone(const Vector3& position)
    {
        auto& zone = Add<T>("Zone", position);
        zone.isTrigger = true;
        zone.Refresh();
        // The type of zone depends on T, so the word template is needed for the compiler to read
        // what follows as a call with a type argument.
        return zone.GetGameObject().template AddComponent<Toucher>();
    }
};
} // namespace

TEST_F(ContactTest, BothSidesHearOfAFirstTouch)
{
    Rigidbody& ball = AddBall("Ball", {0, 3, 0}, Layer::Vehicle);
    Toucher& toucher = ball.GetGameObject().AddComponent<Toucher>();
    Engine::Run(3);
    // The ball lies on the ground for most of the three seconds, yet there is one entry: a lasting
    // touch is not told again.
    EXPECT_EQ(diary, "hits Box ");
    // A fall of 2.5 m ends at sqrt(2 * 9.81 * 2.5) = 7 metres a second. The sign is that of the
    // ball's motion against the box, and the normal points from the box to the ball.
    EXPECT_NEAR(toucher.last.relativeVelocity.y, -7, 0.3f) << "from before the touch";
    EXPECT_NEAR(toucher.last.normal.y, 1, 0.01f);
    EXPECT_EQ(toucher.last.other->GetLayer(), Layer::Scenery);
}

TEST_F(ContactTest, TriggersTellWhoComesStaysAndGoes)
{
    Toucher& zone = AddZone<BoxCollider>({0, 1, 5});
    Rigidbody& ball = AddBall("Ball", {0, 1, 0}, Layer::Vehicle);
    ball.useGravity = false;
    ball.SetVelocity({0, 0, 5});
    auto& hitbox = Add<CapsuleCollider>("Hitbox", {9, 1, 0}, Layer::Hitbox);
    auto& walker = Add<CharacterController>("Walker", {-9, 1, 0}, Layer::Player);
    Engine::Run(2);
    EXPECT_EQ(diary, "in Ball out Ball ") << "the ground doesn't count";
    // The ball touches the zone from z 4 to z 6, as half a metre of each adds up on both sides:
    // 0.4 seconds or 24 steps.
    EXPECT_NEAR(zone.stays, 24, 3) << "2 metres at 5 a second";

    hitbox.GetTransform().SetPosition({0, 1, 5});
    walker.GetTransform().SetPosition({0, 1, 5});
    Engine::Run(0.1f);
    DestroyNow(hitbox.GetGameObject());
    walker.SetEnabled(false);
    Engine::Run(0.1f);
    // Switching the walker off counts as leaving, destroying the hitbox does not.
    EXPECT_EQ(diary, "in Ball out Ball in Walker in Hitbox out Walker ") << "the dead don't leave";
}

TEST_F(ContactTest, ListenersMayEndAnything)
{
    LogRecorder log;
    Toucher& zone = AddZone<SphereCollider>({0, 0.5f, 0});
    std::vector<Ref<GameObject>> balls;
    for (int i = 0; i < 30; ++i)
    {
        // The balls are 0.7 m apart but 1 m wide, so neighbours overlap from the start.
        Rigidbody& ball = AddBall("Ball", {0.1f * (i % 3), 1.0f + i * 0.7f, 0});
        balls.push_back(ball.GetGameObject());
        if (i % 2)
            ball.GetGameObject().AddComponent<FixedJoint>().ConnectTo(
                balls[i - 1]->GetComponent<Rigidbody>());
        Toucher& toucher = ball.GetGameObject().AddComponent<Toucher>();
        // The number is captured by value, as i changes with the loop. Ball 0 ends itself, 1 and
        // 7, so bodies, joints and listeners vanish while touches are still being told.
        toucher.act = [&balls, i] {
            for (const int other : {i, (i + 1) % 30, (i + 7) % 30})
                if (balls[other])
                    DestroyNow(*balls[other]);
        };
    }
    zone.act = [&] { DestroyNow(zone.GetGameObject()); };
    Engine::Run(8);
    EXPECT_LT(std::ranges::count_if(balls, [](const auto& ball) { return static_cast<bool>(ball); }), 10);
    // The text is read only if the check fails, so an empty list is not indexed.
    EXPECT_TRUE(log.texts.empty()) << log.texts[0];
}

TEST_F(ContactTest, LayersThatAreSetApartPassThroughEachOther)
{
    Physics::SetLayersCollide(Layer::Scenery, Layer::Vehicle, false);
    const Rigidbody &ghost = AddBall("Ghost", {0, 2, 0}, Layer::Vehicle),
                    &ball = AddBall("Ball", {3, 2, 0}, Layer::Kickable);
    Engine::Run(2);
    // The setting belongs to Physics and not to an object of this test, and other tests here need
    // vehicles to hit the ground, so it is put back.
    Physics::SetLayersCollide(Layer::Scenery, Layer::Vehicle, true);
    EXPECT_LT(ghost.GetPosition().y, -5);
    EXPECT_NEAR(ball.GetPosition().y, 0.5f, 0.02f);
}

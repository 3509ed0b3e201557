/*
 * Keeps the one Bullet world and leads it through a step: bodies and joints prepare, Bullet moves
 * everything once, poses go back to the scene, and collisions and triggers are reported. The world
 * is made when first needed and dropped once it holds no proxies or joints, so no reference to it
 * may be kept across Remove or RemoveGround. Moving bodies join the world in full, while ground
 * enters the broadphase alone. User pointers lead back from a body to its Rigidbody and from a
 * shape to its Collider.
 */
#include "engine/physics/Simulation.h"

#include "engine/physics/ColliderTree.h"
#include "engine/physics/DrivenJoint.h"
#include "engine/physics/GroundContact.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Listeners.h"
#include "engine/physics/Meeting.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Triggers.h"
#include "engine/scene/Active.h"
#include "engine/scene/Guard.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include <memory>
#include <vector>

namespace
{
/// Thousands of bodies inside each other would fill the memory with pairs, and no step would end.
struct PairLimit : btOverlapFilterCallback
{
    explicit PairLimit(btOverlappingPairCache& pairs) : pairs(pairs) { pairs.setOverlapFilterCallback(this); }

    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override
    {
        constexpr int most = 50'000; // fifty tanks in a hundred ragdolls have a tenth of it
        const int groups = a->m_collisionFilterGroup | b->m_collisionFilterGroup;
        // Both limits are held against the same total: at 50,000 pairs, new ones between moving
        // bodies are refused, while those with static things are accepted up to 200,000.
        const int room = groups & btBroadphaseProxy::StaticFilter ? 4 * most : most; // all need the ground
        return a->m_collisionFilterGroup & b->m_collisionFilterMask &&
               b->m_collisionFilterGroup & a->m_collisionFilterMask && pairs.getNumOverlappingPairs() < room;
    }

    btOverlappingPairCache& pairs;
};

struct BulletWorld
{
    BulletWorld()
    {
        bullet.setGravity({0, 0, 0}); // bodies see to their own
        // Boxes of sleeping objects are not refreshed by the step, so code that moves or reshapes
        // one must update its box itself, as MoveGround and ForgetContacts do.
        bullet.setForceUpdateAllAabbs(false);
        broadphase.m_fupdates = 0; // tidies up what rests bit by bit, not a hundredth of it in every step
    }

    // The order matters: each member is built from those above it, and destruction runs backwards,
    // so the world goes before what it points to.
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    PairLimit limit{*broadphase.getOverlappingPairCache()};
    SoftJointSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};
};

/// Never destroyed: objects of the scene may outlive the program's statics.
std::unique_ptr<BulletWorld>& FindWorld()
{
    // The inner pointer is null before the first GetWorld and after EndIfEmpty, which lets Step
    // skip Bullet when there is nothing to simulate.
    static auto& world = *new std::unique_ptr<BulletWorld>;
    return world;
}

Collider* GetCollider(const btCollisionShape& shape)
{
    return static_cast<Collider*>(shape.getUserPointer()); // none: several, each with its own layer
}

// A compound passes here unchecked; its children are compared one pair at a time through the
// compound callbacks set in GetWorld.
bool MayTouch(const btCollisionShape* a, const btCollisionShape* b)
{
    const Collider *first = GetCollider(*a), *second = GetCollider(*b);
    return !first || !second || Physics::DoLayersCollide(first->GetLayer(), second->GetLayer());
}

// Runs for every overlapping pair in the broadphase and spares those whose layers ignore each
// other the exact test.
void Approach(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info)
{
    const auto shape = [](const btBroadphaseProxy* proxy) {
        return static_cast<btCollisionObject*>(proxy->m_clientObject)->getCollisionShape();
    };
    const btCollisionShape *const a = shape(pair.m_pProxy0), *const b = shape(pair.m_pProxy1);
    if (MayTouch(a, b))
        btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}
} // namespace

btDiscreteDynamicsWorld& Simulation::GetWorld()
{
    std::unique_ptr<BulletWorld>& world = FindWorld();
    if (!world)
    {
        world = std::make_unique<BulletWorld>();
        world->dispatcher.setNearCallback(Approach);
        GroundContact::Install(world->dispatcher);
        gCompoundChildShapePairCallback = gCompoundCompoundChildShapePairCallback = MayTouch;
    }
    return world->bullet;
}

void Simulation::Step(float seconds)
{
    ColliderTree::Prepare();
    EachActive<Rigidbody>([&](Rigidbody& body) { body.BeforeStep(seconds); });
    Joint::BeforeStep();
    // Asked only now, because a body's BeforeStep may have created the world by adding itself.
    if (FindWorld())
    {
        GetWorld().stepSimulation(seconds, 0); // exactly one step, no interpolation
        WritePoses(seconds);
        ReportCollisions();
    }
    Triggers::Report();
}

// Writing a parent's pose carries its children along, although Bullet has already placed them.
// Each pass puts such bodies back where Bullet has them, which may in turn carry bodies below
// them, so it repeats until none has moved. Kinematic bodies stay where their parent took them.
void Simulation::WritePoses(float seconds)
{
    EachActive<Rigidbody>([&](Rigidbody& body) { body.AfterStep(seconds); });
    for (bool again = true; again;) // bodies below others were carried along, and go back
    {
        again = false;
        EachActive<Rigidbody>([&](Rigidbody& body) {
            if (!body.hasMoved || body.isKinematic)
                return;
            body.WritePose();
            again = true;
        });
    }
}

Simulation::Side::Side(const btCollisionObject& object, int part)
    : body(static_cast<Rigidbody*>(object.getUserPointer()))
{
    // Ground bodies get no user pointer, so a missing one means ground, whose shape names the
    // collider.
    if (!body)
        collider = GetCollider(*object.getCollisionShape());
    else
        collider = body->parts.size() == 1 ? body->parts[0].collider : body->parts.at(part).collider;
}

Vector3 Simulation::Side::GetVelocity(const Vector3& point) const
{
    // By now the solver has changed the velocities, so the impact is measured with those kept from
    // before the step. Ground counts as still.
    return body ? body->GetVelocityBeforeStep(point) : Vector3();
}

Ref<CollisionListener> Simulation::Side::FindListener() const
{
    // A body's listener is looked up on the body's own object, even if the collider that was
    // touched sits on another.
    return (body ? body->GetGameObject() : collider->GetGameObject()).FindComponent<CollisionListener>();
}

/// Tells the components beside both sides of every first touch.
void Simulation::ReportCollisions()
{
    struct Event
    {
        Ref<CollisionListener> listener;
        Ref<Collider> on;
        Collision collision;
    };
    std::vector<Event> events; // told last, since listeners may end anything

    btDispatcher& dispatcher = *GetWorld().getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& pair = *dispatcher.getManifoldByIndexInternal(i);
        // A contact's lifetime grows with every refresh, so 2 or more means that the touch is an
        // old one, already told.
        if (pair.getNumContacts() == 0 || pair.getContactPoint(0).getLifeTime() > 1)
            continue;
        const btManifoldPoint& touch = pair.getContactPoint(0);
        const Side a(*pair.getBody0(), touch.m_index0), b(*pair.getBody1(), touch.m_index1);
        const Vector3 point = FromBullet(touch.getPositionWorldOnB()),
                      normal = FromBullet(touch.m_normalWorldOnB);
        // If a falls at 5 onto b, its listener gets the normal (0, 1, 0) and the approach (0, -5,
        // 0); the listener of b gets both reversed.
        const Vector3 approach = a.GetVelocity(point) - b.GetVelocity(point);
        if (const auto listener = a.FindListener())
            events.push_back({listener, a.collider, {point, normal, approach, b.collider}});
        if (const auto listener = b.FindListener())
            events.push_back({listener, b.collider, {point, -normal, -approach, a.collider}});
    }
    for (const Event& event : events)
        if (event.listener && event.on && event.collision.other)
            Guard(*event.on, "OnCollision", [&] { event.listener->OnCollision(event.collision); });
}

void Simulation::Add(btRigidBody& body)
{
    // Bullet picks the collision group by whether the body is kinematic at this moment. That is
    // why Rigidbody::Weigh takes a body out before changing the flag, and BeforeStep adds it
    // again.
    GetWorld().addRigidBody(&body);
}

void Simulation::Remove(btRigidBody& body)
{
    if (!body.isInWorld())
        return;
    // Must come before the removal, which also discards the contacts that tell who the neighbours
    // are.
    DropNeighbours(body);
    GetWorld().removeRigidBody(&body);
    EndIfEmpty();
}

/// Whatever lies on it must fall.
void Simulation::DropNeighbours(const btRigidBody& body)
{
    btDispatcher& dispatcher = *GetWorld().getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& pair = *dispatcher.getManifoldByIndexInternal(i);
        // Sleeping bodies would otherwise hang in the air. A plain activate leaves static and
        // kinematic objects alone.
        if (pair.getNumContacts() > 0 && (pair.getBody0() == &body || pair.getBody1() == &body))
            (pair.getBody0() == &body ? pair.getBody1() : pair.getBody0())->activate();
    }
}

/// So that every level starts like the first one.
void Simulation::EndIfEmpty()
{
    // Needs an existing world. Proxies are counted rather than the world's objects because ground
    // is not in that list; the two sets are the broadphase's trees.
    const BulletWorld& world = *FindWorld();
    if (world.broadphase.m_sets[0].empty() && world.broadphase.m_sets[1].empty() &&
        world.bullet.getNumConstraints() == 0)
        FindWorld().reset();
}

void Simulation::ForgetContacts(btRigidBody& body)
{
    if (!body.isInWorld())
        return;
    btDiscreteDynamicsWorld& world = GetWorld();
    // Dropping the pairs discards their cached contacts; the box is then refreshed at once to fit
    // the new shape.
    world.getPairCache()->cleanProxyFromPairs(body.getBroadphaseHandle(), world.getDispatcher());
    world.updateSingleAabb(&body);
}

void Simulation::AddGround(Collider& collider)
{
    // A mass of zero makes the body static.
    collider.ground = std::make_unique<btRigidBody>(0, nullptr, collider.shape.get());
    collider.ground->setWorldTransform(ToBullet(collider.form.center, collider.form.rotation));
    collider.ground->setFriction(collider.friction);
    collider.ground->setRestitution(collider.bounciness);
    collider.ground->setActivationState(ISLAND_SLEEPING);

    // Bodies find it all the same. Bullet goes through the world's own list several times a step.
    btDiscreteDynamicsWorld& world = GetWorld();
    btVector3 low, high;
    collider.shape->getAabb(collider.ground->getWorldTransform(), low, high);
    // With no entry in the world's list, the box and proxy are made by hand. The mask takes
    // everything except the static group, so pieces of ground never pair with each other.
    collider.ground->setBroadphaseHandle(world.getBroadphase()->createProxy(
        low, high, collider.shape->getShapeType(), collider.ground.get(), btBroadphaseProxy::StaticFilter,
        btBroadphaseProxy::AllFilter ^ btBroadphaseProxy::StaticFilter, world.getDispatcher()));
}

void Simulation::MoveGround(Collider& collider)
{
    collider.ground->setWorldTransform(ToBullet(collider.form.center, collider.form.rotation));
    // The step does not visit ground, so its box would stay at the old place without this.
    GetWorld().updateSingleAabb(collider.ground.get());
}

void Simulation::RemoveGround(Collider& collider)
{
    // Neighbours are woken while their contacts still exist, and the proxy goes before the body it
    // points to. EndIfEmpty comes last, as it may destroy the world.
    DropNeighbours(*collider.ground);
    btDiscreteDynamicsWorld& world = GetWorld();
    world.getPairCache()->cleanProxyFromPairs(collider.ground->getBroadphaseHandle(), world.getDispatcher());
    world.getBroadphase()->destroyProxy(collider.ground->getBroadphaseHandle(), world.getDispatcher());
    collider.ground.reset();
    EndIfEmpty();
}

// Considers only colliders that have a ground body and whose layer collides with the given one.
// The direction should have length one for reach to be a distance. Each hit shortens
// nearest.distance, which also bounds the walk.
std::optional<RaycastHit> Simulation::FindGround(const Ray& ray, float reach, Layer layer)
{
    Meeting nearest{reach};
    ColliderTree::EachAlong(BoxRay(ray), nearest.distance, allLayers, [&](const Collider& collider) {
        if (collider.ground && Physics::DoLayersCollide(layer, collider.GetLayer()))
            collider.Meet(ray, nearest);
    });
    return nearest.collider ? std::optional(nearest.GetHit()) : std::nullopt;
}

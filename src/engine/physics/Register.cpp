/*
 * Makes the physics components known to the scene and has Physics::Step called at the world's
 * physics moment. Collider is registered ahead of MeshCollider, which derives from it.
 */
#include "engine/physics/Register.h"

#include "engine/physics/CharacterController.h"
#include "engine/physics/Joint.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"

void RegisterPhysicsClasses()
{
    Register<Rigidbody>();
    Register<Collider>();
    Register<BoxCollider>();
    Register<SphereCollider>();
    Register<CapsuleCollider>();
    Register<MeshCollider>();
    Register<TerrainCollider>();
    Register<CharacterController>();
    Register<WheelCollider>();
    Register<Joint>();
    Register<FixedJoint>();
    Register<HingeJoint>();
    Register<ConfigurableJoint>();
    World::At(Moment::Physics, Physics::Step);
}

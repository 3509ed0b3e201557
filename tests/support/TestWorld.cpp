/*
 * Starts the engine alone, without loading a level, and clears the world when the test is done.
 */
#include "support/TestWorld.h"

#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/scene/World.h"

TestWorld::TestWorld()
{
    Engine::Start(InProject("content"));
}

TestWorld::~TestWorld()
{
    World::Clear();
}

BoxCollider& TestWorld::AddBox(const Vector3& position, const Vector3& size, const Vector3& angles)
{
    // Add has already woken the box; scale and rotation follow.
    auto& box = Add<BoxCollider>("Box", position);
    box.GetTransform().SetLocalScale(size);
    box.GetTransform().SetRotation(Quaternion::Euler(angles));
    return box;
}

/*
 * Moves a character controller against boxes and checks where it stops, slides, climbs or is
 * pushed to. Nothing here runs the engine: each call of Move takes effect at once, so a loop of
 * moves stands for the frames of a game. The constructor lays ground with its top at height 0, and
 * AddCharacter puts a walker's feet at the given position. Walk then gives the common measure, 6 m
 * ahead if nothing is in the way.
 */
#include "support/TestWorld.h"

#include "engine/physics/CharacterController.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace
{
class CharacterTest : public testing::Test, protected TestWorld
{
protected:
    CharacterTest() { AddBox({0, -1, 0}, {100, 2, 100}); }

    static void SetHeight(CharacterController& character, float height)
    {
        character.height = height;
        // With the centre at half the height, the transform marks the feet, so a new height moves
        // only the head.
        character.center = {0, height / 2, 0};
        character.Refresh();
    }

    static CharacterController& AddCharacter(const Vector3& position)
    {
        auto& character = Add<CharacterController>("Walker", position, Layer::Player);
        character.radius = 0.4f;
        SetHeight(character, 1.7f);
        return character;
    }

    /// Two seconds at 3 metres a second, pulled down as a game would.
    static Vector3 Walk(CharacterController& character)
    {
        // Each move goes 0.05 m ahead and 0.083 m down; the downward part presses it to the
        // ground, so IsGrounded can be asked afterwards.
        for (int i = 0; i < 120; ++i)
            character.Move({0, -5 / 60.0f, 3 / 60.0f});
        return character.GetTransform().GetPosition();
    }
};
} // namespace

TEST_F(CharacterTest, GetsPastWhatItCanAndNoFurther)
{
    struct Case
    {
        const char* ahead;
        Vector3 position, size, angles;
        Vector3 end;
    };
    // Ends follow from the radius of 0.4. The wall's face is at 3.5, so it stops at 3.1. The
    // slanted wall is met at z 2.73, and half of the remaining 3.27 m goes to each axis. Kerbs of
    // 0.25 and 0.4 lie on either side of what it can step up. On the ramp the surface is at 1.155
    // under z 6, and the round foot rests 0.06 higher. The beam's lower edge, 0.2 above the centre
    // of the round head, stops it sqrt(0.16 - 0.04) = 0.35 m before 2.8.
    const Case cases[] = {
        {"nothing", {0, -5, 0}, {1, 1, 1}, {}, {0, 0, 6}},
        {"a wall", {0, 1, 4}, {10, 2, 1}, {}, {0, 0, 3.1f}},
        {"a wall that it slides along", {0, 1, 4}, {20, 2, 1}, {0, 45, 0}, {-1.65f, 0, 4.35f}},
        {"a kerb", {0, 0.125f, 5}, {10, 0.25f, 6}, {}, {0, 0.25f, 6}},
        {"a kerb too high", {0, 0.2f, 5}, {10, 0.4f, 6}, {}, {0, 0, 1.6f}},
        {"a ramp", {0, 0, 5}, {10, 1, 14}, {-30, 0, 0}, {0, 1.2f, 6}},
        {"a ramp too steep", {0, 0, 4}, {10, 1, 14}, {-60, 0, 0}, {0, 0, 3.2f}},
        {"a low beam", {0, 1.7f, 3}, {10, 0.4f, 0.4f}, {}, {0, 0, 2.45f}},
    };
    for (const Case& row : cases)
    {
        Collider& obstacle = AddBox(row.position, row.size, row.angles);
        CharacterController& character = AddCharacter({0, 0.1f, 0});
        EXPECT_LT(Distance(Walk(character), row.end), 0.05f) << row.ahead;
        EXPECT_TRUE(character.IsGrounded()) << row.ahead;
        DestroyNow(obstacle.GetGameObject());
        DestroyNow(character.GetGameObject());
    }
}

TEST_F(CharacterTest, CrouchesJumpsAndMakesWay)
{
    AddBox({0, 1.7f, 3}, {10, 0.4f, 2});
    CharacterController& character = AddCharacter({0, 0, 0});
    // The beam's underside is at 1.5, too low for 1.7 but not for 1.1.
    SetHeight(character, 1.1f);
    EXPECT_NEAR(Walk(character).z, 6, 0.05f);

    // The door reaches to x 0.3 and the character to 0.4, so the upward move must also shift it
    // 0.1 m aside.
    AddBox({0.8f, 1, 6}, {1, 2, 1}); // a door that has closed on it
    character.Move({0, 0.5f, 0});
    const Vector3 end = character.GetTransform().GetPosition();
    EXPECT_FALSE(character.IsGrounded());
    EXPECT_NEAR(end.y, 0.5f, 0.05f);
    EXPECT_NEAR(end.x, -0.1f, 0.03f);
}

TEST_F(CharacterTest, StaysInWhatHasClosedOnItUntilItWalksOut)
{
    struct Case
    {
        const char* what;
        Vector3 position, size;
        float feet = 0;
    };
    // The walls leave a gap of 0.5 m for a body 0.8 m wide, and the ceiling at 1.4 cuts 0.3 m into
    // the head. In both it must stay put. The last row starts 1.5 m down in ground 2 m thick and
    // must come up to the surface; its boxes are far off.
    for (const Case& row : {Case{"walls on both sides", {0.75f, 1, 0}, {1, 2, 1}},
                            Case{"a ceiling at its head", {0.75f, 2.4f, 0}, {4, 2, 4}},
                            Case{"nothing but the ground, deep in it", {20, 0, 0}, {1, 1, 1}, -1.5f}})
    {
        SCOPED_TRACE(row.what);
        Collider& right = AddBox(row.position, row.size);
        Collider& left = AddBox({-row.position.x, row.position.y, 0}, row.size);
        CharacterController& character = AddCharacter({0, row.feet, 0});
        for (int i = 0; i < 60; ++i)
            character.Move({0, -0.05f, 0});
        EXPECT_LT(Length(character.GetTransform().GetPosition()), 0.05f);
        EXPECT_LT(Distance(Walk(character), {0, 0, 6}), 0.5f);
        // The list names its type because the three pointers differ in theirs.
        for (Component* const component : std::initializer_list<Component*>{&right, &left, &character})
            DestroyNow(component->GetGameObject());
    }
}

TEST_F(CharacterTest, StandsOnWhatItHardlyTouches)
{
    for (const float depth : {0.0f, 0.0003f, 0.0009f, 0.003f})
    {
        CharacterController& character = AddCharacter({0, -depth, 0});
        // One move of a whole metre must still stop at the ground, even when it begins touching it
        // or slightly inside.
        character.Move({0, -1, 0}); // with few pictures a second
        EXPECT_NEAR(character.GetTransform().GetPosition().y, 0, 0.02f) << depth;
        DestroyNow(character.GetGameObject());
    }
}

TEST_F(CharacterTest, IsNotPressedThroughThinGround)
{
    AddBox({0, 2, 0}, {6, 0.02f, 6});
    CharacterController& character = AddCharacter({0, 2.02f, 0});
    SetHeight(character, 0.8f);
    // Between the plate's top at 2.01 and the car's underside at 2.3 there are 0.29 m for a
    // character of 0.8. It can't fit, yet must not give way downwards, where 60 moves would carry
    // it to the ground below.
    AddBox({0, 2.8f, 0}, {4, 1, 4}); // a car, while it lies
    for (int i = 0; i < 60; ++i)
        character.Move({0, -0.05f, 0});
    EXPECT_NEAR(character.GetTransform().GetPosition().y, 2, 0.05f);
}

/*
 * Pins timers, mean filters and springs to exact numbers. The tests set the shared Time by hand
 * instead of waiting, so what one leaves there is seen by the next.
 */
#include "core/MeanFilter.h"
#include "core/Spring.h"
#include "core/TimedAction.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

TEST(TimedAction, IsDoneOneQuestionLate)
{
    TimedAction action(2);
    EXPECT_TRUE(action.Done()) << "never started";
    const double start = Time::now;
    action.Start();
    Time::now = start + 1.9;
    EXPECT_FALSE(action.Done());
    EXPECT_NEAR(action.Ratio(), 0.95f, 1e-5f);
    EXPECT_NEAR(action.Remaining(), 0.1f, 1e-5f);
    Time::now = start + 2;
    // The order of these questions matters, because asking Done changes its answer: TrueDone says
    // yes at 2 seconds, Done says no once more and only then yes.
    EXPECT_TRUE(action.TrueDone());
    EXPECT_FALSE(action.Done());
    EXPECT_TRUE(action.Done());
    Time::now = start + 5;
    EXPECT_NEAR(action.Remaining(), -3, 1e-5f);
    EXPECT_NEAR(action.Elapsed(), 5, 1e-5f);
    EXPECT_EQ(action.Ratio(), 1);

    action.StartLifetime(4);
    Time::now = start + 6;
    EXPECT_NEAR(action.Ratio(), 0.25f, 1e-5f);
    action.Stop();
    EXPECT_TRUE(action.Done());
    // No lifetime at all counts as finished, not as a division by zero.
    action.StartLifetime(0);
    EXPECT_EQ(action.Ratio(), 1);
}

TEST(TimedAction, RunsOnTheClockItWasGiven)
{
    TimedAction game(0.5f), real(0.5f, true);
    game.Start();
    real.Start();
    // The 60 frames last a second, twice what either action needs, but at a scale of 0 only the
    // real clock moves on.
    Time::scale = 0;
    for (int i = 0; i < 60; ++i)
        World::RunFrame(1 / 60.0f);
    Time::scale = 1;
    EXPECT_FALSE(game.TrueDone());
    EXPECT_TRUE(real.TrueDone());
}

TEST(MeanFilter, StartsFullOfZeros)
{
    MeanFilter filter(4);
    // Four places start at 0, so the first 8 gives 8 / 4 = 2, and the mean is full from the fourth
    // on.
    for (const float mean : {2, 4, 6, 8, 8})
        EXPECT_EQ(filter.Tick(8), mean);
    MeanFilterVector3 none(-3);
    EXPECT_EQ(none.Tick({1, 2, 3}), Vector3(1, 2, 3));
}

TEST(Spring, StopsAtItsBoundsAndKeepsItsVelocity)
{
    Time::delta = 0.1f;
    Spring free(0, 0, {-1, -1, -1}, {1, 1, 1}, 4);
    free.AddVelocity({0, 2, 0});
    free.Update();
    EXPECT_NEAR(free.position.y, 0.2f, 1e-5f);
    for (int i = 0; i < 10; ++i)
        free.Update();
    // Eleven updates of 0.2 would reach 2.2, but the bound holds it at 1.
    EXPECT_EQ(free.position, Vector3(0, 1, 0));
    EXPECT_EQ(free.velocity, Vector3(0, 2, 0));

    Spring damped(100, 10, {-1, -1, -1}, {1, 1, 1}, 8);
    damped.AddVelocity({5, 0, 0});
    damped.Update();
    EXPECT_GT(damped.position.x, 0.1f);
    for (int i = 0; i < 50; ++i)
        damped.Update();
    EXPECT_LT(Length(damped.position), 0.001f);
}

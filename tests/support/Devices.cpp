/*
 * Steers one vehicle for a test by keys, by stick axes or by two thumbs, behind the same Hands
 * interface. TakeSeat comes first, since it lays the ground and creates the vehicle that MakeHands
 * needs. The stick and the thumbs replace Go and Turn alone, so that deeds and clicks still pass
 * through the keys and mouse of KeyHands. Go sets something that lasts until the next Go, while
 * Turn also runs a sixtieth of a second.
 */
#include "support/Devices.h"

#include "support/PlayedLevel.h"

#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

namespace
{
/// With a joystick, or a gamepad. Its left stick drives, or leans an aircraft, which the right one turns and
/// lifts.
class StickHands : public KeyHands
{
public:
    explicit StickHands(bool flies) : flies(flies) {}
    ~StickHands() override
    {
        // Both sticks return to the middle, so that no push outlives these hands; Turn runs the
        // frame in which the zeros arrive.
        Go({});
        Turn({});
    }

    void Go(const Vector2& way) override
    {
        // Ahead is {0, 1}: -1 on axis 4 for an aircraft, +1 on axis 1 for anything else.
        Push(flies ? 3 : 0, way.x);
        Push(flies ? 4 : 1, flies ? -way.y : way.y); // the right one counts downwards
    }
    void Turn(const Vector2& degrees) override
    {
        // The numbers are deflections here, not angles. On the ground these are the axes of Go as
        // well, so the later call wins.
        Push(0, degrees.x);
        Push(1, degrees.y);
        TestLevel::Run(1 / 60.0f);
    }

private:
    static void Push(int axis, float value)
    {
        Input::Inject({.kind = InputEvent::Stick, .number = axis, .value = value});
    }

    bool flies;
};

/// With two thumbs: one turns and lifts it, the other leans it.
class ThumbHands : public KeyHands
{
public:
    ThumbHands() { Thumb::ShowControls(); }

    void Go(const Vector2& way) override
    {
        if (way == Vector2())
            return stick.Lift();
        constexpr float reach = 60; // pixels
        stick.Press(Thumb::Find("Stick") + way * reach);
    }
    void Turn(const Vector2& degrees) override
    {
        constexpr Vector2 pixels{12.8f, 7.2f}, middle{800, 420}; // for each degree
        constexpr float room = 180;
        place = place + degrees * pixels;
        // The thumb slides on from where it was until its room is used up: from the middle, 14
        // degrees to the right are 179.2 pixels and still a press, 15 are 192 and lift it.
        if (Distance(Vector3(place.x, place.y, 0), Vector3(middle.x, middle.y, 0)) < room)
            pad.Press(place);
        else
        {
            pad.Lift(); // and begins again
            place = middle;
        }
        TestLevel::Run(1 / 60.0f);
    }

private:
    Thumb stick{1}, pad{2};
    Vector2 place{800, 420};
};
} // namespace

std::unique_ptr<Hands> MakeHands(Device device, const Vehicle& vehicle)
{
    if (device == Device::Stick)
        return std::make_unique<StickHands>(vehicle.IsAircraft());
    if (device == Device::Fingers)
        return std::make_unique<ThumbHands>();
    return std::make_unique<KeyHands>();
}

float Press(float wish, float least)
{
    // The limit itself doesn't count: with 0.2 as least, 0.3 gives 1, -0.3 gives -1 and 0.2 gives
    // 0.
    return wish > least ? 1.0f : wish < -least ? -1.0f : 0.0f;
}

Vehicle& TakeSeat(PlayedLevel& level, const std::string& kind, const Vector3& place)
{
    GameObject& land = GameObject::Create("Land");
    land.GetTransform().SetPosition({0, -1, 0});
    land.GetTransform().SetLocalScale({4000, 2, 4000});
    land.AddComponent<BoxCollider>();
    Vehicle& vehicle = Instantiate(Content::Get<Vehicle>("vehicles/" + kind), {.position = place});
    // The vehicle gets a second to settle before he enters, and he half a second in the seat
    // before the test goes on.
    TestLevel::Run(1);
    level.soldier->EnterSeat(vehicle.seats.at(0), true);
    TestLevel::Run(0.5f);
    return vehicle;
}

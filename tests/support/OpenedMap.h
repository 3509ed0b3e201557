#pragma once

#include "support/TestLevel.h"

#include "engine/input/KeyCode.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

struct MapDescriptorDataV1;

/// A map that is open in the editor, and a map maker who has mouse and keys.
class OpenedMap
{
public:
    explicit OpenedMap(const MapDescriptorDataV1& map);
    explicit OpenedMap(const std::string& file); // or a level of the game
    ~OpenedMap();
    OpenedMap(const OpenedMap&) = delete;

    static void ChooseNewLand(const std::string& size); // as somebody does who has no map yet
    static void Run(int frames = 1);
    static void Tap(KeyCode key, KeyCode modifier = KeyCode::None);
    static void MoveTo(const Vector2& pixel);
    static void Click(const Vector2& pixel, KeyCode modifier = KeyCode::None);
    static void Press(const std::string& widget, KeyCode modifier = KeyCode::None);
    static void Drag(const Vector2& from, const Vector2& to, KeyCode modifier = KeyCode::None);
    static void Write(const std::string& field, const std::string& text); // in place of what it says
    static Vector2 GetPixel(const Vector3& place);                        // where it is on the screen
    static Vector2 GetPixel(const std::string& widget); // below the editor's canvas: "Tools Menu/Tools/Move"
    static void LookAt(const Vector3& place, float away = 30); // from the south, above
    static std::string Print();                                // the map, as a file would have it

    LogRecorder log;

private:
    void Open(const std::string& file);
};

#pragma once

#include "engine/math/EndlessPlane.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

class Selectable;

/// What the map maker wants in this frame. Nobody else in the editor reads keys or the mouse.
class MeInput : public Behaviour
{
public:
    enum class CameraSpeed
    {
        Normal,
        Slow,
        Fast
    };
    static constexpr float ROTATE_CAMERA_SENSITIVITY = 3, ZOOM_CAMERA_SENSITIVITY = 0.01f;
    static constexpr float MOVE_CAMERA_SPEED_SLOW = 10, MOVE_CAMERA_SPEED_NORMAL = 40,
                           MOVE_CAMERA_SPEED_FAST = 200; // metres per second
    static constexpr float TRANSLATE_OBJECT_SENSITIVITY = 40, SCALE_OBJECT_SENSITIVITY = 10;
    static constexpr float ROTATE_OBJECT_SENSITIVITY = 5; // degrees for 20 pixels

    void Awake() override { instance = *this; }
    void Update() override;

    Vector3 MoveCameraDirection() const { return Normalize(moveCameraDirection); }
    float MoveCameraSpeed() const;
    bool IsFocusOnUI(const Selectable& widget) const; // or the pointer is over any of them

    Ray CursorToSceneRay() const;
    EndlessPlane CameraFacingPlane(const Vector3& inPoint) const;
    /// Where the cursor points to on a plane; in front of the eye even if that lies behind it.
    Vector3 ProjectCursorToPlane(const Vector3& normal, const Vector3& inPlane) const;

    static inline Ref<MeInput> instance;

    bool mouseOverUI = false, uiFocused = false; // then keys belong to a widget
    bool rotateCamera = false, moveCamera = false;
    CameraSpeed cameraSpeed = CameraSpeed::Normal;
    Vector3 moveCameraDirection; // each axis -1, 0 or 1
    bool clickInScene = false, dragObjectInScene = false;
    Vector2 rotateCameraAxis, dragObjectInSceneAxis; // the mouse's motion: 1 is 20 pixels
    bool snapToGridModifier = false, snapToGroundModifier = false, addToSelectionModifier = false,
         multiPlaceModifier = false, lowerTerrainModifier = false, sampleTerrainModifier = false;
    bool deleteSelectedObjects = false, undoAction = false, redoAction = false, copySelection = false,
         cutSelection = false, paste = false, duplicateSelection = false, quickSave = false,
         takePhoto = false;
    float zoomPhoto = 0; // steps of the wheel
    bool dragCursorOnUI = false, clickOnUI = false;
    bool wasLastClickInScene = false; // then keys are for what is chosen there, whatever window is open

private:
    void ReadCamera();
    void ReadDrag();
    void ReadModifiers();
    void ReadCommands();
};

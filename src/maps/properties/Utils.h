#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/scene/GameObject.h"

/// What the editor does with trees of objects, and how it writes colours.
class Utils
{
public:
    static std::vector<GameObject*> GetChildren(const GameObject& object);
    static std::vector<GameObject*> GetAllChildren(const GameObject& object); // each before what is below it
    static void SetChildrenActive(const GameObject& object, bool active);
    static void DestroyChildren(const GameObject& object);    // when the frame ends
    static void MoveToLayer(GameObject& object, Layer layer); // with all below it
    static void CopyLocalTransform(const GameObject& from, GameObject& to);
    static Bounds GetBounds(const GameObject& object);      // of all that is seen of it
    static float GetBottomOffset(const GameObject& object); // its lowest point, as it sees it itself

    static std::string ColorToHex(const Color& color); // "#FF8000FF"
    static Color HexToColor(const std::string& hex); // three, six or eight digits; white if there are others
};

template <class T>
T& GetOrCreateComponent(GameObject& object)
{
    const Ref<T> found = object.FindComponent<T>();
    return found ? *found : object.AddComponent<T>();
}

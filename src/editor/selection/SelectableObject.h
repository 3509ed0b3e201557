#pragma once

#include "engine/scene/Behaviour.h"

#include <optional>

struct Ray;

/// What can be done to an object of the editor, and what some objects forbid.
enum class EditorAction
{
    Translate = 1,
    Rotate = 2,
    Scale = 4,
    Delete = 8,
    Clone = 16,
    Place = 32
};

/// Hears that the object to which it belongs has been chosen.
class ISelectedNotify
{
public:
    virtual ~ISelectedNotify() = default;
    virtual void OnSelected() = 0;
    virtual void OnDeselected() = 0;
};

/// Stands in templates whose form isn't what should be clicked.
class SelectableObjectSettings : public Component
{
public:
    static void Describe(Class<SelectableObjectSettings>& type);

    bool addMeshColliders = true; // all that is seen can be clicked
    bool stripColliders = true;   // but not what is only solid
};

/// What can be clicked, chosen and deleted. It has an unseen form of its own on the selectable layer.
class SelectableObject : public Behaviour
{
public:
    static constexpr float RAYCAST_MAX_DISTANCE = 1000; // metres

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    static Ref<SelectableObject> RayCast(const Ray& ray); // ground hides what is behind it

    /// Deleted objects are only hidden.
    bool IsDeleted() const { return !GetGameObject().IsActiveSelf(); }
    void Delete();
    void Undelete();
    void Destroy();

    bool IsActionDisabled(EditorAction action) const
    {
        return (disabledActions & static_cast<int>(action)) != 0;
    }
    void DisableAction(EditorAction action) { disabledActions |= static_cast<int>(action); }

    GameObject& GenerateColliders(const GameObject& source); // as a template looks
    void Scan();                                             // for whoever wants to know of it

    bool IsOutlineEnabled() const;
    void EnableOutline() { SetOutline(true); }
    void DisableOutline() { SetOutline(false); }

private:
    bool MayBeDeleted() const;
    void SetOutline(bool value);
    void NotifyOfSelectionChange();

    int disabledActions = 0;
    Ref<GameObject> container;
    std::optional<std::vector<Ref<ISelectedNotify>>> objectsToNotify; // none: nobody has looked for them
};

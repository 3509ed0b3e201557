#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/types/EnumType.h"

#include <functional>

class Image;

enum class ObjectiveType
{
    Attack,
    Defend,
    Enter,
    Exit,
    Commandeer,
    Custom
};
void Describe(Enum<ObjectiveType>& type);

/// A place or a vehicle that the player can point at to send his squad there.
class SquadOrderPoint : public Behaviour
{
public:
    static void Describe(Class<SquadOrderPoint>& type);

    void Awake() override;
    void OnDestroy() override;

    bool HasOnIssueDelegate() const { return static_cast<bool>(OnIssue); }
    std::string ToString() const;

    ObjectiveType type = ObjectiveType::Attack;
    Ref<Image> image; // lies on the display as soon as there is one
    std::string targetText;
    float maxIssueDistance = 100;  // metres
    std::function<void()> OnIssue; // instead of the usual order
};

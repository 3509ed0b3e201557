/*
 * Links an order point to the image among its children and builds its label from objective and
 * target.
 */
#include "ai/squads/SquadOrderPoint.h"

#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "localisation/Texts.h"

#include <array>

void Describe(Enum<ObjectiveType>& type)
{
    type.Value("Attack", ObjectiveType::Attack)
        .Value("Defend", ObjectiveType::Defend)
        .Value("Enter", ObjectiveType::Enter)
        .Value("Exit", ObjectiveType::Exit)
        .Value("Commandeer", ObjectiveType::Commandeer)
        .Value("Custom", ObjectiveType::Custom);
}

void SquadOrderPoint::Describe(Class<SquadOrderPoint>& type)
{
    type.Field("type", &SquadOrderPoint::type);
    type.Field("targetText", &SquadOrderPoint::targetText);
    type.Field("maxIssueDistance", &SquadOrderPoint::maxIssueDistance);
}

void SquadOrderPoint::Awake()
{
    image = GetGameObject().FindInChildren<Image>(true);
}

void SquadOrderPoint::OnDestroy()
{
    // Removes the image's whole object, not just the component; a point without an image has
    // nothing to remove.
    if (image)
        Destroy(image->GetGameObject());
}

std::string SquadOrderPoint::ToString() const
{
    const std::string target = Texts::GetValue(targetText);
    // Defend has the value 1 and so takes the second key. Custom has no entry and at() would throw
    // for it, so it is sorted out first and shows its target text alone.
    constexpr std::array names{"攻击", "防守", "进入", "离开", "征用"}; // in the order of the types
    return type == ObjectiveType::Custom
               ? target
               : Texts::GetValue(names.at(static_cast<std::size_t>(type))) + " " + target;
}

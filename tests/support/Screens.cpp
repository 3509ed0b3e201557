/*
 * Builds the battle and the deployment screen from their JSON layouts and fills them with one
 * fixed moment of a match. Both hand their map to FillMap, which spreads the soldiers and points
 * of the two tables over it; the battle screen also gets the letters of the points, the kill feed
 * and the bag. Each piece is a template that Add hangs below a named place in the screen and
 * returns, so that the caller can place, colour or label it.
 */
#include "support/Screens.h"

#include "core/TeamPaint.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/Json.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"

namespace
{
struct Point
{
    const char* name;
    float x, y; // on the map, from its upper left corner
    // 0 or 1 for a team; for anything below zero GetTeamColor answers grey.
    int owner;
};
constexpr Point points[] = {{"A", 0.2f, 0.74f, 0},   {"B", 0.38f, 0.5f, 0},  {"C", 0.54f, 0.72f, 0},
                            {"D", 0.62f, 0.38f, -1}, {"E", 0.82f, 0.56f, 1}, {"F", 0.78f, 0.2f, 1}};

struct Soldier
{
    float x, y, heading;
    int team;
    float paleness = 0.2f;
};
constexpr Soldier soldiers[] = {
    {0.44f, 0.55f, 30, 0},  {0.47f, 0.6f, 70, 0}, {0.42f, 0.6f, 40, 0, 0.8f}, {0.39f, 0.57f, 20, 0, 0.8f},
    {0.49f, 0.66f, 90, 0},  {0.3f, 0.66f, 60, 0}, {0.6f, 0.45f, 220, 1},      {0.57f, 0.42f, 200, 1},
    {0.66f, 0.43f, 250, 1}, {0.71f, 0.5f, 230, 1}};

/// Pure blue or red with some white, as the game's code says it.
Color GetTeamColor(int team, float white)
{
    // White fills the two channels that aren't the team's own: team 0 with 0.2 gives {0.2, 0.2,
    // 1}. Grey takes no notice of it.
    return team < 0 ? Color{0.75f, 0.75f, 0.75f, 1}
           : team   ? Color{1, white, white, 1}
                    : Color{white, white, 1, 1};
}

// The path leads from the screen to the new parent and has to exist in the layout. The part is
// both the template to use and the name of what is made.
RectTransform& Add(GameObject& parent, const std::string& path, const std::string& part)
{
    Transform* const place = parent.GetTransform().FindChild(path);
    GameObject& made = Instantiate(
        ReadTemplate(R"({"transform":"RectTransform","use":")" + part + R"(","name":")" + part + "\"}", part),
        {.parent = place});
    return *RectTransform::Cast(&made.GetTransform());
}

Text& GetText(RectTransform& part, const std::string& child)
{
    return part.FindChild(child)->GetComponent<Text>();
}

void FillMap(GameObject& screen, const std::string& map, float blip, float spawn, const std::string& chosen)
{
    for (const Soldier& soldier : soldiers)
    {
        RectTransform& rect = Add(screen, map, "blip");
        // Both anchors fall on one spot, so the blip keeps to that share of the map however large
        // the map is. The tables count y from the top, anchors from the bottom: 0.55 becomes 0.45.
        rect.SetAnchors({soldier.x, 1 - soldier.y}, {soldier.x, 1 - soldier.y});
        rect.SetAnchoredPosition({});
        rect.SetSizeDelta({blip, blip});
        rect.SetLocalRotation(Quaternion::Euler({0, 0, -soldier.heading}));
        rect.GetComponent<Image>().color = GetTeamColor(soldier.team, soldier.paleness);
    }
    for (const Point& point : points)
    {
        RectTransform& rect = Add(screen, map, "spawn");
        const bool isChosen = point.name == chosen;
        const float size = isChosen ? 58 : spawn;
        rect.SetAnchors({point.x, 1 - point.y}, {point.x, 1 - point.y});
        rect.SetAnchoredPosition({});
        rect.SetSizeDelta({size, size});
        Image& image = rect.GetComponent<Image>();
        image.color = GetTeamColor(point.owner, 0);
        if (isChosen)
            image.sprite = Content::Get<Sprite>("shapes/chosenSpawn");
        Text& name = GetText(rect, "Name");
        name.text = point.name;
        // The bigger mark gets the smaller share, so the letters come out nearly alike on the
        // deployment screen: 58 * 0.42 = 24.4 and 44 * 0.56 = 24.6.
        name.fontSize = size * (isChosen ? 0.42f : 0.56f);
    }
}
} // namespace

GameObject& OpenBattleScreen()
{
    GameObject& screen = Instantiate(ReadTemplate(Content::Read("ui/hud.json"), "hud.json"));
    screen.GetComponent<Canvas>().paint = PaintTeam;
    FillMap(screen, "Safe/Minimap/Map/Blips", 15, 22, "");
    for (const Point& point : points)
    {
        RectTransform& letter = Add(screen, "Safe/Points/Letters", "letter");
        // Team 0 takes the paler 0.435 and the others 0.27, which changes nothing for the grey of
        // -1.
        letter.GetComponent<Image>().color = GetTeamColor(point.owner, point.owner ? 0.27f : 0.435f);
        GetText(letter, "Name").text = point.name;
    }
    for (const auto& [killer, victim] :
         {std::pair{"陈磊", "王强"}, {"赵刚", "刘洋"}, {"玩家4071", "孙涛"}, {"玩家4071", "周杰"}})
    {
        RectTransform& row = Add(screen, "Safe/Feed", "kill");
        GetText(row, "Killer").text = killer;
        GetText(row, "Victim").text = victim;
    }
    // Only the first entry names std::pair; the list takes its type from that one, and the
    // literals become plain pointers, so their lengths may differ.
    for (const auto& [icon, ammo] : {std::pair{"rifle", "30"},
                                     {"pistol", "15"},
                                     {"launcher", "1"},
                                     {"grenade", "2"},
                                     {"medicbag", "1"},
                                     {"ammobox", "1"}})
    {
        RectTransform& slot = Add(screen, "Safe/Bag", "slot");
        slot.FindChild("Icon")->GetComponent<Image>().sprite =
            Content::Get<Sprite>("icons/" + std::string(icon));
        GetText(slot, "Ammo/Loaded").text = ammo;
        // The icon is a plain pointer, so one side has to be a std::string, or addresses would be
        // compared instead of letters. Only the rifle's slot shows its rim, as the one in hand.
        slot.FindChild("Rim")->GetGameObject().SetActive(icon == std::string("rifle"));
    }
    return screen;
}

GameObject& OpenDeploymentScreen()
{
    GameObject& screen = Instantiate(ReadTemplate(Content::Read("ui/deployment.json"), "deployment.json"));
    screen.GetComponent<Canvas>().paint = PaintTeam;
    FillMap(screen, "Safe/Map/Blips", 22, 44, "B");
    return screen;
}

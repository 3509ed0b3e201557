/*
 * Clips are split into sheets of up to four rows, and each sheet becomes one picture. A generated
 * controller has a state for each known clip, so that a soldier can be frozen at a given moment of
 * it. For each sheet the world is filled with a camera, light, soldiers and strips of ground, run
 * for one frame, drawn and emptied again. The controller and the stage settings are shared by all
 * sheets and have to be there before the first.
 */
#include "support/OffScreen.h"
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace
{
// A cell is 260 pixels wide and 341 high, after 260 * 2.3 / 1.75 is cut to a whole number. A full
// sheet thus has 1560 by 1364 pixels.
constexpr int columns = 6, mostRows = 4, pixels = 260; // of a cell
constexpr float cellWidth = 1.75f, cellHeight = 2.3f;  // metres

// Settings by clip name: "on" names the state to play on layer 0, "weapon" the model to hold.
// DrawAll fills it before any soldier is made; clips without an entry get the defaults.
Json stage;

GameObject& Make(const Json& json, const Placement& at = {})
{
    return Instantiate(ReadTemplate(json.dump(), "clips"), at);
}

/// One state for each clip, so that every one can be played by its name.
void MakeController(const std::vector<std::string>& clips)
{
    // The clip's own flag decides its layer. The further layer begins with an empty state, so it
    // has one even when no clip belongs there.
    Json body = Json::array(), further = {{{"name", "none"}}};
    for (const std::string& clip : clips)
        (Content::Get<AnimationClip>("clips/soldier/" + clip).further ? further : body)
            .push_back({{"name", clip}, {"clips", clip}});
    const Json controller{{"skeleton", "content:skeletons/soldier"},
                          {"clips", "clips/soldier"},
                          {"layers",
                           {{{"name", "body"}, {"states", body}, {"transitions", Json::array()}},
                            {{"name", "further"}, {"states", further}, {"transitions", Json::array()}}}}};
    // Soldiers refer to the controller by this content name, so it has to be added before they are
    // made.
    Content::Add("animators/clips", AnimatorController::Read(controller.dump(), "clips"));
}

void AddSoldier(const std::string& clip, float phase, const Vector3& place)
{
    const Json set = stage.value(clip, Json::object());
    GameObject& soldier = Make(
        {{"use", "soldiers/body"},
         {"components",
          {{"MeshRenderer", {{"palette", "content:palettes/blue"}}},
           {"Animator", {{"controller", "content:animators/clips"}}}}}},
        {.position = place, .rotation = Quaternion::Euler({-12, 0, 0}) * Quaternion::Euler({0, 145, 0})});
    Animator& animator = soldier.GetComponent<Animator>();
    // The state of the first layer comes first, then the clip itself. The latter gets -1 instead
    // of a layer number, as it may be in either layer. Both use the same phase, from 0 to 5/6
    // across the row.
    animator.Play(set.value("on", clip), 0, phase);
    animator.Play(clip, -1, phase);
    // Holds the pose: the frame that runs before the drawing would otherwise move it past its
    // phase.
    animator.speed = 0;

    Transform& bone = *soldier.GetTransform().FindChild("hips/spine/chest/weapon");
    GameObject& weapon = Make({{"use", "models/" + set.value("weapon", "m4")},
                               {"components", {{"MeshRenderer", {{"palette", "content:palettes/blue"}}}}}},
                              {.parent = &bone});
    // Shifts the weapon so that its grip, not its origin, lies at the fixed offset from the bone.
    // A grip at (0, -0.05, 0.1) puts the weapon at (0, 0.005, -0.145).
    weapon.GetTransform().SetLocalPosition(Vector3{0, -0.045f, -0.045f} -
                                           weapon.GetTransform().FindChild("Grip")->GetLocalPosition());
}

void DrawSheet(const std::vector<std::string>& clips, Painter& painter, const std::string& file)
{
    const int rows = static_cast<int>(clips.size());
    const float height = cellHeight * static_cast<float>(rows);
    Camera& camera =
        Make({{"position", {0, 0, -50}},
              {"components",
               {{"Camera",
                 {{"orthographic", true},
                  {"orthographicSize", height / 2},
                  {"clear", "color"},
                  {"backgroundColor", "#e9e0cc"},
                  {"shadowRange", 0}}}}},
              {"children",
               {{{"rotation", {45, 30, 0}},
                 {"components",
                  {{"Light",
                    {{"kind", "sun"}, {"color", "#ffecc9"}, {"intensity", 1.85}, {"shadows", true}}}}}},
                {{"components", {{"RenderSettings", {{"fog", false}}}}}}}}})
            .GetComponent<Camera>();
    for (int row = 0; row < rows; ++row)
    {
        // The first row is at the top, with its feet 85% down the cell. For four rows the height
        // is 9.2, so the first ground is at 4.6 - 1.955 = 2.645.
        const float ground = height / 2 - cellHeight * (static_cast<float>(row) + 0.85f);
        // The columns are centred on 0: their x goes from -4.375 to 4.375 in steps of 1.75.
        for (int column = 0; column < columns; ++column)
            AddSoldier(clips[row], static_cast<float>(column) / columns,
                       {(static_cast<float>(column) - (columns - 1) / 2.0f) * cellWidth, ground, 0});
        // A thin slab with its top at the ground's height, tilted by the same -12 degrees as the
        // soldiers so that their feet match it.
        Make({{"components", {{"MeshRenderer", {{"mesh", "content:meshes/cube"}, {"color", "#8b8f72"}}}}},
              {"scale", {100, 0.04, 2}}},
             {.position = Vector3{0, ground - 0.02f, 0}, .rotation = Quaternion::Euler({-12, 0, 0})});
    }
    World::RunFrame(1 / 60.0f);
    Picture& picture =
        Picture::Create(columns * pixels, static_cast<int>(pixels * cellHeight / cellWidth) * rows, 4);
    camera.target = picture;
    painter.Draw(camera);
    picture.Save(file);
    DestroyNow(picture);
    // The next sheet uses the same places, so anything left here would show up in it.
    World::Clear();
}

void DrawAll(std::vector<std::string> clips, const std::string& folder)
{
    const OffScreen screen(64, 64);
    Engine::Start(InProject("content"));
    const std::vector<std::string> known = Content::List("clips/soldier");
    CommandLine::Check("clip", clips, known);
    if (clips.empty())
        clips = known;
    Painter painter;
    stage = ParseJson(ReadText(InProject("tools/clips.json")));
    // Made from all known clips, even if few are drawn, because an "on" entry can name one that
    // isn't.
    MakeController(known);
    // Nine clips give sheets of 4, 4 and 1, named clips0.png to clips2.png.
    for (std::size_t first = 0; first < clips.size(); first += mostRows)
        DrawSheet({clips.begin() + static_cast<std::ptrdiff_t>(first),
                   clips.begin() + static_cast<std::ptrdiff_t>(std::min(first + mostRows, clips.size()))},
                  painter, folder + "/clips" + std::to_string(first / mostRows) + ".png");
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder;
    std::vector<std::string> clips;
    CommandLine line("Draws rows of pictures of the soldier in each clip, six moments a row.");
    line.AddWord("FOLDER", folder, "where the pictures go");
    line.AddWords("CLIP", clips, "one of content/clips/soldier; all of them unless some are named");
    return line.Run(count, arguments, [&] { DrawAll(clips, folder); });
}

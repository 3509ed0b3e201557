/*
 * Loads, opens, keeps and ends scenes. Load and LoadAsync put a Loading into one shared list, and
 * ContinueLoading reads on, turns each finished tree into a Scene and opens it. A scene enters the
 * list of open scenes in its constructor and leaves it in EndNow, which also clears the active and
 * kept pointers. GetActive and Keep make a new empty scene when theirs is null.
 */
#include "engine/scene/Scene.h"

#include "engine/content/Content.h"
#include "engine/content/TreeReader.h"
#include "engine/files/ContentError.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <algorithm>

/// A scene on its way. Until it is complete nobody notices anything of it.
struct Scene::Loading
{
    Loading(const std::string& name, LoadMode mode)
        : name(name), mode(mode), reader(Content::Read(GetFile()), GetFile())
    {
        for (const auto& [key, value] : reader.GetJson().items())
            if (key != "name" && key != "children")
                throw ContentError("a scene has nothing but children").InField(key).InFile(GetFile());
    }

    /// A name stands for a file in content/scenes, "content:mods/desert/port" for any other.
    static std::string GetFile(const std::string& name)
    {
        // "port" becomes "scenes/port.json"; the other form loses its first eight characters, so
        // the example above gives "mods/desert/port.json".
        return (name.starts_with("content:") ? name.substr(8) : "scenes/" + name) + ".json";
    }
    std::string GetFile() const { return GetFile(name); }

    std::string name;
    LoadMode mode;
    // Built from GetFile(), which uses the name, so it has to stay declared after it.
    TreeReader reader;
    // Shared with whoever called LoadAsync, so the outcome can still be read once this Loading is
    // gone.
    std::shared_ptr<SceneLoad> state = std::make_shared<SceneLoad>();

    static inline std::vector<std::unique_ptr<Loading>> all;
};

namespace
{
/// A number instead of a time, so that the same run takes the same frames.
constexpr std::size_t componentsPerFrame = 500;

std::vector<Scene*> scenes;
Scene *active = nullptr, *kept = nullptr;

std::vector<std::string> ReadList()
{
    std::vector<std::string> names;
    // Without a list there are no numbered scenes: FindNumber gives -1 and loading by number
    // throws.
    if (const std::string file = "scenes.json"; !Content::FindFile(file).empty())
        TypeFor(TypeTag<std::vector<std::string>>()).Read(&names, {ParseJson(Content::Read(file))});
    return names;
}

int FindNumber(const std::string& scene)
{
    const std::vector<std::string> names = ReadList();
    const auto place = std::ranges::find(names, scene);
    return place == names.end() ? -1 : static_cast<int>(place - names.begin());
}
} // namespace

void Scene::Load(const std::string& name, LoadMode mode)
{
    auto loading = std::make_unique<Loading>(name, mode);
    // Reading everything before queueing lets errors in the content reach the caller, and a scene
    // that fails here never enters the list. Opening still waits for ContinueLoading.
    loading->reader.ReadAll();
    Loading::all.push_back(std::move(loading));
}

void Scene::Load(int buildIndex, LoadMode mode)
{
    const std::vector<std::string> names = ReadList();
    if (buildIndex < 0 || buildIndex >= static_cast<int>(names.size()))
        throw ContentError("there is no scene number " + std::to_string(buildIndex));
    Load(names[buildIndex], mode);
}

std::shared_ptr<const SceneLoad> Scene::LoadAsync(const std::string& name, LoadMode mode)
{
    return Loading::all.emplace_back(std::make_unique<Loading>(name, mode))->state;
}

bool Scene::Exists(const std::string& name)
{
    return !Content::FindFile(Loading::GetFile(name)).empty();
}

void Scene::ContinueLoading()
{
    // The list is taken out first, so pushing unfinished entries back, or new ones from OnLoaded,
    // doesn't disturb this loop. They have their turn at the next call.
    for (auto& loading : std::exchange(Loading::all, {})) // a scene may ask for the next one
        try
        {
            loading->reader.ReadSome(componentsPerFrame);
            loading->state->progress = loading->reader.GetProgress();
            if (loading->state->progress < 1)
            {
                Loading::all.push_back(std::move(loading));
                continue;
            }
            // Only the part after the last slash becomes the scene's name. Without a slash rfind
            // gives npos, and adding 1 wraps to 0, which keeps the whole name.
            Scene& scene =
                *new Scene(loading->name.substr(loading->name.rfind('/') + 1), loading->reader.Take());
            // Looked up by the full name it was loaded with, and set before Open so that listeners
            // of OnLoaded already see it.
            scene.buildIndex = FindNumber(loading->name);
            scene.Open(loading->mode);
            loading->state->isDone = true;
        }
        catch (const std::exception& error)
        {
            // Caught for each scene separately, so one that fails doesn't hold up the others.
            // Whoever waits for isDone has to look at the error as well.
            Log(LogKind::Error, error.what());
            loading->state->error = error.what();
            loading->state->isDone = true;
        }
}

Scene::Scene(const std::string& name, GameObject& root) : name(name), root(root.GetTransform())
{
    // GameObject::FindScene climbs to the topmost transform and reads this pointer, so it is what
    // ties a tree to its scene.
    this->root.scene = this;
    scenes.push_back(this);
}

void Scene::Open(LoadMode mode)
{
    if (mode == LoadMode::Single)
    {
        // The old scene stays active while the others end, so objects made meanwhile still go into
        // it and not into the new one. A null kept scene matches nothing.
        EndAllBut({this, kept});
        active = this;
        Time::sceneStart = Time::now;
    }
    root.GetGameObject().RefreshActive();
    OnLoaded().Raise(Ref<Scene>(*this));
}

Event<Ref<Scene>>& Scene::OnLoaded()
{
    static Event<Ref<Scene>> event;
    return event;
}

/// A scene without a file.
Scene& Scene::Create(const std::string& name)
{
    Scene& scene = *new Scene(name, *new GameObject(classOf<Transform>, nullptr));
    scene.root.GetGameObject().RefreshActive();
    return scene;
}

Scene& Scene::GetActive()
{
    if (!active)
        active = &Create("");
    return *active;
}

Ref<Scene> Scene::Find(const std::string& name)
{
    const auto found = std::ranges::find(scenes, name, &Scene::name);
    return found == scenes.end() ? nullptr : *found;
}

GameObject* Scene::FindObject(const std::string& path)
{
    for (const Scene* scene : scenes)
        if (Transform* const found = scene->root.FindChild(path))
            return &found->GetGameObject();
    return nullptr;
}

const std::vector<Scene*>& Scene::GetAll()
{
    return scenes;
}

void Scene::Keep(GameObject& object)
{
    if (!kept)
        kept = &Create("");
    // An object outside any scene, as in a template, stays where it is.
    if (object.FindScene())
        object.GetTransform().GetRoot().Attach(&kept->root);
}

bool Scene::IsKept(const Object& object)
{
    const auto* const part = dynamic_cast<const Component*>(&object);
    const auto* const whole = part ? part->gameObject : dynamic_cast<const GameObject*>(&object);
    return whole && kept && whole->FindScene() == kept;
}

void Scene::MakeActive()
{
    active = this;
}

void Scene::Unload()
{
    Destroy(*this);
}

void Scene::EndAll()
{
    // Cleared first, so that nothing on its way can open after the rest has ended.
    Loading::all.clear();
    EndAllBut({});
}

/// The active one goes last, so that whatever is still made meanwhile goes with it.
void Scene::EndAllBut(std::initializer_list<const Scene*> staying)
{
    // A copy, because EndNow erases each scene from the original list while this loop runs.
    std::vector<Scene*> ending = scenes;
    std::ranges::stable_partition(ending, [](const Scene* scene) { return scene != active; });
    for (Scene* scene : ending)
        if (std::ranges::find(staying, scene) == staying.end())
            DestroyNow(*scene);
}

void Scene::EndNow()
{
    root.GetGameObject().EndTree();
    // Ending the tree can run code that ends this very scene. Its id is then zero, and the steps
    // below must not run a second time.
    if (!GetId())
        return; // somebody has ended it meanwhile
    std::erase(scenes, this);
    for (Scene** pointer : {&active, &kept})
        if (*pointer == this)
            *pointer = nullptr;
    Object::EndNow();
}

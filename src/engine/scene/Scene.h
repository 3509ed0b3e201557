#pragma once

#include "engine/scene/Event.h"
#include "engine/scene/GameObject.h"

#include <memory>

enum class LoadMode
{
    Single,  // every other scene goes
    Additive // it comes beside them
};

/// How far a scene has come that loads over several frames.
struct SceneLoad
{
    float progress = 0; // 0 to 1
    bool isDone = false;
    std::string error; // why it has failed; then everything has stayed as it was
};

/// Objects that come and go together. Several scenes can be open at once.
class Scene final : public Object
{
public:
    /// Opens content/scenes/NAME.json when the next frame begins. Throws ContentError if that can't be.
    static void Load(const std::string& name, LoadMode mode = LoadMode::Single);
    static void Load(int buildIndex, LoadMode mode = LoadMode::Single); // as content/scenes.json counts them
    /// The same over several frames. Throws only if there is no such file, or none that can be read.
    static std::shared_ptr<const SceneLoad> LoadAsync(const std::string& name,
                                                      LoadMode mode = LoadMode::Single);
    static bool Exists(const std::string& name);

    /// Raised for each scene that has opened, when all in it is awake and nothing has started yet.
    static Event<Ref<Scene>>& OnLoaded();
    static inline Event<> onQuit; // the game is being closed, and everything is still there

    static Scene& GetActive(); // where new objects go
    static Ref<Scene> Find(const std::string& name);
    static GameObject* FindObject(const std::string& path); // "Canvas/HUD", active or not
    static const std::vector<Scene*>& GetAll();
    static void Keep(GameObject& object);     // and all that it belongs to, whichever scenes come and go
    static bool IsKept(const Object& object); // so, or a part of such a thing

    void MakeActive();
    void Unload(); // when the frame ends

    const std::string& GetName() const { return name; }
    int GetBuildIndex() const { return buildIndex; } // -1: not in the list
    Transform& GetTransform() const { return root; } // the outermost objects are its children

private:
    friend class World;
    struct Loading;

    Scene(const std::string& name, GameObject& root);
    static Scene& Create(const std::string& name);
    static void ContinueLoading();
    static void EndAll(); // and whatever is on its way
    static void EndAllBut(std::initializer_list<const Scene*> staying);
    void Open(LoadMode mode);
    void EndNow() override;

    std::string name;
    int buildIndex = -1;
    Transform& root;
};

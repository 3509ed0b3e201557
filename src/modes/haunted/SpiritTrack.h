#pragma once

#include "engine/math/Vector3.h"
#include "engine/navigation/NavNode.h"
#include "engine/scene/Behaviour.h"

#include <array>

class Material;
class Mesh;
class MeshRenderer;
class Path;
class Seeker;

/// A trail of lights that shows itself to whoever follows it. At its end waits a scroll, and for those who
/// have read all of them something else.
class SpiritTrack : public Behaviour
{
public:
    /// One trail. SpiritTrail.cpp
    class Track
    {
    public:
        Track(std::vector<Vector3> path, MeshRenderer& renderer, const Ref<GameObject>& encounter);

        void Update(const Vector3& player);
        void Show(bool isSeen);
        bool IsCompleted() const { return targetProgress >= pathLength; }
        const Vector3& GetNextPoint() const { return path.at(progressIndex); } // where to go
        const Ref<GameObject>& GetEncounter() const { return made; } // none before the trail is done

        static Mesh& Strew(const std::vector<Vector3>& path); // crumbs along it

    private:
        void Reveal();
        void CreateEncounter();

        std::vector<Vector3> path;
        std::vector<float> trackDistance; // along the path, at each of its points
        Ref<MeshRenderer> renderer;
        Ref<GameObject> encounter, made;
        float progress = 0, targetProgress = 4, pathLength = 0; // metres
        std::size_t progressIndex = 0;
        bool hasEncounter = false;
    };

    static constexpr Vector3 ARTIFACT_LOCATION{992.7f, 318.66f, 974.73f};
    static constexpr int SCROLLS = 6, MAX_NODE_COUNT = 3;

    static void Describe(Class<SpiritTrack>& type);

    void Start() override;
    void Update() override;
    void NextTrack();
    const Track* FindTrack() const; // the present one, or null

    static std::array<bool, SCROLLS> GetScrolls(); // those that have been found, ever
    static bool HasAllScrolls();

    static inline Ref<SpiritTrack> instance;

    Ref<Material> crumbMaterial;
    std::vector<Ref<GameObject>> scrollEncounters, sequenceEncounters;
    std::string sequenceLevel; // the one with a summit

private:
    void SetUp();
    void FindNodes();
    void GenerateEncounters();
    void NextEncounterNode();
    void OnPath(const Path& path);
    void ShowTracks();

    template <class Work>
    void Try(const Work& work); // what fails ends the hunt

    Ref<Seeker> seeker;
    NavNode rootNode;
    std::vector<NavNode> possibleNodes, availableNodes;
    std::array<Vector3, MAX_NODE_COUNT> encounterNodes;
    std::array<std::vector<Vector3>, MAX_NODE_COUNT> encounterPaths;
    std::vector<Track> tracks;
    bool sequence = false;
    int targetIndex = 0, encounterIndex = 0, generatedTracks = 0;
};

#pragma once

#include "battle/LevelRegistry.h"
#include "engine/physics/Sightline.h"

/// Who sees whom and how far away, whom bots hear, and whom each of them should shoot at. Whoever stands
/// among leaves sees out, and is seen only once he fires. A few pairs of enemies a frame are looked at, so
/// that everybody has been compared with everybody after about 0.7 seconds; whoever asks gets what was seen
/// last.
class InteractionTables
{
public:
    explicit InteractionTables(const LevelRegistry& level) : level(level) {}

    void Initialize(); // from now on there is something to read
    bool IsInitialized() const { return isInitialized; }
    void Grow(); // somebody has joined
    void Update();

    /// For how long somebody has had an enemy before his eyes.
    class Notice
    {
    public:
        void Update(bool isSeen);
        float GetAge() const; // seconds; 0: he is out of sight

    private:
        int missed = 2;                     // looks in a row at which he was out of sight
        double since = 0, last = -infinity; // when he came into sight, and when he was last seen
    };

    struct Pair
    {
        void Look(const Actor& a, const Actor& b);

        bool aSeesB = false, bSeesA = false;
        Notice ofB, ofA;    // by the other
        float distance = 0; // from eye to eye

    private:
        void LookAlong(const Vector3& aEye, const Vector3& bEye, const Actor& a, const Actor& b);

        Sightline solid, leaves;
    };
    const Pair* Find(const Fighter& a, const Fighter& b) const; // none: they aren't enemies
    bool Sees(const Fighter& actor, const Fighter& enemy) const;
    float GetSecondsInSight(const Fighter& actor, const Fighter& enemy) const;
    const Pair& GetTeammateOfPlayer(const Fighter& actor) const;

    /// What a soldier knows.
    struct Senses
    {
        Ref<Actor> nextTarget, pendingNextTarget;
        float nextTargetDistance = 0; // a score; 0 lets nobody in before the first pass is complete
        bool canHearEnemy = false;
    };
    const Senses* Find(const Fighter& actor) const;

private:
    bool UpdatePair(const Ref<Actor>& blue, const Ref<Actor>& red, Pair& pair); // false: one is dead or gone
    void Consider(Actor& actor, Actor& target, bool isSeen, float distance);
    void Forget(const Actor& actor, const Actor& target);
    void CompletePass();
    int GetPairsPerFrame() const;

    const LevelRegistry& level;
    bool isInitialized = false;
    std::vector<std::vector<Pair>> pairs; // by their teamActorIndex
    std::vector<Pair> teammates;          // of the player, with him
    std::vector<Senses> senses;
    std::size_t blue = 0, red = 0; // the next pair
};

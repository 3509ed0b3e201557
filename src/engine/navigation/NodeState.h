#pragma once

#include <atomic>
#include <cstdint>

/// Tag, penalty and walkability of a node in one word: searches read it while the game writes it.
class NodeState
{
public:
    NodeState() = default;
    explicit NodeState(std::uint32_t word) : word(word) {}
    NodeState(const NodeState& other) : word(other.GetWord()) {}
    NodeState& operator=(const NodeState& other)
    {
        word.store(other.GetWord(), std::memory_order_relaxed);
        return *this;
    }

    std::uint32_t GetWord() const { return word.load(std::memory_order_relaxed); }
    int GetTag() const { return static_cast<int>(GetWord() & tagBits); }
    bool IsWalkable() const { return !(GetWord() & closed); }
    std::uint32_t GetPenalty() const { return GetWord() >> penaltyShift; }
    bool HasLinks() const { return GetWord() & linked; }

    void SetTag(int tag) { Replace(tagBits, static_cast<std::uint32_t>(tag) & tagBits); }
    void SetWalkable(bool walkable) { Replace(closed, walkable ? 0 : closed); }
    void SetLinks(bool any) { Replace(linked, any ? linked : 0); }
    void SetPenalty(std::uint32_t penalty)
    {
        const std::uint32_t most = ~0u >> penaltyShift; // a detour of 33 km
        Replace(~0u << penaltyShift, (penalty < most ? penalty : most) << penaltyShift);
    }

private:
    static constexpr std::uint32_t tagBits = 31, closed = 32, linked = 64, penaltyShift = 7;

    // Only the main thread writes, so reading and writing need not be one step.
    void Replace(std::uint32_t mask, std::uint32_t bits)
    {
        word.store((GetWord() & ~mask) | bits, std::memory_order_relaxed);
    }

    std::atomic<std::uint32_t> word{0};
};

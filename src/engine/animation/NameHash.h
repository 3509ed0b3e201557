#pragma once

#include <string_view>

/// The number that stands for the name of a parameter, state or event. Written names become numbers when the
/// program is built: animator.SetBool("moving", true).
class NameHash
{
public:
    template <std::size_t length>
    consteval NameHash(const char (&name)[length]) : value(Compute({name, length - 1}))
    {
    }
    template <class Text>
    requires(std::is_class_v<Text>&& std::is_convertible_v<const Text&, std::string_view>)
        NameHash(const Text& name)
        : value(Compute(name))
    {
    }
    explicit constexpr NameHash(int value) : value(value) {}

    constexpr int GetValue() const { return value; }
    constexpr bool operator==(const NameHash&) const = default;

private:
    static constexpr int Compute(std::string_view name)
    {
        unsigned hash = 2166136261u;
        for (const char letter : name)
            hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
        return static_cast<int>(hash);
    }

    int value;
};

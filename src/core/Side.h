#pragma once

/// Owns one side of a large object: a class that only its own sources know. Large objects have a dozen of
/// them and half the game reads their headers, where std::unique_ptr would cost a compiler fifty times as
/// much.
template <class T>
class Side
{
public:
    Side() = default; // none yet
    template <class Whole>
    explicit Side(Whole& whole) : side(new T(whole))
    {
    }
    Side(const Side&) = delete;
    ~Side() { delete side; }

    /// Makes it, anew if there is one.
    template <class... Whole>
    T& Make(Whole&... whole)
    {
        T* const made = new T(whole...);
        delete side;
        return *(side = made);
    }

    explicit operator bool() const { return side; }
    T& operator*() const { return *side; }
    T* operator->() const { return side; }

private:
    T* side = nullptr;
};

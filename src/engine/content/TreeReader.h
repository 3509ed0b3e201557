#pragma once

#include "engine/files/Json.h"
#include "engine/scene/GameObject.h"

/// Builds the tree that a file describes. All objects are there at once. What their components are told
/// follows step by step, because it may refer to any part of the tree. Throws ContentError.
class TreeReader
{
public:
    TreeReader(const std::string& text, const std::string& file);
    TreeReader(const TreeReader&) = delete;

    void ReadSome(std::size_t components);
    void ReadAll() { ReadSome(waiting.size()); }
    float GetProgress() const; // 1: the tree is complete
    GameObject& Take();        // without this, the tree goes with its reader

    const Json& GetJson() const { return json; }

private:
    void CountPart();
    void Build(GameObject& object, const Json& node);
    void AddComponents(GameObject& object, const std::string& type, const Json& fields);

    struct Tree
    {
        ~Tree();
        GameObject* root = nullptr;
    };
    struct Waiting
    {
        Component* component;
        const Json* fields;
    };

    std::string file;
    Json json;
    Tree tree;
    std::vector<Waiting> waiting;
    std::size_t done = 0;
    int parts = 0;
};

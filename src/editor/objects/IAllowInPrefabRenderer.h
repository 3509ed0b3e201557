#pragma once

/// Marks components that stay when a template is reduced to its looks.
class IAllowInPrefabRenderer
{
public:
    virtual ~IAllowInPrefabRenderer() = default;
};

#pragma once

#include "editor/undo/UndoableAction.h"
#include "maps/properties/PropertyBinding.h"

/// Made before a property is set. If it belongs to several objects, each gets its own old value back.
class SetPropertyAction : public UndoableAction
{
public:
    SetPropertyAction(const PropertyBinding& property, const AnyValue& newValue)
        : property(property), newValue(newValue)
    {
        for (const PropertyBinding& part : property.GetParts())
            oldValues.push_back(part.GetValue());
    }

    void Undo() override
    {
        const std::vector<PropertyBinding> parts = property.GetParts();
        for (std::size_t i = 0; i < parts.size(); ++i)
            parts[i].SetValue(oldValues[i]);
    }
    void Redo() override { property.SetValue(newValue); }
    std::size_t SizeInBytes() const override { return 100 * oldValues.size(); }

    const PropertyBinding property;
    AnyValue newValue;

private:
    std::vector<AnyValue> oldValues;
};

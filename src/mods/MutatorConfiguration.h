/*
 * Holds the settings page of a mutator as typed lists of lines that share one base. Code that
 * saves or restores settings can work on base pointers from GetAllFields and the two virtual text
 * functions, while the concrete types decide how a value is written. Each kind has a list of its
 * own, so the elements are stored by value and owned by the configuration.
 */
#pragma once

#include <string>
#include <vector>

template <class T>
class Class;

/// One line on the page of a mutator: something that the player can set, or a heading.
struct MutatorConfigurationSortableField
{
    virtual ~MutatorConfigurationSortableField() = default;
    bool operator==(const MutatorConfigurationSortableField&) const = default;

    /// As saved configurations keep it. What can't be read counts as nothing.
    virtual std::string SerializeValue() const { return {}; }
    // A line without a value, such as a label, keeps these two defaults: it writes empty text and
    // ignores what it is given.
    virtual void DeserializeValue(const std::string& /*serializedValue*/) {}

    std::string id, displayName;
    int orderPriority = 0; // lower ones come first
};

struct MutatorConfigurationLabel : MutatorConfigurationSortableField
{
    static void Describe(Class<MutatorConfigurationLabel>& type);
};

struct IntegerConfigurationField : MutatorConfigurationSortableField
{
    static void Describe(Class<IntegerConfigurationField>& type);
    std::string SerializeValue() const override;
    void DeserializeValue(const std::string& serializedValue) override;

    int value = 0;
};

struct FloatConfigurationField : MutatorConfigurationSortableField
{
    static void Describe(Class<FloatConfigurationField>& type);
    std::string SerializeValue() const override;
    void DeserializeValue(const std::string& serializedValue) override;

    float value = 0;
};

// Takes its value and text form from the float field; min, max and wholeNumbers are not part of
// the saved text.
struct RangeConfigurationField : FloatConfigurationField
{
    static void Describe(Class<RangeConfigurationField>& type);

    float min = 0, max = 1;
    bool wholeNumbers = false;
};

struct StringConfigurationField : MutatorConfigurationSortableField
{
    static void Describe(Class<StringConfigurationField>& type);
    std::string SerializeValue() const override { return value; }
    void DeserializeValue(const std::string& serializedValue) override { value = serializedValue; }

    std::string value;
};

struct BoolConfigurationField : MutatorConfigurationSortableField
{
    static void Describe(Class<BoolConfigurationField>& type);
    // Written with a capital letter; reading ignores case.
    std::string SerializeValue() const override { return value ? "True" : "False"; }
    void DeserializeValue(const std::string& serializedValue) override;

    bool value = false;
};

struct DropdownConfigurationField : MutatorConfigurationSortableField
{
    static void Describe(Class<DropdownConfigurationField>& type);
    std::string SerializeValue() const override;
    void DeserializeValue(const std::string& serializedValue) override;

    // Counts from 0 into labels. Only this number is saved, so reordering the labels changes what
    // an older saved configuration selects.
    int index = 0;
    std::vector<std::string> labels;
};

/// What the player can set about a mutator.
struct MutatorConfiguration
{
    static void Describe(Class<MutatorConfiguration>& type);

    std::vector<MutatorConfigurationSortableField*> GetAllFields(); // valid until a list changes
    // A heading counts as well, so a page with nothing but labels gives true. It can't be const
    // because GetAllFields hands out pointers that allow writing.
    bool HasAnyFields() { return !GetAllFields().empty(); }

    std::vector<MutatorConfigurationLabel> labels;
    std::vector<IntegerConfigurationField> integers;
    std::vector<FloatConfigurationField> floats;
    std::vector<RangeConfigurationField> ranges;
    std::vector<StringConfigurationField> strings;
    std::vector<BoolConfigurationField> bools;
    std::vector<DropdownConfigurationField> dropdowns;
};

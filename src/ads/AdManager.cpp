/*
 * Carries out what the table says about one kind of advert. Loading, showing or an arriving
 * message picks a list by name; Do runs its steps in order, and Step calls the verb that a step
 * begins with. Fill and ReadValue put the manager's current values into the words of a step. What
 * is specific to a network thus stays in the table.
 */
#include "ads/AdManager.h"

#include "engine/scene/Scene.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

// There is one manager for each name, found again among the living ones. A new one is kept by the
// scene system and starts with the table's first values. The name has to be in the table, which
// ADMgr checks beforehand, because kind is used unchecked.
AdManager& AdManager::Get(const std::string& manager)
{
    for (const Ref<AdManager>& made : World::FindAll<AdManager>())
        if (made->kind->manager == manager)
            return *made;
    const AdKind* const kind = AdKind::Find(manager);
    const std::string& name = kind->GetWord("object");
    GameObject& object = GameObject::Create(name.empty() ? manager : name);
    Scene::Keep(object);
    AdManager& made = object.AddComponent<AdManager>();
    made.kind = kind;
    made.app = kind->GetWord("firstApp");
    made.slot = kind->GetWord("firstSlot");
    return made;
}

void AdManager::Configure(const std::string& operation, const std::string& value)
{
    // A fixed kind accepts no operation at all, others only these two.
    if (kind->Is("isFixed") || (operation != "SetAPPKEY" && operation != "SetPOSID"))
        throw std::invalid_argument(kind->manager + " has no " + operation);
    (operation == "SetAPPKEY" ? app : slot) = value;
}

void AdManager::ADLoad(const std::string& userId, bool useCount)
{
    // The user counts only for the steps of this load and is then put back, while isRetry keeps
    // its value until the next load.
    const std::string own = std::exchange(user, userId);
    isRetry = useCount;
    Do("load");
    user = own;
}

void AdManager::ADLoadNew(const std::string& posId)
{
    const std::string own = std::exchange(slot, posId);
    Do("loadNew");
    slot = own;
}

bool AdManager::OnMessage(const std::string& method, const std::string& text)
{
    const std::string* const list = kind->FindAnswer(method);
    if (list)
        Do(*list, text);
    // Says whether the table knows the message, not whether its steps succeeded or there were any.
    return list;
}

/// What fails is written if the table has a text for it.
bool AdManager::Do(const std::string& list, const std::string& text)
{
    const auto found = kind->works.find(list);
    if (found == kind->works.end())
        return false;
    const auto name = kind->names.find(list);
    Work work{.text = text, .message = name == kind->names.end() ? "" : name->second, .error = ""};
    try
    {
        // A step that returns false ends the list without being an error. The answer is then
        // whatever the steps have set so far.
        for (const std::string& step : found->second)
            if (!Step(work, step))
                break;
        return work.answer;
    }
    catch (const std::exception& error)
    {
        // For the list "load" the key is "loadFailure". Its text is run as one more step that can
        // use {error}. Without such a text the exception goes on to the caller.
        const std::string& complaint = kind->GetWord(list + "Failure");
        if (complaint.empty())
            throw;
        work.error = error.what();
        Step(work, complaint);
        return false;
    }
}

bool AdManager::Step(Work& work, const std::string& step)
{
    // Only the first space divides: "a b c" gives the verb "a" and the rest "b c". Without a space
    // the rest is empty. An unknown verb makes at() throw, which Do treats like any other failure.
    const std::size_t space = std::min(step.find(' '), step.size());
    const std::string rest = space == step.size() ? "" : step.substr(space + 1);
    return (this->*GetVerbs().at(step.substr(0, space)))(work, rest);
}

/// Words of the table may hold further ones. Texts from outside stay as they are.
std::string AdManager::Fill(const Work& work, const std::string& text) const
{
    const std::map<std::string, const std::string*> values{
        {"name", &GetGameObject().name}, {"app", &app},          {"slot", &slot},     {"user", &user},
        {"message", &work.message},      {"error", &work.error}, {"text", &work.text}};
    std::string filled;
    std::size_t at = 0;
    // With the slot "42", "id={slot}!" becomes "id=42!". Each opening brace needs a closing one.
    for (std::size_t gap; (gap = text.find('{', at)) != std::string::npos; at = text.find('}', gap) + 1)
    {
        const std::string name = text.substr(gap + 1, text.find('}', gap) - gap - 1);
        const auto value = values.find(name);
        filled += text.substr(at, gap - at);
        // A name that is no value is looked up in the table and filled in turn, so a word must not
        // lead back to itself. Values are inserted as they are, and braces in them are not
        // replaced. A name found nowhere gives an empty text.
        filled += value == values.end() ? Fill(work, kind->GetWord(name)) : *value->second;
    }
    return filled + text.substr(at);
}

BridgeValue AdManager::ReadValue(const Work& work, const std::string& word) const
{
    if (word == "{activity}")
        return Activity();
    // A flag that was never set counts as false.
    if (word == "{debug}")
        return flags.contains("debug") && flags.at("debug");
    if (word == "true")
        return true;
    // The word is tested before it is filled: "12" becomes a number, but "{slot}" stays a text
    // even if the slot is "12". With a minus sign it is a text as well.
    if (word.find_first_not_of("0123456789") == std::string::npos)
        return std::stoi(word);
    return Fill(work, word);
}

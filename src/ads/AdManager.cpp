#include "ads/AdManager.h"

#include "engine/scene/Scene.h"
#include "engine/scene/World.h"

#include <stdexcept>
#include <utility>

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
    if (kind->Is("isFixed") || (operation != "SetAPPKEY" && operation != "SetPOSID"))
        throw std::invalid_argument(kind->manager + " has no " + operation);
    (operation == "SetAPPKEY" ? app : slot) = value;
}

void AdManager::ADLoad(const std::string& userId, bool useCount)
{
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
        for (const std::string& step : found->second)
            if (!Step(work, step))
                break;
        return work.answer;
    }
    catch (const std::exception& error)
    {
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
    const std::size_t space = std::min(step.find(' '), step.size());
    const std::string rest = space == step.size() ? "" : step.substr(space + 1);
    return (this->*GetVerbs().at(step.substr(0, space)))(work, rest);
}

namespace
{
/// Each {name} becomes what `find` knows of it. What it doesn't know stays.
template <class Find>
std::string Replace(std::string text, const Find& find)
{
    for (std::size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at))
    {
        const std::size_t end = text.find('}', at);
        if (end == std::string::npos)
            break;
        if (const std::string* const value = find(text.substr(at + 1, end - at - 1)))
            text.replace(at, end - at + 1, *value);
        else
            ++at;
    }
    return text;
}
} // namespace

std::string AdManager::FillWords(std::string text) const
{
    return Replace(std::move(text), [this](const std::string& name) -> const std::string* {
        const auto word = kind->words.find(name);
        return word == kind->words.end() ? nullptr : &word->second;
    });
}

/// Texts from outside are put in last, and stay as they are.
std::string AdManager::Fill(const Work& work, std::string text) const
{
    const std::pair<const char*, const std::string*> values[]{
        {"name", &GetGameObject().name}, {"app", &app},          {"slot", &slot},     {"user", &user},
        {"message", &work.message},      {"error", &work.error}, {"text", &work.text}};
    text = FillWords(std::move(text));
    std::string filled;
    for (std::size_t at = 0; at < text.size();)
    {
        const std::size_t end = text[at] == '{' ? text.find('}', at) : std::string::npos;
        const std::string name = end == std::string::npos ? "" : text.substr(at + 1, end - at - 1);
        const auto* const known = std::find_if(std::begin(values), std::end(values),
                                               [&](const auto& value) { return value.first == name; });
        filled += known == std::end(values) ? text.substr(at, 1) : *known->second;
        at = known == std::end(values) ? at + 1 : end + 1;
    }
    return filled;
}

BridgeValue AdManager::ReadValue(const Work& work, const std::string& word) const
{
    if (word == "{activity}")
        return Activity();
    if (word == "{debug}")
        return flags.contains("debug") && flags.at("debug");
    if (word == "true")
        return true;
    if (word.find_first_not_of("0123456789") == std::string::npos)
        return std::stoi(word);
    return Fill(work, word);
}

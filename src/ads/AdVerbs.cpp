/*
 * Holds the verbs of which the lists in the table are made. GetVerbs leads from a word to its
 * method, which gets the current Work and the rest of the step, and answers false to end the list.
 * Verbs pass results on in two ways: `work.answer` lasts for one run, while `flags` belong to the
 * manager and last from one list to the next. An `open` step has to come before the first call,
 * because it sets the flag "bound" without which the bridge isn't used.
 */
#include "ads/ADMgr.h"
#include "ads/AdManager.h"
#include "engine/platform/Log.h"

#include <algorithm>
#include <array>
#include <sstream>

// The map is built at the first call and shared by all managers. A new verb needs a method with
// the signature of Verb and a row here.
const std::map<std::string, AdManager::Verb>& AdManager::GetVerbs()
{
    static const std::map<std::string, Verb> verbs{{"log", &AdManager::Write},
                                                   {"debug", &AdManager::WriteInDebug},
                                                   {"warning", &AdManager::Warn},
                                                   {"error", &AdManager::Complain},
                                                   {"complain", &AdManager::ComplainInDebug},
                                                   {"print", &AdManager::Print},
                                                   {"develop", &AdManager::Develop},
                                                   {"open", &AdManager::Open},
                                                   {"call", &AdManager::Call},
                                                   {"callInDebug", &AdManager::CallInDebug},
                                                   {"ask", &AdManager::Ask},
                                                   {"if", &AdManager::If},
                                                   {"unless", &AdManager::Unless},
                                                   {"set", &AdManager::Set},
                                                   {"clear", &AdManager::Clear},
                                                   {"answer", &AdManager::Answer},
                                                   {"cached", &AdManager::NeedCached},
                                                   {"refill", &AdManager::Refill},
                                                   {"count", &AdManager::Count},
                                                   {"budget", &AdManager::NeedBudget},
                                                   {"event", &AdManager::Raise},
                                                   {"retry", &AdManager::Retry},
                                                   {"reward", &AdManager::Reward},
                                                   {"do", &AdManager::DoOther}};
    return verbs;
}

bool AdManager::Write(Work& work, const std::string& rest)
{
    Log(Fill(work, rest));
    return true;
}

bool AdManager::WriteInDebug(Work& work, const std::string& rest)
{
    // Without the flag it answers true, so that a skipped line doesn't end the list. The flag
    // counts as false until a `develop` step has set it.
    return !flags["debug"] || Write(work, rest);
}

bool AdManager::Warn(Work& work, const std::string& rest)
{
    Log(LogKind::Warning, Fill(work, rest));
    return true;
}

bool AdManager::Complain(Work& work, const std::string& rest)
{
    Log(LogKind::Error, Fill(work, rest));
    return true;
}

bool AdManager::ComplainInDebug(Work& work, const std::string& rest)
{
    return !flags["debug"] || Complain(work, rest);
}

bool AdManager::Print(Work& work, const std::string&)
{
    // Writes the answer left by an earlier step of the same run; whatever else stands in the step
    // is ignored.
    Log(work.answer ? "True" : "False");
    return true;
}

bool AdManager::Develop(Work&, const std::string&)
{
    flags["debug"] = isDevelopment;
    return true;
}

bool AdManager::Open(Work& work, const std::string& rest)
{
    flags["bound"] = Bridge::Has(kind->GetWord("bridge"));
    // Complain answers true, so the negation makes a missing library end the list once the error
    // is written.
    return flags["bound"] || !Complain(work, rest);
}

/// Without the library nothing is called.
bool AdManager::Call(Work& work, const std::string& rest)
{
    // Ask has already stored what the library returned. With "bound" set this is replaced by true,
    // so after a `call` step the answer tells only that there is a library; `ask` keeps the real
    // result.
    if (Ask(work, rest); flags["bound"])
        work.answer = true;
    return true;
}

bool AdManager::CallInDebug(Work& work, const std::string& rest)
{
    return !flags["debug"] || Call(work, rest);
}

bool AdManager::Ask(Work& work, const std::string& rest)
{
    const bool isNamed = rest.starts_with('{'); // the call stands elsewhere in the table
    // A step "{showCall}" loses its two braces and is looked up as the word showCall of the entry.
    // Any other rest is the call itself.
    std::istringstream words(isNamed ? kind->GetWord(rest.substr(1, rest.size() - 2)) : rest);
    std::string method, word;
    std::vector<BridgeValue> values;
    // The first word is the method and each further one a value, so "load {pos} 5" would call load
    // with two values. Words are split at blanks before ReadValue sees them.
    words >> method;
    while (words >> word)
        values.push_back(ReadValue(work, word));
    // Set before the call, so that whatever the call sets off can already tell which manager is
    // using the bridge.
    calling = *this;
    // Tested from left to right: without the flag or the library the answer is false and
    // `installed` isn't touched.
    work.answer = flags["bound"] && Bridge::Has(kind->GetWord("bridge")) &&
                  Bridge::installed->Call(kind->GetWord("bridge"), method, values);
    return true;
}

bool AdManager::If(Work& work, const std::string& flag)
{
    // "answer" is a reserved word for the result of this run, so a flag of that name couldn't be
    // read here. A flag that was never set counts as false and ends the list.
    return flag == "answer" ? work.answer : flags[flag];
}

bool AdManager::Unless(Work& work, const std::string& flag)
{
    return !If(work, flag);
}

bool AdManager::Set(Work&, const std::string& flag)
{
    // The value of the assignment is also the return value, and true lets the list go on. Clear
    // has to return true separately, or it would end the list.
    return flags[flag] = true;
}

bool AdManager::Clear(Work&, const std::string& flag)
{
    flags[flag] = false;
    return true;
}

bool AdManager::Answer(Work& work, const std::string& flag)
{
    work.answer = flags[flag];
    return true;
}

// Lets the list go on only if an advert is ready. Otherwise it writes the line, if there is one,
// begins a load for the same user and ends the list; the advert isn't shown when that load is
// done, unless somebody asks again.
bool AdManager::NeedCached(Work& work, const std::string& rest)
{
    if (HasCached())
        return true;
    if (!rest.empty())
        Write(work, rest);
    ADLoad(user, false);
    return false;
}

bool AdManager::Refill(Work&, const std::string&)
{
    triesLeft = TRIES;
    return true;
}

bool AdManager::Count(Work& work, const std::string& rest)
{
    // A load that isn't a retry starts with all five tries again; only retries use them up.
    if (!isRetry)
        return Refill(work, rest);
    // Writes the number before taking one off: the first retry logs 5 and leaves 4. After the
    // fifth, none are left and a `budget` step ends the list.
    Log("ADLoad Times:" + std::to_string(triesLeft--) + " Name:" + GetGameObject().name);
    return true;
}

bool AdManager::NeedBudget(Work&, const std::string&)
{
    return triesLeft > 0;
}

bool AdManager::Raise(Work& work, const std::string& rest)
{
    // Having nobody to tell is no failure, so the list goes on.
    if (kind->Is("isSilent") || !ADMgr::Instance)
        return true;
    // The place of a name becomes the AdEvent, so the order must match that enum. The spelling
    // belongs to the table's steps as well and can't be changed here alone.
    constexpr std::array names{"Show", "Close", "Complete", "LoadFail", "LoadOk", "Clicked", "Skiped"};
    // "LoadFail no fill" is cut at 8 into the event LoadFail and the text "no fill". Without a
    // blank the whole rest is the name, and the second limit makes the text empty instead of
    // reading past the end.
    const std::size_t space = std::min(rest.find(' '), rest.size());
    const auto event = std::ranges::find(names, rest.substr(0, space)) - names.begin();
    ADMgr::Instance->onNews.Raise(AdNews{static_cast<AdEvent>(event), kind->type, kind->GetWord("typeName"),
                                         Fill(work, rest.substr(std::min(space + 1, rest.size())))});
    return true;
}

bool AdManager::Retry(Work& work, const std::string& rest)
{
    // Loads nothing itself. It only sends the news LoadFail, and only if another try is wanted.
    return !m_WhenLoadFailIsReload || Raise(work, "LoadFail " + rest);
}

bool AdManager::Reward(Work&, const std::string&)
{
    // Pays only after the flag "completed" was set, and clears it in any case, so that one
    // finished film can't be paid twice.
    if (flags["completed"] && ADMgrListener::Instance)
        ADMgrListener::Instance->RequestReward(kind->type);
    flags["completed"] = false;
    return true;
}

bool AdManager::DoOther(Work& work, const std::string& list)
{
    // The other list gets the same text but not the message, error or answer of this run. Its
    // result is dropped, so if it ends early this list still goes on.
    Do(list, work.text);
    return true;
}

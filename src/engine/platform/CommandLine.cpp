/*
 * Reads a program's arguments into variables that its owner has registered, then runs its work.
 * The Add methods store for each option a function that checks and writes one value; Run calls
 * Read, which goes through the arguments and calls those functions or fills the words in turn.
 * Whatever doesn't fit throws a Refusal, which Run prints before any work is done. The variables
 * are held by reference or pointer, so they have to live until Run has read the arguments.
 */
#include "engine/platform/CommandLine.h"

#include "engine/files/Text.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <iostream>

namespace
{
// The whole text has to be the number: "12" is read, but "12a", " 12" and an empty text are not,
// nor is one too large for the type. The number then keeps its old value.
template <typename Number>
bool ReadNumber(const std::string& text, Number& number)
{
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return rest == end && error == std::errc();
}
} // namespace

// An empty form tells Read that no value follows, so the function gets an empty text.
void CommandLine::Add(const std::string& name, bool& isWanted, const std::string& help)
{
    options.push_back({name, "", help, "", [&](const std::string&) { return isWanted = true; }});
}

template <typename Number>
void CommandLine::AddNumber(const std::string& name, Number& number, Number least, Number most,
                            const std::string& help)
{
    const char* const kind = std::is_integral_v<Number> ? "whole number" : "number";
    // The help shows the number's value at the time of this call as the standard one, so it has to
    // be set before.
    options.push_back({name, fmt::format("a {} from {} to {}", kind, least, most), help,
                       fmt::to_string(number), [=, &number](const std::string& text) {
                           // The number is written before its range is checked: with 1 to 10, an
                           // 11 is stored and then refused, and the Refusal keeps the work from
                           // running. A "nan" fails both comparisons.
                           return ReadNumber(text, number) && number >= least && number <= most;
                       }});
}

void CommandLine::Add(const std::string& name, int& number, int least, int most, const std::string& help)
{
    AddNumber(name, number, least, most, help);
}

void CommandLine::Add(const std::string& name, float& number, float least, float most,
                      const std::string& help)
{
    AddNumber(name, number, least, most, help);
}

void CommandLine::Add(const std::string& name, std::string& text, const std::string& form,
                      const std::string& help)
{
    // The text's present value is shown as the standard one. An empty value is refused.
    options.push_back({name, form, help, text, [&](const std::string& value) {
                           text = value;
                           return !text.empty();
                       }});
}

void CommandLine::Add(const std::string& name, std::vector<std::string>& texts, const std::string& form,
                      const std::string& help)
{
    // The option may be given several times, and each use adds one text.
    options.push_back({name, form, help, "", [&](const std::string& value) {
                           texts.push_back(value);
                           return !value.empty();
                       }});
}

void CommandLine::Add(const std::string& name, std::optional<Vector3>& place, const std::string& help)
{
    // ReadNumbers throws by itself if there aren't three numbers, so there is nothing left to
    // refuse here.
    options.push_back({name, "a place X,Y,Z", help, "", [&](const std::string& text) {
                           const std::vector<float> numbers = ReadNumbers(text, 3);
                           place = {numbers[0], numbers[1], numbers[2]};
                           return true;
                       }});
}

void CommandLine::AddChoice(const std::string& name, std::string& choice,
                            const std::vector<std::string>& choices, const std::string& help)
{
    // The choices are copied into the function, so the caller's list may go; the chosen text is
    // only referred to.
    options.push_back({name, fmt::format("{}", fmt::join(choices, " or ")), help, choice,
                       [=, &choice](const std::string& text) {
                           choice = text;
                           return std::ranges::find(choices, text) != choices.end();
                       }});
}

void CommandLine::AddWhole(const std::string& name, const std::string& form, const std::string& help)
{
    // Without a function to read it, the option counts as whole: its name and value are one
    // argument, which Read only checks.
    options.push_back({name, form, help, "", {}});
}

// Words are required, and are filled in the order of these calls.
void CommandLine::AddWord(const std::string& name, std::string& word, const std::string& help)
{
    words.push_back({name, help, &word});
}

void CommandLine::AddWords(const std::string& name, std::vector<std::string>& list, const std::string& help)
{
    // This also changes how Read takes arguments with a single dash: they become words instead of
    // unknown options.
    furtherWords = {name, help};
    further = &list;
}

// A Refusal ends with 2, also if the work throws it; other exceptions end with EXIT_FAILURE.
int CommandLine::Run(int count, char** given, const std::function<void()>& work)
try
{
    arguments.assign(given, given + count);
    // Help wins wherever it stands, even among arguments that would be refused.
    if (std::ranges::find(arguments, "--help") != arguments.end())
        PrintHelp();
    else
    {
        Read();
        work();
    }
    return EXIT_SUCCESS;
}
catch (const Refusal& refusal)
{
    std::cerr << refusal.what() << "\n";
    return 2;
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return EXIT_FAILURE;
}

void CommandLine::Read()
{
    for (std::size_t i = 1; i < arguments.size(); ++i)
    {
        const std::string& argument = arguments[i];
        // The order of these cases matters. A whole option has no function to call, so it is
        // sorted out first, and one without a form must not use up the next argument. The ++i
        // moves on to the value, which the last two cases then use. A value may start with one
        // dash, as -5 does, but two dashes mean that the value was forgotten.
        if (!argument.starts_with('-') || (further && !argument.starts_with("--")))
            TakeWord(argument);
        else if (const Option& option = Find(argument); !option.read)
            CheckWhole(option, argument);
        else if (option.form.empty())
            option.read({});
        else if (++i == arguments.size() || arguments[i].starts_with("--"))
            throw Refusal(option.name + " needs " + option.form);
        else if (!option.read(arguments[i]))
            throw Refusal(fmt::format("{} needs {}, not \"{}\"", option.name, option.form, arguments[i]));
    }
    // Only now is it certain that no later argument fills the missing word.
    if (wordsTaken < words.size())
        throw Refusal(fmt::format("{} is missing: {}", words[wordsTaken].name, GetUsage()));
}

const CommandLine::Option& CommandLine::Find(const std::string& argument) const
{
    // For "--Say Hello there" this gives "--say", so the name of a whole option has to be
    // registered in small letters. Without a space the entire argument is taken.
    const std::string whole = ToLower(argument.substr(0, argument.find(' ')));
    std::string known;
    for (const Option& option : options)
    {
        // Options that read a value have to match exactly, capitals included.
        if (option.name == (option.read ? argument : whole))
            return option;
        known += option.name + ", ";
    }
    // The list ends with a comma and a space, so --help follows it directly.
    throw Refusal(fmt::format("there is no option {}, but there are {}--help", argument, known));
}

void CommandLine::CheckWhole(const Option& option, const std::string& argument)
{
    // The 2 stands for a space and at least one more character: for "--say", 5 + 2 lets "--say x"
    // pass but not "--say " with nothing behind it.
    if (!option.form.empty() && argument.size() < option.name.size() + 2)
        throw Refusal(
            fmt::format("{0} needs {1}, all in quotation marks: \"{0} ...\"", option.name, option.form));
}

void CommandLine::TakeWord(const std::string& word)
{
    // Required words come first; what is left goes to the further list, if there is one.
    if (wordsTaken < words.size())
        *words[wordsTaken++].text = word;
    else if (further)
        further->push_back(word);
    else
        throw Refusal(fmt::format("\"{}\" is too much: {}", word, GetUsage()));
}

std::string CommandLine::GetUsage() const
{
    // The first argument is the program's path, which is why Run keeps it and Read starts at 1.
    std::string usage = std::filesystem::path(arguments.at(0)).filename().string() + " [option...]";
    for (const Word& word : words)
        usage += " " + word.name;
    return further ? usage + " [" + furtherWords.name + "...]" : usage;
}

void CommandLine::PrintHelp() const
{
    std::vector<std::pair<std::string, std::string>> rows;
    for (const Word& word : words)
        rows.emplace_back(word.name, word.help);
    if (further)
        rows.emplace_back(furtherWords.name, furtherWords.help);
    // Whole options with a value are shown in quotation marks, as they have to be typed.
    for (const auto& [name, form, help, standard, read] : options)
        rows.emplace_back(read || form.empty() ? name : "\"" + name + " ...\"",
                          help + (form.empty() ? "" : ": " + form) +
                              (standard.empty() ? "" : " (" + standard + ")"));

    std::cout << purpose << "\n\n" << GetUsage() << "\n";
    // The longest name sets the width of the first column, so all rows have to be gathered before
    // one is printed.
    std::size_t width = 0;
    for (const auto& [name, help] : rows)
        width = std::max(width, name.size());
    for (const auto& [name, help] : rows)
        std::cout << fmt::format("  {:{}}  {}\n", name, width, help);
}

std::vector<float> CommandLine::ReadNumbers(const std::string& text, std::size_t count)
{
    std::vector<float> numbers;
    // The <= lets an empty end be seen: "1,2," has one more turn, finds no number there and is
    // refused.
    for (std::size_t begin = 0; begin <= text.size();)
    {
        const std::size_t end = std::min(text.find(',', begin), text.size());
        if (!ReadNumber(text.substr(begin, end - begin), numbers.emplace_back()) ||
            !std::isfinite(numbers.back()))
            break;
        begin = end + 1;
        // Past the end means that the last piece is read. For "1,2,3" the pieces start at 0, 2 and
        // 4, and then begin is 6, beyond the size of 5. With too few or too many numbers the loop
        // just ends, and the text is refused.
        if (begin > text.size() && numbers.size() == count)
            return numbers;
    }
    throw Refusal(
        fmt::format("\"{}\" should be {}", text,
                    count == 1 ? "a number" : fmt::format("{} numbers with commas between them", count)));
}

// The first unknown word is refused by name, together with all that are known. An empty list of
// words passes.
void CommandLine::Check(const std::string& kind, const std::vector<std::string>& words,
                        const std::vector<std::string>& known)
{
    for (const std::string& word : words)
        if (std::ranges::find(known, word) == known.end())
            throw Refusal(
                fmt::format("there is no {} {}, but there are {}", kind, word, fmt::join(known, ", ")));
}

#pragma once

#include "engine/math/Vector3.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

/// What a program can be asked for when it is started. It lists its options and the words that may follow,
/// then `Run` reads them and begins the work. Whatever doesn't fit is refused, and the refusal says what
/// would.
class CommandLine
{
public:
    struct Refusal : std::invalid_argument
    {
        using std::invalid_argument::invalid_argument;
    };

    explicit CommandLine(std::string purpose) : purpose(std::move(purpose)) {}

    // What stands in the variable counts unless somebody asks for something else. `form`: what a value looks
    // like.
    void Add(const std::string& name, bool& isWanted, const std::string& help);
    void Add(const std::string& name, int& number, int least, int most, const std::string& help);
    void Add(const std::string& name, float& number, float least, float most, const std::string& help);
    void Add(const std::string& name, std::string& text, const std::string& form, const std::string& help);
    /// One that may be given several times.
    void Add(const std::string& name, std::vector<std::string>& texts, const std::string& form,
             const std::string& help);
    void Add(const std::string& name, std::optional<Vector3>& place, const std::string& help);
    void AddChoice(const std::string& name, std::string& choice, const std::vector<std::string>& choices,
                   const std::string& help);

    /// An option that is one argument with its value, as "-map outpost", and that is read from `arguments`.
    void AddWhole(const std::string& name, const std::string& form, const std::string& help);

    void AddWord(const std::string& name, std::string& word, const std::string& help); // must be given
    void AddWords(const std::string& name, std::vector<std::string>& list, const std::string& help);

    int Run(int count, char** given, const std::function<void()>& work); // the program's exit code

    /// "1.5,-3"; refused unless there are just so many.
    static std::vector<float> ReadNumbers(const std::string& text, std::size_t count);

    /// Refuses words that aren't among those that there are.
    static void Check(const std::string& kind, const std::vector<std::string>& words,
                      const std::vector<std::string>& known);

    static inline std::vector<std::string> arguments; // the program's own path first

private:
    struct Option
    {
        std::string name, form, help, standard;
        std::function<bool(const std::string&)> read; // false: it has another form; none: see AddWhole
    };
    struct Word
    {
        std::string name, help;
        std::string* text = nullptr;
    };

    template <typename Number>
    void AddNumber(const std::string& name, Number& number, Number least, Number most,
                   const std::string& help);
    void Read();
    const Option& Find(const std::string& argument) const;
    static void CheckWhole(const Option& option, const std::string& argument);
    void TakeWord(const std::string& word);
    std::string GetUsage() const;
    void PrintHelp() const;

    std::string purpose;
    std::vector<Option> options;
    std::vector<Word> words;
    std::size_t wordsTaken = 0;
    Word furtherWords;
    std::vector<std::string>* further = nullptr;
};

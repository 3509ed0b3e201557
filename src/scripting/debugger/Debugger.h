#pragma once

#include "scripting/ScriptValue.h"

#include <functional>
#include <map>
#include <set>
#include <vector>

struct lua_Debug;

/// Holds a script at the lines that its writer has marked, and shows him what it knows there.
class Debugger
{
public:
    /// Called while a script is held. It goes on when this returns.
    explicit Debugger(std::function<void(const char* reason)> hold);
    ~Debugger();
    Debugger(const Debugger&) = delete;

    void SetBreakpoints(const std::string& file, const std::set<int>& lines);

    enum class Way
    {
        On,   // to the next breakpoint
        Into, // whatever is called next
        Over,
        Out
    };
    void Go(Way next);

    struct Frame
    {
        std::string function, file; // the latter on the disk
        int line;
    };
    std::vector<Frame> GetFrames() const;

    struct Variable
    {
        std::string name, value, type;
        int reference = 0; // to what it contains; 0: nothing
    };
    int OpenLocals(int frame); // these two give references
    int OpenUpvalues(int frame);
    std::vector<Variable> GetVariables(int reference);
    Variable Evaluate(const std::string& text, int frame); // throws ScriptError

private:
    /// Something that can be opened.
    struct Opened
    {
        enum Kind
        {
            Locals,
            Upvalues,
            Value
        } kind;
        int frame;
        ScriptValue value;
    };

    static void OnLine(lua_State* lua, lua_Debug* at);
    const char* FindReason(lua_State* lua, lua_Debug* at) const; // none: it may go on
    void Hold(lua_State* lua, const char* reason);
    int Open(const Opened& what);
    Variable Show(const std::string& name); // what lies on top of the stack, which goes
    void ListTable(std::vector<Variable>& list);
    void ListMembers(std::vector<Variable>& list);

    std::function<void(const char* reason)> hold;
    std::map<std::string, std::set<int>> breakpoints; // by file
    std::set<int> lines;                              // of all files together
    Way way = Way::On;
    lua_State* from = nullptr; // where the last step began,
    int depth = 0;             // and how deep
    lua_State* held = nullptr;
    std::vector<Opened> opened;

    static inline Debugger* instance = nullptr;
};

#pragma once

/// Marks components that run code of a mod.
class ScriptHost
{
};

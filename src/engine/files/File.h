#pragma once

#include <functional>
#include <string>
#include <string_view>

/// Whole files. Bytes and texts are both strings.
std::string ReadFile(const std::string& path); // throws ContentError
std::string ReadText(const std::string& path); // the same, without a byte-order mark

/// Makes the folder if need be. Whatever happens, the file is either the old one or the new one, complete.
void WriteFile(const std::string& path, std::string_view bytes);
/// Nobody else writes the file while its new text is made from the old one.
void RewriteFile(const std::string& path, const std::function<std::string()>& make);

/// What can't be read stays beside the new file, for whoever wants to mend it.
void SetAside(const std::string& path);
bool HasBeenSetAside(const std::string& path); // at any time

inline constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF"; // some texts are written with it

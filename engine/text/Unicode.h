// Unicode helpers. All strings are UTF-8; length limits shared with other programs count UTF-16 units.
#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Reads the character at this offset and moves it on to the next one. An invalid byte sequence reads as U+FFFD.
char32_t NextCharacter(std::string_view text, size_t& at);

bool IsUtf8(std::string_view text);
/// Replaces every invalid byte sequence with U+FFFD.
std::string ToValidUtf8(std::string_view text);

std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view characters);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);

size_t Utf16Length(std::string_view text);
/// The longest prefix of at most that many UTF-16 units. Never splits a character.
std::string_view CutUtf16(std::string_view text, size_t units);
/// Counts user-perceived characters: a character with its combining marks is one.
size_t CountTextElements(std::string_view text);

bool IsLetter(char32_t character);
bool IsDecimalDigit(char32_t character);
bool IsMark(char32_t character);    ///< combines with the character before it
bool IsFormat(char32_t character);  ///< invisible, such as a joiner or a text direction
bool IsControl(char32_t character);
bool IsWhiteSpace(char32_t character);

/// Empty or only whitespace.
bool IsBlank(std::string_view text);
std::string_view Trim(std::string_view text);
std::string WithoutControls(std::string_view text);

/// One-to-one mapping, independent of the locale.
char32_t ToLower(char32_t character);
char32_t ToUpper(char32_t character);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

bool EqualIgnoringCase(std::string_view a, std::string_view b);
bool ContainsIgnoringCase(std::string_view text, std::string_view part);
bool StartsWithIgnoringCase(std::string_view text, std::string_view beginning);

/// Full compatibility decomposition: look-alike forms become plain letters followed by their marks.
std::u32string Decompose(char32_t character);
std::string Decompose(std::string_view text);

}  // namespace engine

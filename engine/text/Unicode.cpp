/*
 * Walks through text character by character with the macros and tables of ICU. UTF-8 is decoded by
 * NextCharacter and written by Append, which both put U+FFFD in place of what is invalid, so
 * damaged input doesn't stop a conversion. IsUtf8 decodes for itself, because it has to notice bad
 * bytes. Trim and CutUtf16 return views into the caller's text, which must outlive them.
 */
#include "engine/text/Unicode.h"

#include <unicode/uchar.h>
#include <unicode/unorm2.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

void Append(std::string& text, char32_t character) {
    char bytes[U8_MAX_LENGTH];
    int32_t length = 0;
    UBool isError = false;
    U8_APPEND(bytes, length, U8_MAX_LENGTH, UChar32(character), isError);
    // Surrogates and values above 0x10FFFF have no UTF-8 form. The call to itself goes one level
    // deep, since U+FFFD has one.
    if (isError) return Append(text, 0xFFFD);
    text.append(bytes, length);
}

template <class F>
std::string Map(std::string_view text, F&& map) {
    std::string mapped;
    mapped.reserve(text.size());
    for (size_t at = 0; at < text.size();) Append(mapped, map(NextCharacter(text, at)));
    return mapped;
}

bool IsOfCategory(char32_t character, uint32_t mask) { return (U_GET_GC_MASK(UChar32(character)) & mask) != 0; }

}  // namespace

// The offset must lie before the end. Each call moves it by at least one byte, so loops over it
// finish.
char32_t NextCharacter(std::string_view text, size_t& at) {
    UChar32 character;
    U8_NEXT_OR_FFFD(text.data(), at, text.size(), character);
    return char32_t(character);
}

bool IsUtf8(std::string_view text) {
    const char* bytes = text.data();
    int32_t length = int32_t(text.size());
    for (int32_t i = 0; i < length;) {
        if (static_cast<signed char>(bytes[i]) >= 0) {
            ++i;
            continue;
        }
        UChar32 character;
        U8_NEXT(bytes, i, length, character);
        // U8_NEXT reports a malformed sequence as a negative value.
        if (character < 0) return false;
    }
    return true;
}

// Mapping each character to itself is enough, because reading already replaces the invalid bytes.
std::string ToValidUtf8(std::string_view text) {
    return Map(text, [](char32_t c) { return c; });
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    for (size_t at = 0; at < text.size();) characters += NextCharacter(text, at);
    return characters;
}

std::string ToUtf8(std::u32string_view characters) {
    std::string text;
    for (char32_t c : characters) Append(text, c);
    return text;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        const char32_t c = NextCharacter(text, at);
        // U+1F600, for example, becomes the pair D83D DE00.
        if (c > 0xFFFF) {
            units += char16_t(U16_LEAD(c));
            units += char16_t(U16_TRAIL(c));
        } else {
            units += char16_t(c);
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    for (size_t i = 0; i < units.size();) {
        UChar32 character;
        // An unpaired surrogate comes out as itself, and Append turns it into U+FFFD.
        U16_NEXT(units.data(), i, units.size(), character);
        Append(text, char32_t(character));
    }
    return text;
}

size_t Utf16Length(std::string_view text) {
    size_t length = 0;
    for (size_t at = 0; at < text.size();) length += NextCharacter(text, at) > 0xFFFF ? 2 : 1;
    return length;
}

std::string_view CutUtf16(std::string_view text, size_t units) {
    // A character never takes fewer UTF-8 bytes than UTF-16 units, so short text needs no count.
    if (text.size() <= units) return text;
    for (size_t at = 0, length = 0; at < text.size();) {
        const size_t end = at;
        length += NextCharacter(text, at) > 0xFFFF ? 2 : 1;
        // When "a" and U+1F600 are cut to 2 units, the length goes from 1 to 3, so only "a" is
        // kept.
        if (length > units) return text.substr(0, end);
    }
    return text;
}

size_t CountTextElements(std::string_view text) {
    size_t count = 0;
    // A mark counts only when it opens the text: "e" with U+0301 is one element, and so is U+0301
    // alone.
    for (size_t at = 0; at < text.size();) count += !IsMark(NextCharacter(text, at)) || count == 0;
    return count;
}

bool IsLetter(char32_t c) { return IsOfCategory(c, U_GC_L_MASK); }
bool IsDecimalDigit(char32_t c) { return IsOfCategory(c, U_GC_ND_MASK); }
bool IsMark(char32_t c) { return IsOfCategory(c, U_GC_M_MASK); }
bool IsFormat(char32_t c) { return IsOfCategory(c, U_GC_CF_MASK); }
bool IsControl(char32_t c) { return IsOfCategory(c, U_GC_CC_MASK); }
bool IsWhiteSpace(char32_t c) { return u_isUWhiteSpace(UChar32(c)); }

bool IsBlank(std::string_view text) { return Trim(text).empty(); }

std::string_view Trim(std::string_view text) {
    // The bounds start crossed, so text of nothing but white space gives an empty view. For " a b
    // " they end at 1 and 4.
    size_t begin = text.size(), end = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        if (IsWhiteSpace(NextCharacter(text, at))) continue;
        begin = std::min(begin, start);
        end = at;
    }
    return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

// Tabs and line breaks are control characters too and are dropped.
std::string WithoutControls(std::string_view text) {
    std::string kept;
    for (size_t at = 0; at < text.size();) {
        const char32_t c = NextCharacter(text, at);
        if (!IsControl(c)) Append(kept, c);
    }
    return kept;
}

char32_t ToLower(char32_t c) { return char32_t(u_tolower(UChar32(c))); }
// The small sharp s has no single capital here and stays as it is, so the comparisons below don't
// match it with "SS".
char32_t ToUpper(char32_t c) { return char32_t(u_toupper(UChar32(c))); }
std::string ToLower(std::string_view text) {
    return Map(text, [](char32_t c) { return ToLower(c); });
}
std::string ToUpper(std::string_view text) {
    return Map(text, [](char32_t c) { return ToUpper(c); });
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    auto upper = [](char c) { return c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c; };
    // Only ASCII lies before i in both texts, so the cut falls between characters. The sizes can't
    // be compared first: U+017F has two bytes, yet it equals "s".
    for (size_t i = 0; i < a.size() && i < b.size(); ++i) {
        // The rest needs the Unicode tables: some non-ASCII letters have ASCII capitals.
        if ((a[i] | b[i]) & 0x80) return ToUpper(a.substr(i)) == ToUpper(b.substr(i));
        if (upper(a[i]) != upper(b[i])) return false;
    }
    return a.size() == b.size();
}
bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    // An empty part is found in every text.
    return ToUpper(text).find(ToUpper(part)) != std::string::npos;
}
bool StartsWithIgnoringCase(std::string_view text, std::string_view beginning) {
    return ToUpper(text).starts_with(ToUpper(beginning));
}

std::u32string Decompose(char32_t character) {
    UErrorCode error = U_ZERO_ERROR;
    static const UNormalizer2* form = unorm2_getNFKDInstance(&error);
    char16_t units[32];  // the longest has 18
    int32_t length = unorm2_getDecomposition(form, UChar32(character), units, std::size(units), &error);
    // A negative length means that the character has no decomposition. U+FB01 has one, the letters
    // f and i.
    if (length < 0) return {character};
    std::u32string characters;
    for (int32_t at = 0; at < length;) {
        UChar32 next;
        U16_NEXT(units, at, length, next);
        characters += char32_t(next);
    }
    return characters;
}

std::string Decompose(std::string_view text) {
    std::string parts;
    // Each character is decomposed alone, so marks from neighbouring characters keep their order
    // and aren't sorted as in full NFKD text.
    for (size_t at = 0; at < text.size();) parts += ToUtf8(Decompose(NextCharacter(text, at)));
    return parts;
}

}  // namespace engine

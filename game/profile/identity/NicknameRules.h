// Nickname rules, checked locally before asking the server.
#pragma once

#include "engine/text/EnumNames.h"

enum class NicknameIssue { None, Empty, TooShort, InvalidCharacter, SameAsCurrent, BadWord };
BOOST_DESCRIBE_ENUM(NicknameIssue, None, Empty, TooShort, InvalidCharacter, SameAsCurrent, BadWord)

struct NicknameCheck {
    NicknameIssue issue = NicknameIssue::None;
    char16_t invalidCharacter = 0;  ///< the first one

    bool IsValid() const { return issue == NicknameIssue::None; }
    bool operator==(const NicknameCheck&) const = default;
};

class NicknameRules {
public:
    static constexpr size_t MinLength = 3;
    static constexpr size_t MaxLength = 12;  ///< enforced by the input field, not by Check

    static NicknameCheck Check(const std::string& candidate, std::string_view currentName);
    /// Latin letters and digits.
    static bool IsAllowed(char16_t character);
};

/*
 * Checks a nickname by its characters, length, difference from the current name and the chat
 * filter, and reports the first issue found.
 */
#include "game/profile/identity/NicknameRules.h"

#include "engine/text/Unicode.h"
#include "game/social/chat/ChatFilter.h"

NicknameCheck NicknameRules::Check(const std::string& candidate, std::string_view currentName) {
    if (candidate.empty()) return {NicknameIssue::Empty};
    for (char16_t character : engine::ToUtf16(candidate)) {
        if (!IsAllowed(character)) return {NicknameIssue::InvalidCharacter, character};
    }
    // Only ASCII is left here, so the byte count is the character count. "a!" has already ended as
    // InvalidCharacter, while "ab" ends here as TooShort.
    if (candidate.size() < MinLength) return {NicknameIssue::TooShort};
    if (engine::EqualIgnoringCase(candidate, currentName)) return {NicknameIssue::SameAsCurrent};
    if (ChatFilter::ContainsBadWord(candidate)) return {NicknameIssue::BadWord};
    return {};
}

bool NicknameRules::IsAllowed(char16_t character) {
    return (character >= 'A' && character <= 'Z') || (character >= 'a' && character <= 'z') ||
           (character >= '0' && character <= '9');
}

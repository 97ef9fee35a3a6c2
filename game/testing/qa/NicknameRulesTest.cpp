/*
 * Runs a fixed table of nicknames through NicknameRules::Check and compares each answer with the
 * expected one. A mismatch is logged and counted, and the loop goes on, so one run shows all the
 * failures. The totals end up in the summary text.
 */
#include "game/testing/qa/NicknameRulesTest.h"

#include "engine/text/EnumNames.h"
#include "game/profile/identity/NicknameRules.h"

using engine::Log;

namespace {

struct Expectation {
    const char* candidate;  ///< null: none was given
    NicknameIssue issue;
    char16_t character = 0;
};

using enum NicknameIssue;
// The rows also pin edges and precedence: 3 and 12 letters pass, "я" is reported as a wrong
// character although it is short too, and "Тест" names its first letter. "PLAYER2504" shows that
// case does not make a name new.
constexpr Expectation Expectations[] = {
    {nullptr, Empty},
    {"", Empty},
    {"ab", TooShort},
    {"abc", None},
    {"abcdefghijkl", None},
    {"12345", None},
    {"fucker", BadWord},
    {"sh1thead", BadWord},
    {"Тест", InvalidCharacter, u'Т'},
    {"ab c", InvalidCharacter, u' '},
    {"ab_c", InvalidCharacter, u'_'},
    {"café", InvalidCharacter, u'é'},
    {"я", InvalidCharacter, u'я'},
    {"Player2504", SameAsCurrent},
    {"PLAYER2504", SameAsCurrent},
};

}  // namespace

void NicknameRulesTest::RunAll() {
    int passed = 0, failed = 0;
    for (const Expectation& expected : Expectations) {
        // A std::string cannot be built from null, so a missing candidate is checked as an empty
        // one.
        const std::string candidate = expected.candidate ? expected.candidate : "";
        const std::string description = fmt::format("\"{}\" -> {}", candidate, expected.issue);
        // The character is compared too, so the right issue with the wrong character still fails.
        if (NicknameRules::Check(candidate, CurrentName) == NicknameCheck{expected.issue, expected.character}) {
            ++passed;
            Log::Info("[NicknameRulesTest] PASS: {}", description);
        } else {
            ++failed;
            Log::Error("[NicknameRulesTest] FAIL: {}", description);
        }
    }
    _lastSummary = fmt::format("passed: {}, failed: {}", passed, failed);
    Log::Info("[NicknameRulesTest] {}", _lastSummary);
}

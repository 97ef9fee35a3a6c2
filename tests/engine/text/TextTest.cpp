/*
 * Checks the text helpers by example: counting and repairing Unicode, comparing without case,
 * turning names into other spellings, and converting enums, numbers, times and bytes to text and
 * back. The helpers are called directly with literals and share no state. Pairs that undo each
 * other are tested as round trips; readers that return an optional are also given input they must
 * refuse. One time test changes the TZ variable of the whole process and leaves it changed.
 */
#include "engine/text/EnumNames.h"
#include "engine/text/Hex.h"
#include "engine/text/Names.h"
#include "engine/text/Numbers.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "tests/support/Frames.h"

using namespace engine;

namespace {

// The negative value and the gap between 0 and 5 show that names go by value and not by position.
enum class Place { None = -1, Lobby, MatchRoom = 5 };
BOOST_DESCRIBE_ENUM(Place, None, Lobby, MatchRoom)

TEST(Unicode, CountsAndCutsAsOthersCount) {
    std::string text = "aя€🎒";  // 1, 2, 3 and 4 bytes
    // UTF-16 needs 1 + 1 + 1 + 2 units, since the last character takes a surrogate pair.
    EXPECT_EQ(Utf16Length(text), 5u);
    EXPECT_EQ(CutUtf16(text, 5), text);
    // A cut at 4 would split the pair, so the whole character goes and 3 units remain.
    EXPECT_EQ(CutUtf16(text, 4), "aя€");
    EXPECT_EQ(CutUtf16(text, 2), "aя");
    EXPECT_EQ(CutUtf16(text, 0), "");
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
    EXPECT_EQ(ToUtf8(ToUtf32(text)), text);
    EXPECT_EQ(CountTextElements(""), 0u);
    EXPECT_EQ(CountTextElements("e\u0301\u0327x🎒"), 3u);
    // A combining mark with nothing before it counts as an element of its own.
    EXPECT_EQ(CountTextElements("\u0301a"), 2u);
}

TEST(Unicode, ReplacesWhatIsNoCharacter) {
    EXPECT_TRUE(IsUtf8("aя€🎒"));
    // In turn: a byte that UTF-8 does not use, a lead byte without its follower, an encoded
    // surrogate, an overlong form and a four-byte character cut short.
    for (std::string broken : {"\xff", "a\xd0", "\xed\xa0\x80", "\xc0\xaf", "\xf0\x9f\x8e"}) {
        EXPECT_FALSE(IsUtf8(broken));
        EXPECT_TRUE(IsUtf8(ToValidUtf8(broken)));
        EXPECT_NE(ToValidUtf8(broken).find("\uFFFD"), std::string::npos);
    }
    EXPECT_EQ(ToUtf8(std::u16string{0xD83C, u'a'}), "\uFFFDa");
}

TEST(Unicode, TrimsAndCleans) {
    EXPECT_EQ(Trim("\u00a0\t a b\u2003\n"), "a b");
    EXPECT_TRUE(IsBlank(" \u3000\r"));
    // The zero-width space is not white space in Unicode, so the text is not blank.
    EXPECT_FALSE(IsBlank("\u200b"));
    EXPECT_EQ(WithoutControls("a\n\x7f\u0085b\u200d"), "ab\u200d");
    EXPECT_TRUE(EqualIgnoringCase("ПРИВЕТ", "привет"));
    // Case is compared one character to one, so ß does not match two letters.
    EXPECT_FALSE(EqualIgnoringCase("ss", "ß"));
    EXPECT_TRUE(EqualIgnoringCase("SCAR", "scar"));
    EXPECT_TRUE(EqualIgnoringCase("ſcar", "SCAR"));
    EXPECT_FALSE(EqualIgnoringCase("SCAR", "SCARs"));
    // These two differ by the same bit as a capital and its small letter, which must not count
    // unless they are letters.
    EXPECT_FALSE(EqualIgnoringCase("[", "{"));
    EXPECT_TRUE(ContainsIgnoringCase("Большой Взрыв", "взр"));
    EXPECT_TRUE(Decompose(U'Ａ') == U"A");
    EXPECT_TRUE(Decompose(U'ﬁ') == U"fi");
    EXPECT_TRUE(Decompose(U'é') == U"e\u0301");
    EXPECT_TRUE(Decompose(U'x') == U"x");
    EXPECT_EQ(Decompose(U'ﷺ').size(), 18u);
}

TEST(Names, TakeTheSpellingOfTheirRoad) {
    struct Case {
        const char *name, *camel, *snake;
    };
    // In a run of capitals the last one begins the next word: URLBase becomes url_base. Digits
    // start no word, and an underscore already there is not doubled.
    for (auto [name, camel, snake] :
         {Case{"PlayerId", "playerId", "player_id"}, Case{"Db", "db", "db"}, Case{"URLBase", "urlBase", "url_base"},
          Case{"ID", "id", "id"}, Case{"SourceNotFound", "sourceNotFound", "source_not_found"},
          Case{"Room1x1Config", "room1x1Config", "room1x1_config"}, Case{"a_B", "a_B", "a_b"}, Case{"", "", ""}}) {
        EXPECT_EQ(CamelCase(name), camel);
        EXPECT_EQ(SnakeCase(name), snake);
    }
}

TEST(EnumNames, GoBothWays) {
    // A value without a name is written as its number.
    EXPECT_EQ(fmt::format("{} {}", Place::MatchRoom, Place(9)), "MatchRoom 9");
    EXPECT_EQ(ParseEnum<Place>("None"), Place::None);
    EXPECT_EQ(ParseEnum<Place>("none"), std::nullopt);
    EXPECT_EQ(ParseEnum<Place>("matchroom", true), Place::MatchRoom);
}

TEST(Numbers, FollowTheirPattern) {
    struct Case {
        double value;
        const char *pattern, *expected;
    };
    // Halves go away from zero, judged by the decimal digits as written: the double 2.675 lies
    // slightly below its text and still gives 2.68. A # drops a trailing zero that a 0 keeps, and
    // a value rounded to zero loses its minus.
    for (auto [value, pattern, expected] :
         {Case{2.5, "0", "3"}, Case{-2.5, "0", "-3"}, Case{2.675, "0.00", "2.68"}, Case{1.005, "0.##", "1.01"},
          Case{2.0, "0.##", "2"}, Case{2.10, "0.0#", "2.1"}, Case{2.0, "0.0#", "2.0"}, Case{7, "00", "07"},
          Case{-0.01, "0.#", "0"}, Case{123456.78, "0.0", "123456.8"}, Case{1e20, "0", "100000000000000000000"}}) {
        EXPECT_EQ(FormatNumber(value, pattern), expected) << value;
    }
    EXPECT_EQ(FormatNumber(0.15f, "0.#"), "0.2");
    // Gives the double nearest to the float's short text, not the widened 0.10000000149.
    EXPECT_EQ(ShortNumber(0.1f), 0.1);
}

TEST(TimeText, ReadsAndWritesIso) {
    for (std::string text :
         {"2026-01-31T08:05:09.25Z", "2026-02-28T23:59:59Z", "9999-12-31T23:59:59.9999999Z", "0001-01-01T00:00:00"}) {
        ASSERT_TRUE(ParseIsoTime(text)) << text;
        EXPECT_EQ(IsoTime(*ParseIsoTime(text)), text);
    }
    EXPECT_EQ(ParseIsoTime("2026-01-31T03:05:09+03:00"), ParseIsoTime("2026-01-31T00:05:09"));
    // Three hours east of UTC this moment would lie before the earliest time, so it is held at
    // that end.
    EXPECT_EQ(ParseIsoTime("0001-01-01T00:00:00+03:00"), EarliestTime);
    for (auto text :
         {"", "2026-02-30", "2026-1-31", "2026-01-31T24:00:00", "2026-01-31T08:05:09x", "2026-01-31T08:05:+9"}) {
        EXPECT_FALSE(ParseIsoTime(text)) << text;
    }
}

TEST(TimeText, FollowsPatterns) {
    UtcTime time = *ParseIsoTime("2026-01-31T08:05:09.0254Z");
    EXPECT_EQ(FormatTime(time, "yyyy-MM-dd'T'HH:mm:ss.fff'Z'"), "2026-01-31T08:05:09.025Z");
    EXPECT_EQ(FormatTime(time, "yyyy-MM-dd HH:mm:ss 'UTC'"), "2026-01-31 08:05:09 UTC");
    // POSIX counts the offset westwards, so UTC-3 is three hours ahead of UTC and 08:05 becomes
    // 11:05.
    setenv("TZ", "UTC-3", 1);
    tzset();
    EXPECT_EQ(FormatLocalTime(time, "HH:mm"), "11:05");
    // Three hours more would pass the end of the range, and there is no text for that.
    EXPECT_EQ(FormatLocalTime(LatestTime, "HH:mm"), std::nullopt);
    EXPECT_EQ(FromUnixMilliseconds(UnixMilliseconds(time)), *ParseIsoTime("2026-01-31T08:05:09.025Z"));
    EXPECT_EQ(IsoTime(FromUnixMilliseconds(std::numeric_limits<int64_t>::max())), "9999-12-31T23:59:59.999Z");
}

TEST(Hex, GoesBothWays) {
    // The length is given because the first byte is zero and would end a C string.
    EXPECT_EQ(ToHex(std::string("\x00\xff\x1a", 3)), "00ff1a");
    EXPECT_EQ(FromHex("00FF1a"), std::string("\x00\xff\x1a", 3));
    // A sign or a blank, which common number parsers accept, is refused here.
    for (auto text : {"0", "0g", "+1", " 1"}) EXPECT_FALSE(FromHex(text)) << text;
}

}  // namespace

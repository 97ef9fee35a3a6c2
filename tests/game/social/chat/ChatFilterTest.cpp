/*
 * Checks which chat text is masked and which is left alone. The first tests give
 * ChatProfanityMatcher small lists of their own, so each rule can be seen by itself; the others
 * ask ChatFilter, which works with the bundled lists and a downloaded one. ChatFilter keeps its
 * words in static state shared by the whole process, so the test that expects it not to be loaded
 * yet must come before any other that uses it.
 */
#include "game/social/chat/ChatFilter.h"

#include "content/Content.h"
#include "content/DataFiles.h"
#include "game/social/chat/ChatProfanityMatcher.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/support/TemporaryData.h"

#include <gmock/gmock.h>

#include <sstream>

namespace {

struct Case {
    std::string text, masked;
};

TEST(ChatProfanityMatcher, SeesAWordThroughItsDisguises) {
    // The first argument maps hexadecimal code points to letters: 3C2 is ς, read as s, which lets
    // "peςt" match. The two malformed lines after it must be skipped without harm.
    ChatProfanityMatcher matcher("3C2=s\nnonsense\n1=2=3\n", "");
    // Windows line ends and the empty line must not become part of a word. With false, entries
    // match whole words only, so "pests" stays. The star in "б*д" stands for no letter, as "бад"
    // shows.
    matcher.AddWords("pest\r\nкот\n\nхор\nб*д\n", false);
    // Stars replace the letters of a match one UTF-16 unit at a time, while spaces, dots and
    // joiners between them stay. A star in the text may stand for missing letters, as in "p*t",
    // but needs real letters around it.
    const Case cases[] = {
        {"a pest!", "a ****!"},
        {"p3$t", "****"},
        {"p e s t", "* * * *"},
        {"pe.st", "**.**"},
        {"peeeest", "*******"},
        {"p e e s t", "* * * * *"},
        {"p*t and p**t", "*** and ****"},
        {"PÉST", "****"},
        {"peςt", "****"},
        {"pe\u200dst", "**\u200d**"},
        {"кот kot k0t koт", "*** *** *** ***"},
        {"xop", "***"},
        {"\U0001D429est", "*****"},  // two UTF-16 units for the first letter
        {"pests impest mypest", "pests impest mypest"},
        {"pes", "pes"},
        {"*****", "*****"},
        {"p **** it", "p **** it"},  // a word that was masked before is no wildcard
        {"съкот", "съ***"},          // a hard sign ends a prefix
        {"бад", "бад"},
        {"", ""},
    };
    for (const Case& c : cases) EXPECT_EQ(matcher.Filter(c.text), c.masked) << c.text;
}

TEST(ChatProfanityMatcher, LetsStemsGoOnButNoExceptions) {
    // The second argument lists exceptions. They win over a stem, so "pester" stays despite "pes",
    // and also over a listed word, as with "даль".
    ChatProfanityMatcher matcher("", "pester\nдаль");
    // With true, an entry is the start of a word and the mask runs to that word's end: "pesky"
    // becomes five stars. It doesn't match inside a word, so "impes" stays.
    matcher.AddWords("pes\nrot", true);
    matcher.AddWords("даль\nнего", false);
    const Case cases[] = {
        {"pesky pests", "***** *****"},
        {"pester", "pester"},
        {"pe$", "**$"},  // a sign at the end is no letter to hide
        {"impes", "impes"},
        {"даль", "даль"},
        {"дальнего", "дальнего"},  // the soft sign doesn't end the word
    };
    for (const Case& c : cases) EXPECT_EQ(matcher.Filter(c.text), c.masked) << c.text;
}

TEST(ChatFilter, KnowsTheWordsThatItIsBuiltWith) {
    Content::Register();
    // Init is not called in this test. Asking about words is enough to load the lists, which the
    // last check confirms.
    EXPECT_FALSE(ChatFilter::Inited());
    EXPECT_FALSE(ChatFilter::ContainsBadWord(""));
    for (const char* list : {"English", "Russian", "Stems"}) {
        // Each bundled entry must be found by the filter itself, so an entry that an exception or
        // the reading of signs cancels out fails here by name.
        std::istringstream words(std::string(DataFiles::All().at(fmt::format("resources/ChatFilter/{}.txt", list))));
        for (std::string word; std::getline(words, word);) EXPECT_TRUE(ChatFilter::ContainsBadWord(word)) << word;
    }
    EXPECT_TRUE(ChatFilter::ContainsBadWord("придурок")) << "of the remote list";
    for (const char* text : {"съебался", "объебать", "отъебись", "shiit", "you're tard", "naher"})
        EXPECT_TRUE(ChatFilter::ContainsBadWord(text)) << text;
    // Forty copies of five signs make exactly 200 characters. Nearly every one can be read in
    // several ways, and the filter hides such a text whole.
    std::string endless;
    while (endless.size() < 200) endless += "1*$5!";
    EXPECT_EQ(ChatFilter::Filter(endless), std::string(200, '*')) << "it is not matched to its end";
    EXPECT_TRUE(ChatFilter::Inited());
}

TEST(ChatFilter, LearnsTheLatestWords) {
    engine::test::TemporaryData data;
    engine::test::Frames frames;
    engine::test::FakeWeb web;
    engine::test::LogRecorder log;
    ChatFilter::Init();
    // The first download has to end before the page exists. Otherwise it might pick up the new
    // word, and the check below would prove nothing.
    frames.RunUntil([&] { return log.Contains("Remote word list is empty; using bundled dictionaries."); });
    EXPECT_FALSE(ChatFilter::ContainsBadWord("fluffy"));

    const std::string url = URIAddresses::MainConfigsProdactionUSA() + URIAddresses::badwords_RUS;
    web.pages[url.substr(std::string_view("http://web").size())] = {.body = "fluffy\n"};
    ChatFilter::Init();
    // The second Init fetches in the background, so frames run until the word is known.
    EXPECT_TRUE(frames.RunUntil([] { return ChatFilter::ContainsBadWord("fluffy"); }));
    EXPECT_EQ(ChatFilter::Filter("my fluffy cat"), "my ****** cat");
}

// These sentences come close to a match: digits that resemble letters, words that only run
// together across a gap, hard signs inside a word. "näher" must pass in both its composed and
// decomposed spelling, although "naher" is caught above, so its accent can't just be dropped.
TEST(ChatFilter, LeavesOrdinaryTalkAlone) {
    Content::Register();
    for (const char* text : {
             "gg wp, nice shot! who has the sniper?",
             "he's behind you!! look out, rocket launcher",
             "shut the door and duck, far left corner",
             "my ping is 455, yours? mine is 815 lol",
             "can you pass me the ball, as soon as you see it",
             "nah, her account got hacked, but check mine",
             "that class is so good, I assume it's the best assault gun",
             "он за углом, осторожно! кидай гранату",
             "чит у него, я равно не верю",
             "не до конца понял, как открыть портал",
             "дальнего боя у меня нет, только нож",
             "въезд, подъём, объявление, съел, разъём, изъян, адъютант",
             "хлеб, небо, требовать, себе, учебник, рубль, корабль, команда",
             "застрахуй машину, подстрахуй меня, пора спать",
             "ну у меня",
             "он тут с дробовиком",
             "с 3х выстрелов",
             "he's hit",
             "I can't. It's locked",
             "stop! shut the door",
             "that was sick!",
             "cos I lagged",
             "so call it a draw",
             "тут 5 врагов",
             "с 3-х выстрелов",
             "блин! ну у меня лаги",
             "komm näher, NÄHER, na\u0308her",
             "hủy, huỷ, huy\u0309",
             "così, por no jugar",
         }) {
        EXPECT_EQ(ChatFilter::Filter(text), text);
    }
}

}  // namespace

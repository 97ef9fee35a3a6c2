/*
 * Pins down small helpers that stand on their own: time texts, random strings, smoothing, ranges
 * and the singleton lookup. Most checks compare fixed values, while the random ones draw often
 * enough that a missing result is practically ruled out. The singleton test needs frames and a
 * log, since objects vanish with a frame and duplicates are reported.
 */
#include "game/base/inhouse/Extensions.h"
#include "game/base/inhouse/IntExtensions.h"
#include "game/base/inhouse/MinMax.h"
#include "game/base/inhouse/Singleton.h"
#include "game/base/inhouse/StringExtensions.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;
using namespace Quorvane;

TEST(StringExtensions, WritesSpansOfTime) {
    using namespace StringExtensions;
    for (auto [seconds, text] : std::vector<std::pair<int, std::string>>{{0, "0"},
                                                                         {5, "5"},
                                                                         {59, "59"},
                                                                         {60, "1:00"},
                                                                         {65, "1:05"},
                                                                         {3599, "59:59"},
                                                                         {3600, "1:00:00"},
                                                                         {3605, "1:00:05"},
                                                                         {90000, "25:00:00"},
                                                                         {-5, "-5"}}) {
        EXPECT_EQ(ToHMSMin(seconds), text);
    }
    // Fractions round up to the next whole second before the text is made: 59.2 becomes 60 and so
    // 1:00, and 124.01 becomes 125 and so 02:05.
    EXPECT_EQ(ToHMSMin(59.2f), "1:00");
    EXPECT_EQ(ToHMSMin(0.1f), "1");
    EXPECT_EQ(ToMinSecFormat(5), "00:05");
    // This format has no hours, so the minutes run past 59: 6000 / 60 = 100.
    EXPECT_EQ(ToMinSecFormat(6000), "100:00");
    EXPECT_EQ(ToMinSecFormat(124.01f), "02:05");
}

TEST(IntExtensions, DrawsLettersAndDigits) {
    std::string text = IntExtensions::GetRandomString(2000);
    EXPECT_EQ(text.size(), 2000u);
    EXPECT_TRUE(std::ranges::all_of(text, [](unsigned char letter) { return std::isalnum(letter); }));
    // 26 capitals, 26 small letters and 10 digits make 62, and 2000 draws are enough to meet each
    // of them.
    EXPECT_EQ(std::set<char>(text.begin(), text.end()).size(), 62u);
    EXPECT_THROW(IntExtensions::GetRandomString(0), std::invalid_argument);
}

TEST(Extensions, LerpExpApproaches) {
    EXPECT_FLOAT_EQ(Extensions::LerpExp(10.0f, 0.0f, 0.0f), 10);
    // The share left is e to the minus third argument, and e^-ln 2 is one half, so 10 falls to 5.
    // Below, the last two arguments multiply to ln 2 as well.
    EXPECT_FLOAT_EQ(Extensions::LerpExp(10.0f, 0.0f, std::log(2.0f)), 5);
    EXPECT_TRUE(Same(Extensions::LerpExp(Vector3(8, 0, 2), Vector3(0, 4, 2), 2 * std::log(2.0f), 0.5f), {4, 2, 2}));
}

TEST(MinMax, ClampsAndDraws) {
    MinMax range{2, 5};
    EXPECT_EQ(range.Clamp(7), 5);
    EXPECT_EQ(range.Clamp(1), 2);
    // With its ends swapped the range is not put in order: 6 ends at the second value, 2.
    EXPECT_EQ((MinMax{5, 2}.Clamp(6)), 2);
    std::set<int> drawn;
    // The upper end is left out, so 3 is not drawn.
    for (int i = 0; i < 200; ++i) drawn.insert(MinMaxInt{0, 3}.Random());
    EXPECT_THAT(drawn, testing::ElementsAre(0, 1, 2));
}

struct Manager : Singleton<Manager> {};

TEST(Singleton, IsFoundOrMade) {
    test::Frames frames;
    test::LogRecorder log;
    Manager& made = Manager::Instance();
    EXPECT_EQ(made.Object().name, "Manager");
    EXPECT_EQ(&Manager::Instance(), &made);

    made.Object().Destroy();
    frames.Run(1);
    // The destroyed instance must not be handed out again, so the lookup starts anew and finds the
    // one placed first.
    Manager& placed = SceneObject::Create("Placed").Add<Manager>();
    SceneObject::Create("Other").Add<Manager>();
    EXPECT_EQ(&Manager::Instance(), &placed);
    EXPECT_TRUE(log.Contains("На сцене больше одного инстанса для типа Manager"));
    // The instance is known by now, so the warning about duplicates is not repeated.
    Manager::Instance();
    EXPECT_EQ(log.lines.size(), 1u);
}

}  // namespace

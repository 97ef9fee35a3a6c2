/*
 * Checks how the game's region is decided from two web pages that report a country. Each Answers
 * value becomes one run of the parameterized test, which serves both pages through FakeWeb, runs
 * frames until the task is done, then compares region, country code and elapsed time.
 */
#include "game/config/RegionDetector.h"

#include "tests/game/support/FakeWeb.h"

namespace {

using engine::test::FakeWeb;

struct Answers {
    const char* name;
    FakeWeb::Page collector;
    FakeWeb::Page publicServices;
    Region region;
    std::string country;
    double seconds = 0;

    friend void PrintTo(const Answers& answers, std::ostream* text) { *text << answers.name; }
};

class RegionDetection : public testing::TestWithParam<Answers> {};

TEST_P(RegionDetection, TakesTheFirstCountryThatIsTold) {
    engine::test::Frames frames;
    FakeWeb web;
    web.pages["/v1/region"] = GetParam().collector;
    web.pages["/"] = GetParam().publicServices;
    auto region = RegionDetector::DetectRegion();
    ASSERT_TRUE(frames.RunUntil([&] { return region.IsDone(); }, 5, 0.05));
    EXPECT_EQ(region.Result(), GetParam().region);
    EXPECT_EQ(RegionDetector::DetectedCountryCode(), GetParam().country);
    EXPECT_NEAR(engine::Time::Real(), GetParam().seconds, 0.11);

    // Once a region is decided, a later call gets the same one, even when it asks for Ru, and
    // sends no request.
    const size_t asked = web.asked.size();
    EXPECT_EQ(RegionDetector::DetectRegion(Region::Ru).Result(), GetParam().region) << "decided for the process";
    EXPECT_EQ(web.asked.size(), asked);
}

// " kz " is trimmed and put in capitals. In SlowCollector, FR arrives after 1 s and wins over RU,
// which needs 2 s. XX and the three-letter RUS are not taken as countries. With both pages 60 s
// away, detection gives up after 4 s and falls back to World.
INSTANTIATE_TEST_SUITE_P(
    All, RegionDetection,
    testing::Values(
        Answers{"Lowercase", {R"({"country_code":" kz "})"}, {R"({"country":"US"})", 200, 1}, Region::Ru, "KZ"},
        Answers{
            "SlowCollector", {R"({"country":"RU"})", 200, 2}, {R"({"country":"FR"})", 200, 1}, Region::World, "FR", 1},
        Answers{"OtherMember", {R"({"country_code":"XX","country":"BY"})"}, {"", 500}, Region::Ru, "BY"},
        Answers{"NobodyKnows", {R"({"country":"RUS"})"}, {"<html>"}, Region::World, ""},
        Answers{"NobodyAnswers", {"", 200, 60}, {"", 200, 60}, Region::World, "", 4}),
    testing::PrintToStringParamName());

TEST(RegionDetector, TakesAForcedRegionWithoutAsking) {
    FakeWeb web;
    EXPECT_EQ(RegionDetector::DetectRegion(Region::Ru).Result(), Region::Ru);
    EXPECT_EQ(RegionDetector::DetectedCountryCode(), "");
    EXPECT_TRUE(web.asked.empty());
}

}  // namespace

/*
 * Serves announcement files from a fake web to the banner, timer and daily cards and reads the
 * title that each then shows. Publish puts a file under the card's own name and loads it; File
 * builds the usual content. A card remembers the versions it has shown, so the order of loads
 * within a test matters.
 */
#include "game/menus/lobby/Announcements.h"

#include "content/social/AnnouncementCards.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/game/support/HudTest.h"

#include <gmock/gmock.h>

namespace engine::test {
namespace {

using namespace Quorvane::Announcements;
using testing::HasSubstr;

class AnnouncementsTest : public HudTest {
protected:
    AnnouncementsTest() {
        Load([](SceneObject&) { Content::AddAnnouncements(); });
    }

    /// The title that shows once that file is loaded; empty when none does.
    template <class Kind>
    std::string Publish(const std::string& body) {
        Kind& announcement = *Scenes::FindFirst<Kind>();
        web.pages["/" + announcement._fileName] = {body};
        // Hidden first, so a card left over from the last load is not taken for a new one.
        announcement.Hide();
        announcement.Enable("http://web//");
        frames.Run(3);
        const Ref<SceneObject> card = announcement._mainObject;
        return card->IsActive() ? card->Find("Header")->Get<Label>()->Text() : "";
    }

    // The value for a language is itself JSON in a string, so one can be broken while the file
    // around it parses.
    static std::string File(const char* version, const Json& jsons) {
        return ToText({{"version", version}, {"jsons", jsons}});
    }

    FakeWeb web;
};

TEST_F(AnnouncementsTest, EachVersionShowsOnceInThePlayersLanguage) {
    const std::string hello = R"({"title": "Hello"})", hallo = R"({"Title": "Hallo"})";
    LocalizationManager::SetLanguage(Language::German);
    // Without German text the English one shows, but a blank German one shows nothing. "unlim"
    // shows again on every load.
    const std::pair<std::string, std::string> loads[] = {
        {File("1", {{"EN", hello}}), "Hello"},
        {File("1", {{"EN", hello}}), ""},
        {File("2", {{"EN", hello}, {"DE", " "}}), ""},
        {File("2", {{"EN", "{"}}), ""},
        {"<html>", ""},
        {File("unlim", {{"EN", hello}, {"DE", hallo}}), "Hallo"},
        {File("unlim", {{"EN", hello}, {"DE", hallo}}), "Hallo"},
    };
    for (const auto& [file, title] : loads) EXPECT_EQ(Publish<AnnouncementBanner>(file), title) << file;
    EXPECT_TRUE(log.Contains("[Announcement] Error parse http://web/Announcements/Banner.json"));

    LocalizationManager::SetLanguage(Language::English);
    // The open card changes its language without another load.
    EXPECT_EQ(TextOf("Header"), "Hello");

    // A file without texts does not use up its version: the next load shows, also with version 1.
    EXPECT_EQ(Publish<AnnouncementTimer>(File("1", Json::object())), "");
    EXPECT_EQ(Publish<AnnouncementTimer>(File("1", {{"EN", hello}})), "Hello");
}

TEST_F(AnnouncementsTest, TheDailyReminderCountsDownItsLastHour) {
    // POSIX turns the sign round: this is 13 hours ahead of UTC, so 00:30 UTC reads as 13:30.
    setenv("TZ", "UTC-13", 1);
    tzset();
    // The stepped clock starts at midnight.
    const auto at = [](const char* time) {
        return File("unlim", {{"EN", ToText({{"utcTime", time}, {"title", "Soon"}, {"text", "At {time}"}})}});
    };
    // 61 minutes away is too early and midnight has already come; the others are not valid times.
    for (const char* time : {"01:01", "00:00", "25:00", "noon", "00:30 PM", "00:30:"})
        EXPECT_EQ(Publish<AnnouncementDaily>(at(time)), "") << time;
    EXPECT_EQ(Publish<AnnouncementDaily>(at("00:10:30")), "Soon");
    ASSERT_EQ(Publish<AnnouncementDaily>(at("00:30")), "Soon");

    const auto daily = Scenes::FindFirst<AnnouncementDaily>();
    EXPECT_EQ(daily->_text->Text(), "At 1:30 PM");
    LocalizationManager::SetLanguage(Language::Russian);
    EXPECT_EQ(daily->_text->Text(), "At 13:30");
    // A few frames have passed, so slightly less than 30 minutes are left.
    EXPECT_THAT(daily->_timerText->Text(), HasSubstr("29:5"));
    Wait(12);
    EXPECT_THAT(daily->_timerText->Text(), HasSubstr("29:4"));
}

}  // namespace
}  // namespace engine::test

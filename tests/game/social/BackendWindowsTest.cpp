// The windows that ask the backend over HTTP, against a server of the test's own.
#include "content/social/LeaderboardWindow.h"
#include "content/social/NameWindow.h"
#include "game/social/ChangeNameWindow.h"
#include "game/social/Leaderboard.h"
#include "tests/game/profile/identity/SessionFixture.h"
#include "tests/game/support/HudTest.h"

#include <gmock/gmock.h>

namespace engine::test {
namespace {

using Project::App::ClientApp;
using testing::HasSubstr;

// Each test starts with a player who is already logged in as id 7, "Ann". Windows send their
// requests through the installed ClientApp to a server held in memory, so a test scripts the
// answers by path and counts what was asked.
class BackendWindowsTest : public HudTest {
protected:
    BackendWindowsTest() {
        const auto api = std::make_shared<Api::ApiClient>(
            std::unique_ptr<Api::IApiTransport>(&server), [] { return "http://api"; },
            Project::App::ConnectionPolicy::Default(), [] { return 0.5; });
        ClientApp::Install(std::make_shared<Project::App::ApiServices>(Project::App::ApiParts{.api = api}));
        Answer("/v1/auth/login", {{"token", "t"}, {"player", {{"playerId", 7}, {"name", "Ann"}}}});
        ClientApp::Session()->LoginAsync({"id"}).Forget();
        frames.Run(5);
        // The login was a request too. Clearing it lets the tests compare the size of the list
        // with their own requests alone.
        server.requests.clear();
    }

    void Answer(const char* path, const Json& body) { server.answers[path] = {{200, ToText(body)}}; }

    // The five frames after Open give the window time to send its request and take the answer
    // before the caller looks at it.
    UI::Window& Open(UI::Window& (*add)()) {
        UI::Window* window = nullptr;
        Load([&](SceneObject&) { window = &add(); });
        window->Open();
        frames.Run(5);
        return *window;
    }

    Api::FakeServer& server = *new Api::FakeServer;  ///< belongs to the client
};

TEST_F(BackendWindowsTest, ANameIsCheckedOnceAfterAPauseAndAFailedChangeIsRetried) {
    // The confirmation counts the change about to be made, so 3 stored changes are announced as 2
    // left.
    DataBase::PlayerData().progress.nicknameChangeCount = 3;
    auto& window = static_cast<ChangeNameWindow&>(Open(Content::AddNameWindow));
    server.answers["/v1/names/check"] = {Api::Refusal("forbidden")};
    // Each name stands for 0.4 s, which is too short to start a check, and the next one begins the
    // pause anew. Only "Neo12" stays for 0.8 s, so three names lead to one request.
    for (const char* name : {"Neo", "Neo1", "Neo12"}) {
        window._inputField->SetText(name);
        Wait(0.4);
        EXPECT_FALSE(window._saveButton->CanBeUsed());
    }
    Wait(0.4);
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_THAT(TextOf("Status"), HasSubstr("Could not check"));
    // The place is measured before the first tap, because the confirmation opens over the button
    // and the second tap has to land on the same spot.
    const Vector2 save = Finger::CenterOf(*Widget("ChangeName.Save"));
    Tap("ChangeName.Save");
    EXPECT_EQ(TextOf("Message"), "Changes left after this one: 2");
    Finger(frames).Tap(save);
    EXPECT_EQ(server.requests.size(), 1u) << "the second half of a double tap";
    Wait(0.4);

    // With a slow answer, Escape and Close arrive while the change is still being saved, and
    // neither may close the window. The 1.5 s wait then outlasts the answer.
    server.latency = 1;
    for (const auto& [code, canRetry] : {std::pair("forbidden", true), std::pair("name_taken", false)}) {
        server.answers["/v1/me/name"] = {Api::Refusal(code)};
        Tap("Confirm Name");
        PressEscape();
        Tap("Close");
        ASSERT_TRUE(window.IsActive()) << "while it saves";
        Wait(1.5);
        // After "forbidden" the same name may be tried again, so the button stays. After
        // "name_taken" it would be pointless, so the button goes.
        EXPECT_EQ(bool(Widget("Confirm Name")), canRetry) << code;
    }
    Tap("ChangeName.Back");
    EXPECT_EQ(window._inputField->Text(), "Neo12");
    Wait(2);
    Tap("ChangeName.Save");
    PressEscape();
    EXPECT_FALSE(window.IsActive());
    window.Open();
    EXPECT_TRUE(window._inputField->IsFocused());
}

// Time line in seconds: Ann is loaded at 0, the window opened at 55 sends nothing, the reload at
// 61 is refused, 74 is too early for another try, and by 76 Ben has arrived. That makes three
// requests.
TEST_F(BackendWindowsTest, TheLeaderboardIsLoadedOnceAMinuteAndOutlastsAFailure) {
    const auto publish = [&](const char* best) {
        Answer("/v1/leaderboard", {{"top", {{{"rank", 1}, {"playerId", 7}, {"name", best}, {"rating", 30}}}}});
    };
    const auto pass = [&](double seconds) {
        frames.Skip(seconds);
        frames.Run(5);
    };
    publish("Ann");
    Open(Content::AddLeaderboardWindow);
    const auto own = Scenes::FindFirst<Quorvane::Leaderboard::LeaderboardLineUI>();
    // The line carries playerId 7, the id from the login, so it gets the owner's colour.
    EXPECT_EQ(own->_backgroundImage->color, own->_ownerBackgroundColor);

    // The server's board changes before the second opening, so "Ann" there can only come from the
    // board that was kept.
    publish("Ben");
    pass(55);
    Open(Content::AddLeaderboardWindow);
    EXPECT_EQ(TextOf("Name"), "Ann") << "another lobby, the same board";

    server.answers["/v1/leaderboard"] = {Api::Refusal("forbidden")};
    pass(6);
    publish("Ben");
    pass(13);
    EXPECT_EQ(TextOf("Name"), "Ann");
    pass(2);
    EXPECT_EQ(TextOf("Name"), "Ben");
    EXPECT_EQ(server.requests.size(), 3u);
}

}  // namespace
}  // namespace engine::test

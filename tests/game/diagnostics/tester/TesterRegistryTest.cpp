/*
 * Plays the exchange between a device and the server's list of testers over a fake web with
 * simulated time. Turning TesterMode on or off makes the registry send a registration request, and
 * opening the window makes it look for the device's code in the list. Replies arrive while frames
 * run, so a test first sets the page, then triggers the request, then calls Run and reads the
 * description.
 */
#include "game/diagnostics/tester/TesterRegistry.h"

#include "engine/device/DeviceProfile.h"
#include "engine/text/Unicode.h"
#include "game/base/addresses/TesterCodes.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/support/TemporaryData.h"

using namespace engine;
using namespace testing;

namespace {

const std::string Registration = "/testlogs/api/tester", List = "/testlogs/api/testers";

struct TesterRegistryTest : Test {
    TesterRegistryTest() {
        DeviceProfile::Current().deviceId = "device";
        TesterRegistry::SyncAtLaunch();
    }

    auto Registrations() const { return std::ranges::count(web.asked, Registration); }
    // Half-second frames: Run(29) makes 58 of them. The cast drops a remainder below half a
    // second.
    void Run(double seconds) { frames.Run(int(seconds * 2), 0.5); }
    // For the code "X" this gives {"testers":[7,"X"]}. The number in front checks that an entry of
    // another type does not spoil the search.
    static std::string ListOf(const std::string& code) { return R"({"testers":[7,")" + code + "\"]}"; }

    test::TemporaryData data;
    test::Frames frames;
    test::FakeWeb web;
    const std::string code = TesterCodes::ListCode(TesterCodes::DeviceId("device"));
};

TEST_F(TesterRegistryTest, RegistersOnceALaunchAndUnregistersUntilTheServerAgrees) {
    web.pages[Registration] = {R"({"tester":true})", 200, 1};
    TesterMode::TurnOn("test");
    EXPECT_EQ(TesterRegistry::ServerDescription(), "запрос идёт");
    TesterRegistry::Sync();
    Run(2);
    TesterMode::Set(TesterSetting::PasswordFree, false);
    EXPECT_EQ(Registrations(), 1);
    EXPECT_EQ(TesterRegistry::ServerDescription(), "устройство в списке");

    TesterRegistry::ResetOnLaunch();
    TesterRegistry::Sync();
    web.pages[Registration].body = R"({"tester":false})";
    // The running request is the second. Turning off must not be lost behind it, so a third
    // follows when it has ended. After the server has confirmed the removal, even a new launch
    // sends nothing.
    TesterMode::TurnOff();  // while that request runs
    TesterRegistry::Sync();
    Run(4);
    EXPECT_EQ(Registrations(), 3);
    EXPECT_EQ(TesterRegistry::ServerDescription(), "устройства нет в списке");
    TesterRegistry::ResetOnLaunch();
    TesterRegistry::Sync();
    EXPECT_EQ(Registrations(), 3);
}

TEST_F(TesterRegistryTest, TriesFourTimesWithGrowingPauses) {
    // The string "true" is not the boolean the registry expects, so the reply counts as a failure
    // in spite of its good status.
    web.pages[Registration] = {R"({"tester":"true"})"};
    TesterMode::TurnOn("test");
    Run(29);
    EXPECT_EQ(Registrations(), 1);
    EXPECT_EQ(TesterRegistry::ServerDescription(), "не проверяли; сервер недоступен (ответ не разобран), повтор позже");
    web.pages[Registration].status = 503;
    Run(60);
    EXPECT_EQ(Registrations(), 2);
    Run(90);
    EXPECT_EQ(Registrations(), 3);
    // The checks stand at 29, 89, 179 and 779 seconds and find 1, 2, 3 and 4 requests. The last
    // stretch is long enough to show that no fifth one comes before the next launch.
    Run(600);
    EXPECT_EQ(Registrations(), 4);
    EXPECT_THAT(TesterRegistry::ServerDescription(), EndsWith("(HTTP 503), повтор при следующем запуске"));
}

TEST_F(TesterRegistryTest, OnlyItsOwnCodeInTheListMakesATester) {
    // A code in the wrong case, an object in place of the array, and a reply that takes 11
    // seconds, which is too long. Run(12) outlasts all three.
    const std::pair<test::FakeWeb::Page, const char*> misses[] = {
        {{ListOf(ToUpper(code))}, "Устройства нет в списке тестовых, нужен пароль"},
        {{R"({"testers":{}})"}, "Список тестовых не скачан (ответ не разобран), нужен пароль"},
        {{ListOf(code), 200, 11}, "Список тестовых не скачан (timed out), нужен пароль"}};
    for (const auto& [page, line] : misses) {
        web.pages[List] = page;
        TesterRegistry::CheckOnWindowOpen();
        EXPECT_EQ(TesterRegistry::CheckDescription(), "Ищем устройство в списке тестовых…");
        Run(12);
        EXPECT_EQ(TesterRegistry::CheckDescription(), line);
    }
    web.pages[List] = {ListOf(code)};
    TesterRegistry::CheckOnWindowOpen();
    Run(1);
    EXPECT_TRUE(TesterMode::IsOn());
    // Being found turns the mode on, which registers the device. The misses before have sent no
    // registration.
    EXPECT_EQ(Registrations(), 1);
}

TEST_F(TesterRegistryTest, ALateListDoesNotOverruleTheTester) {
    web.pages[List] = {ListOf(code), 200, 2};
    TesterRegistry::CheckOnWindowOpen();
    TesterMode::TurnOff();
    Run(3);
    EXPECT_FALSE(TesterMode::IsOn());
    EXPECT_THAT(TesterRegistry::ServerDescription(), StartsWith("не проверяли"));
}

TEST_F(TesterRegistryTest, SendsNothingWithoutAnIdentifier) {
    // Replaces the identifier set by the constructor. Both the list check and the removal would
    // otherwise ask the server.
    DeviceProfile::Current().deviceId = "n/a";
    TesterRegistry::CheckOnWindowOpen();
    TesterMode::TurnOff();
    EXPECT_THAT(web.asked, IsEmpty());
    EXPECT_EQ(TesterRegistry::ServerDescription(), "не ведётся на этой платформе");
}

}  // namespace

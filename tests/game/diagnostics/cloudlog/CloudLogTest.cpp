/*
 * Checks how log files reach the server: the cleaning of device names, the cutting of chunks, the
 * resuming of earlier runs, the waits after failures and the limits on disk use. The fixture
 * replaces the HTTP sender with one that records each request and answers with `status`. Tests
 * plant files of an earlier run, turn the log on, let frames pass and look at the requests and at
 * the folder.
 */
#include "game/diagnostics/cloudlog/CloudLog.h"

#include "engine/http/HttpClient.h"
#include "engine/storage/Files.h"
#include "game/diagnostics/cloudlog/CloudLogTransport.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using testing::HasSubstr;

struct CloudLogTest : testing::Test {
    CloudLogTest() {
        HttpClient::UseSender([this](HttpRequest request, CancellationToken) {
            requests.push_back(request);
            return Answer(status);
        });
    }
    // Takes the status by value, so an answer keeps the status of the moment when its request was
    // sent, even if the test changes the member later.
    static Task<HttpResponse> Answer(int status) { co_return HttpResponse{.status = status, .body = "why"}; }

    std::filesystem::path LeaveBehind(const std::string& file, const std::string& text) const {
        const auto path = data.path / "CloudLog/old" / file;
        create_directories(path.parent_path());
        WriteFile(path, text);
        return path;
    }
    void Run(double seconds) { frames.Run(int(seconds * 10), 0.1); }

    test::TemporaryData data;
    test::Frames frames;
    std::vector<HttpRequest> requests;
    int status = 200;
};

TEST_F(CloudLogTest, TakesOnlyPlainNamesAndOnlyWhileItIsOff) {
    // Capitals become small, and spaces, dots and underscores become single dashes, with none at
    // the ends. A name with nothing usable left is refused, and so is a path such as "../up".
    for (const auto& [name, clean] : std::vector<std::pair<std::string, std::optional<std::string>>>{
             {" QA Phone.Big_one", "qa-phone-big-one"},
             {"--a--b--", "a-b"},
             {"телефон", {}},
             {"../up", {}},
             {"...", {}},
             {std::string(32, 'a') + "!", std::string(32, 'a')}}) {
        EXPECT_EQ(CloudLog::CleanName(name), clean) << name;
    }
    EXPECT_THAT(CloudLog::DeviceFolder(), testing::MatchesRegex("android-[a-z2-9]{6}"));
    CloudLog::SetEnabled(true);
    EXPECT_EQ(CloudLog::SetName("mine"), "имя меняется при выключенном журнале");
}

TEST_F(CloudLogTest, CutsChunksAtLinesOrBetweenCharacters) {
    const std::string filling(CloudLogTransport::MaxChunkBytes - 2, 'x');
    // A chunk ends after its last line break, here at 2, unless the text is final. An unfinished
    // line waits, which gives 0. Once the chunk is full the line is cut anyway, but never inside a
    // character: the two bytes E2 82 begin a character of three, so the cut falls before them.
    EXPECT_EQ(CloudLogTransport::CutPoint("a\nb", false), 2u);
    EXPECT_EQ(CloudLogTransport::CutPoint("a\nb", true), 3u);
    EXPECT_EQ(CloudLogTransport::CutPoint("unfinished", false), 0u);
    EXPECT_EQ(CloudLogTransport::CutPoint(filling + "ё", false), filling.size() + 2);
    EXPECT_EQ(CloudLogTransport::CutPoint(filling + "\xE2\x82", false), filling.size());
}

TEST_F(CloudLogTest, ResumesEarlierRunsAndDeletesOnlyWhatWasDelivered) {
    const auto resumed = LeaveBehind("1.log", "sent\nrest");
    // "sent\n" has 5 bytes, so only "rest" goes out, with offset 5. The 999 below lies beyond the
    // end of its file, and that file is sent from the start.
    LeaveBehind("1.sent", " 5\n");
    LeaveBehind("2.log", "all of it\n");
    LeaveBehind("2.sent", "999");
    const auto unreadable = resumed.parent_path() / "3.log";
    // A link to itself cannot be opened. It must neither hold up the other runs nor be deleted.
    create_symlink(unreadable, unreadable);
    CloudLog::SetEnabled(true);
    Log::Warning("now");
    Run(6);
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_THAT(requests[0].url, testing::EndsWith("/testlogs/api/append?device=old&run=1&offset=5"));
    EXPECT_EQ(requests[0].body, "rest");
    EXPECT_EQ(requests[1].body, "all of it\n");
    EXPECT_THAT(requests[2].body, testing::AllOf(HasSubstr("журнал включён посреди запуска"), HasSubstr(" W now\n")));
    EXPECT_FALSE(exists(resumed));
    EXPECT_TRUE(is_symlink(unreadable));
}

TEST_F(CloudLogTest, BacksOffUntilAMarkAndGivesUpARefusedRun) {
    status = 503;
    CloudLog::SetEnabled(true);
    // The waits grow, so requests go out after about 5, 15 and 35 s, and a fourth has not been
    // made yet.
    Run(5 + 10 + 20 + 30);
    EXPECT_EQ(requests.size(), 3u);
    EXPECT_THAT(CloudLog::Status(), HasSubstr("отправлено 0 КБ, ждёт отправки 1 КБ; сервер недоступен: HTTP 503"));
    status = 400;
    // A mark ends the wait, so the next request leaves within 0.2 s. Status 400 refuses the run
    // for good and its files are deleted, whereas 503 kept them.
    EXPECT_EQ(CloudLog::Mark(), 1);
    Run(0.2);
    EXPECT_THAT(requests.back().body, HasSubstr("МЕТКА 1"));
    EXPECT_THAT(CloudLog::Status(), HasSubstr("HTTP 400 why"));
    EXPECT_TRUE(is_empty(data.path / "CloudLog"));
}

TEST_F(CloudLogTest, BoundsRunsInSizeAndNumber) {
    // Of the 35 runs from 10 to 44, the five oldest go and 30 remain.
    for (int i = 10; i < 45; ++i) LeaveBehind(fmt::format("{}.log", i), "x");
    CloudLog::SetEnabled(true);
    EXPECT_FALSE(exists(data.path / "CloudLog/old/14.log"));
    EXPECT_TRUE(exists(data.path / "CloudLog/old/15.log"));
    // This note alone reaches the size limit. The file then ends with a remark about it, and the
    // later error is left out.
    CloudLog::Note(std::string(CloudLogTransport::MaxRunBytes, 'x'));
    Log::Error("too late");
    EXPECT_THAT(*ReadFile(data.path / "CloudLog" / CloudLog::RunDevice() / (CloudLog::Run() + ".log")),
                testing::EndsWith("больше 32 МБ]\n"));
}

}  // namespace

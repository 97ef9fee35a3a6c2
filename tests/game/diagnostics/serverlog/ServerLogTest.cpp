/*
 * Checks the server's log of JSON lines, from the form of one line to the last words of a dying
 * process. ServerLog and the engine's bridge hand lines to a ServerLogWriter, which queues them so
 * that the game need not wait for the disk; LogFileSink writes them and changes files when one is
 * full. Lines that are refused or lost must be counted, and the tests compare those counts with
 * what was written. The fixture gives each test its own folder and flushes before it reads.
 */
#include "game/diagnostics/serverlog/ServerLog.h"

#include "engine/frame/FrameLoop.h"
#include "engine/json/Json.h"
#include "game/diagnostics/serverlog/EngineLogBridge.h"
#include "game/diagnostics/serverlog/ServerLogBootstrap.h"
#include "game/diagnostics/serverlog/ServerLogRunner.h"
#include "game/diagnostics/serverlog/ServerLogWriter.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <fstream>
#include <sstream>
#include <thread>

using namespace std::chrono_literals;
using namespace testing;
using engine::Json;

namespace Project::ServerLogging {
namespace {

struct ServerLogTest : Test {
    void Configure(ServerLogLevel minLevel = ServerLogLevel::Info) const {
        ServerLog::Configure({.directory = folder, .version = "1.9", .minLevel = minLevel});
        // Puts the line "logging_started" on the disk before the test goes on. FindsItsFolderAgain
        // relies on this: a line still in the queue would turn up in the new folder.
        ServerLog::Flush(5s);
    }

    std::vector<Json> Lines(const char* file = "gameserver.jsonl") const {
        // Lines are written on another thread, so the file may lag behind the calls until this
        // returns.
        ServerLog::Flush(5s);
        std::vector<Json> lines;
        std::istringstream text(engine::ReadFile(folder / file).value_or(""));
        for (std::string line; std::getline(text, line);) lines.push_back(engine::ParseJson(line));
        return lines;
    }

    engine::test::TemporaryData data;
    const std::filesystem::path folder = data.path / "log";
};

TEST(ServerLogLine, HasItsExactForm) {
    const std::string odd = "\t\"\\<\x1F\x7F";
    const std::string tooLong(257, 'm');
    const char* nobody = nullptr;
    // The field with a null text and the one without a key are left out. 0.12349 is cut to three
    // decimals, 2.0 loses its fraction, and NaN becomes null because JSON has no such number. A
    // text of 257 characters keeps 256 and gets an ellipsis.
    const LogField fields[] = {{"cid", 7},    {"player", nobody},    {"", "keyless"},
                               {"text", odd}, {"half", 0.12349},     {"whole", 2.0},
                               {"on", true},  {"nan", std::nan("")}, {"msg", tooLong}};
    const ServerLogIdentity identity{.version = "1.9", .instance = "ab", .port = 7777};
    // The word "password" hides the whole message, but the type of the exception is still told.
    const std::runtime_error failure("the password is x");
    const std::string line = ServerLogLine::Build(identity, 3, ServerLogLevel::Warn, "eve", fields, &failure);
    EXPECT_THAT(line, MatchesRegex(R"(\{"ts":"[0-9]{4}-[0-9]{2}-[0-9]{2}T[0-9]{2}:[0-9]{2}:[0-9]{2}\.[0-9]{3}Z",.*)"
                                   "\n"));
    EXPECT_THAT(
        line,
        EndsWith(R"(,"lvl":"warn","event":"eve","svc":"gameserver","ver":"1.9","inst":"ab","seq":3,"port":7777,)"
                 R"("cid":7,"text":"\t\"\\\u003c\u001f\u007f","half":0.123,"whole":2,"on":true,"nan":null,"msg":")" +
                 std::string(256, 'm') +
                 R"(…","ex":{"type":"runtime_error","message":"\u003credacted\u003e"}})"
                 "\n"));
}

TEST_F(ServerLogTest, WritesFromItsLevelUpAndErrorsTwice) {
    // Nothing is configured yet, so this line must not turn up later.
    ServerLog::Info("nowhere");
    // Even with Critical as the lowest level, the start line and errors are written; the warning
    // is not.
    Configure(ServerLogLevel::Critical);
    ServerLog::SetInstanceIdentity(7777, "host");
    // The first identity stays: the port remains 7777.
    ServerLog::SetInstanceIdentity(8888, "other");
    ServerLog::Warn("too_low");
    ServerLog::Error("failed", std::runtime_error("x"), {{"room", "r"}});

    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0]["event"], "logging_started");
    EXPECT_EQ(lines[0]["seq"], 1);
    EXPECT_EQ(lines[1]["seq"], 2);
    EXPECT_EQ(lines[1]["port"], 7777);
    EXPECT_EQ(lines[1]["gs"].get<std::string>().size(), 12u);
    // The error is also in the file for critical lines, where the start line is missing.
    EXPECT_EQ(Lines("gameserver-critical.jsonl").size(), 1u);
}

TEST_F(ServerLogTest, NeverKeepsTheGameWaitingForADisk) {
    // Opening this pipe blocks until it has a reader.
    std::filesystem::create_directories(folder);
    ASSERT_EQ(mkfifo((folder / "gameserver.jsonl").c_str(), 0600), 0);
    // The callback builds the writer's own reports. Their first field holds the number of lines
    // dropped.
    const auto writer =
        std::make_shared<ServerLogWriter>(ServerLogSettings{.directory = folder}, [](auto, auto event, auto fields) {
            return fmt::format("{} {}\n", event, std::get<int64_t>(fields.begin()->value));
        });
    writer->Start();
    // The writer's thread cannot get past the pipe, yet these calls must all return. Lines beyond
    // the queue's capacity are dropped instead of waited for.
    for (int i = 0; i < 100000; ++i) writer->Enqueue("burst\n", ServerLogLevel::Info);

    // Gives the pipe its reader, which lets the blocked thread go on and Stop empty the queue.
    std::ifstream pipe(folder / "gameserver.jsonl");
    writer->Stop(20s);
    int written = 0;
    // Declared outside the loop because it still holds the first line that is not "burst", the
    // report of the dropped ones.
    std::string line;
    while (std::getline(pipe, line) && line == "burst") ++written;
    EXPECT_EQ(written, ServerLogWriter::SoftCapacity);
    EXPECT_EQ(line, fmt::format("logging_events_dropped {}", 100000 - written));
}

TEST_F(ServerLogTest, TellsOnceOfEachLineThatTheDiskHasLost) {
    std::vector<int64_t> reported;
    // No folder can be made below /dev/null, which is not a directory, so each write to a file
    // fails while the copy on stdout goes on. The interval of 0 ms lets every loss be reported
    // without a wait.
    const auto writer = std::make_shared<ServerLogWriter>(
        ServerLogSettings{.directory = "/dev/null/folder", .mirrorsToStdout = true, .reportInterval = 0ms},
        [](ServerLogLevel, auto event, auto fields) {
            return event == "logging_events_dropped"
                       ? fmt::format("lost {}\n", std::get<int64_t>(fields.begin()->value))
                       : "";
        });
    testing::internal::CaptureStdout();
    writer->Start();
    for (int i = 0; i < 20; ++i) {
        writer->Enqueue("line\n", ServerLogLevel::Info);
        // Flushing after each line spreads the losses over time, so a loss that was reported twice
        // would show in the sum.
        writer->Flush(1s);
    }
    writer->Stop(20s);
    std::istringstream output(testing::internal::GetCapturedStdout());
    int lines = 0, lost = 0;
    for (std::string word; output >> word;) {
        lines += word == "line";
        // Adds up the numbers of all reports. The reports cannot reach the file either, but must
        // not count as lost lines, or the sum would exceed 20.
        if (int count = 0; word == "lost" && output >> count) lost += count;
    }
    EXPECT_EQ(lines, 20);
    EXPECT_EQ(lost, 20);
}

TEST_F(ServerLogTest, CountsWhatItRefuses) {
    Configure();
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        threads.emplace_back([] {
            for (int i = 0; i < 2500; ++i) ServerLog::Info("burst");
        });
    }
    // All threads must be done before the shutdown, or lines could arrive after the last count.
    for (auto& thread : threads) thread.join();
    ServerLog::Shutdown(20s);
    int written = 0;
    int64_t dropped = 0;
    for (const Json& line : Lines()) {
        written += line["event"] == "burst";
        if (line["event"] == "logging_events_dropped") dropped += line["dropped"].get<int64_t>();
    }
    // How many lines the queue refuses depends on timing. Only the sum is certain: 4 threads with
    // 2500 lines each make 10000.
    EXPECT_EQ(written + dropped, 10000);
}

TEST_F(ServerLogTest, FindsItsFolderAgain) {
    Configure();
    // The sink has to make the folder anew for the next line; what was in the old one is gone.
    std::filesystem::remove_all(folder);
    ServerLog::Info("after");
    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0]["event"], "after");
}

struct LogFileSinkTest : ServerLogTest {
    std::string Text(const char* file) const { return engine::ReadFile(folder / file).value_or("none"); }
    std::vector<std::string> reasons;
    LogFileSink::OnError onError = [this](const char* reason) { reasons.emplace_back(reason); };
};

TEST_F(LogFileSinkTest, StartsANewFileWhenTheOldIsFull) {
    // Files hold 10 bytes and three are kept. "first" and "second" need 6 + 7 bytes, so they do
    // not share one. "third and long" is over the limit by itself and still gets a file, while "4"
    // and "5" fit together. The oldest file, with "first", is deleted.
    LogFileSink sink(folder / "a.jsonl", 10, 3, onError);
    for (const char* line : {"first\n", "second\n", "third and long\n", "4\n", "5\n"}) sink.Append(line);
    sink.Flush();
    EXPECT_EQ(Text("a.jsonl"), "4\n5\n");
    EXPECT_EQ(Text("a.1.jsonl"), "third and long\n");
    EXPECT_EQ(Text("a.2.jsonl"), "second\n");
    EXPECT_EQ(Text("a.3.jsonl"), "none");
    // A new sink counts what the file already holds: 4 + 16 bytes are over 10, so the old lines
    // move to a.1.jsonl first.
    LogFileSink(folder / "a.jsonl", 10, 3, onError).Append("after a restart\n");
    EXPECT_EQ(Text("a.1.jsonl"), "4\n5\n");
    EXPECT_THAT(reasons, IsEmpty());
}

TEST_F(LogFileSinkTest, CountsTheLinesThatADiskRefuses) {
    // A limit on the size of files fails a write in the middle, as a full disk does.
    std::signal(SIGXFSZ, SIG_IGN);
    LogFileSink sink(folder / "a.jsonl", 1 << 20, 3, onError);
    sink.Append("whole\n");
    sink.Append("cut off\n");
    // Only the soft limit is lowered; the hard one stays open so that the limit can be lifted
    // again. "whole\n" takes 6 of the 10 bytes, so "cut off\n" breaks off after 4.
    const rlimit limit{10, RLIM_INFINITY}, none{RLIM_INFINITY, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &limit);
    sink.Flush();
    sink.Append("while it waits\n");
    setrlimit(RLIMIT_FSIZE, &none);
    // The piece of the broken line must be gone, since half a line would not parse as JSON. Both
    // that line and the one added during the failure count as lost.
    EXPECT_EQ(Text("a.jsonl"), "whole\n");
    EXPECT_EQ(sink.TakeLost(), 2);
    EXPECT_THAT(reasons, ElementsAre("sink_open_failed"));

    // Every write to /dev/full fails for lack of space. The second line does not fit into 3 bytes,
    // so both the full file and the new line are put to the test.
    LogFileSink full("/dev/full", 3, 3, onError);
    full.Append("x\n");
    full.Append("too much for this file\n");
    EXPECT_EQ(full.TakeLost(), 2);
    EXPECT_EQ(reasons.back(), "sink_disk_full");
}

TEST_F(ServerLogTest, TakesInTheEnginesLogWithoutItsSecrets) {
    const engine::test::Frames frames;
    Configure();
    EngineLogBridge::Install();
    // Info lines are not taken over, and this one does not count towards the limit below.
    engine::Log::Info("chatter");
    engine::Log::Error("my PASSWORD");
    // Twenty lines pass in a short time: the error and 19 of these warnings. The other 5 are only
    // counted.
    for (int i = 0; i < 24; ++i) engine::Log::Warning("warning");
    // After this time lines are let through again, and the next one is preceded by the report of
    // the 5 dropped.
    frames.clock->Advance(1.5);
    // The stack contains "Authorization", so the field is left out altogether.
    engine::Log::Write({engine::LogType::Exception, "failure", "Authorization: x"});

    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 23u);
    EXPECT_EQ(lines[1]["msg"], "<redacted>");
    EXPECT_EQ(lines[1]["lvl"], "error");
    EXPECT_EQ(lines[2]["msg"], "warning");
    EXPECT_EQ(lines[21]["event"], "engine_log_suppressed");
    EXPECT_EQ(lines[21]["dropped"], 5);
    EXPECT_EQ(lines[22]["type"], "Exception");
    EXPECT_FALSE(lines[22].contains("stack"));
}

TEST_F(ServerLogTest, RunsWhereTheEnvironmentAsksForIt) {
    engine::test::Frames frames;
    // Without the variables this does nothing. It has to come before setenv, which changes the
    // environment of the whole process.
    ServerLogBootstrap::Initialize();
    EXPECT_FALSE(ServerLog::IsConfigured());
    setenv("GS_LOG_ENABLE", "1", 1);
    setenv("GS_LOG_DIR", folder.c_str(), 1);
    engine::WriteFile(data.path / "GameServerSettings.json", R"({"GameServerInfo": {"PORT": 7777}})");
    ServerLogBootstrap::Initialize();
    frames.Run(1);
    // In these 65 s the missing configuration is noted twice and the state of the server once.
    frames.Run(65, 1);
    // Quit only asks for the end; the loop has to run once more for "process_quitting" to be
    // written.
    engine::FrameLoop::Quit();
    engine::FrameLoop::Run();

    std::vector<std::string> events;
    for (const Json& line : Lines()) events.push_back(line["event"]);
    EXPECT_THAT(events, ElementsAre("logging_started", "server_process_started", "config_wait_pending",
                                    "config_wait_pending", "gs_health", "process_quitting"));
    EXPECT_EQ(Lines()[4]["room_count"], -1);
    EXPECT_EQ(Lines()[4]["port"], 7777);
    // Spaces and capitals do not matter, and an unknown level counts as Info.
    EXPECT_EQ(ServerLogBootstrap::ParseLevel(" Warning "), ServerLogLevel::Warn);
    EXPECT_EQ(ServerLogBootstrap::ParseLevel("verbose"), ServerLogLevel::Info);
}

TEST_F(ServerLogTest, WritesTheLastLineOfADyingProcess) {
    setenv("GS_LOG_ENABLE", "1", 1);
    setenv("GS_LOG_DIR", folder.c_str(), 1);
    // The block runs in a child process, where the exception that leaves the thread ends
    // everything through std::terminate. The child inherits the variables and writes to the same
    // folder, so the parent can read its last line afterwards.
    EXPECT_DEATH(
        {
            ServerLogBootstrap::Initialize();
            std::thread([] { throw std::runtime_error("the end"); }).join();
        },
        "");
    const auto lines = Lines("gameserver-critical.jsonl");
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0]["ex"]["message"], "the end");
}

}  // namespace
}  // namespace Project::ServerLogging

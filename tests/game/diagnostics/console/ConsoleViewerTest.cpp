/*
 * Checks when log lines reach console_log.txt, how much of a long run is kept, and how the run
 * before it is preserved for copying. Some tests add a ConsoleViewer and write through
 * engine::Log, others fill a ConsoleLog directly; both read the file from the temporary folder.
 */
#include "game/diagnostics/console/ConsoleViewer.h"

#include "engine/core/Event.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/window/Window.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

#include <thread>

using namespace testing;

namespace {

struct ConsoleViewerTest : Test {
    std::string Text() const { return engine::ReadFile(data.path / "console_log.txt").value_or("none"); }
    static void AddConsole() { engine::SceneObject::Create("Console").Add<ConsoleViewer>(); }

    engine::test::TemporaryData data;
    engine::test::Frames frames;
};

TEST_F(ConsoleViewerTest, WritesFromTheVeryFirstLineOn) {
    ConsoleViewer::CaptureEarlyLogs();
    // Only the first 300 early lines are kept, so "early 299" is followed directly by the warning.
    for (int i = 0; i < 350; ++i) engine::Log::Info("early {}", i);
    AddConsole();
    // A second console must not write the lines again.
    AddConsole();
    engine::Log::Write({engine::LogType::Warning, "warned", "no stack"});
    EXPECT_THAT(Text(), Not(HasSubstr("warned")));
    // Ordinary lines from the main thread are gathered and reach the file as time passes. Lines
    // from a worker and exceptions, below, are there at once.
    frames.Run(2, 0.6);
    EXPECT_THAT(Text(), ContainsRegex("запуск 2026-01-01 [0-9:]{8}\n[0-9:.]{12} I early 0\n"));
    EXPECT_THAT(Text(), ContainsRegex("I early 299\n[0-9:.]{12} W warned\n$"));

    std::thread([] { engine::Log::Info("from a worker"); }).join();
    EXPECT_THAT(Text(), HasSubstr("I from a worker\n"));
    engine::Log::Write({engine::LogType::Exception, "failed", "at once  \n"});
    EXPECT_THAT(Text(), EndsWith("E failed\nat once\n"));
}

TEST_F(ConsoleViewerTest, HasTheLastLineOfAnOrderlyRun) {
    AddConsole();
    frames.Run(1);
    engine::Log::Info("about to quit");
    engine::FrameLoop::Quit();
    ASSERT_TRUE(frames.RunUntil(&engine::FrameLoop::IsQuitting));
    EXPECT_THAT(Text(), EndsWith("I about to quit\n"));
    // Once the loop is quitting, no later frame can be relied on, so a line is written straight
    // away.
    engine::Log::Info("the end");
    EXPECT_THAT(Text(), EndsWith("I the end\n"));
}

TEST_F(ConsoleViewerTest, KeepsTheRunBeforeAndCopiesBoth) {
    engine::WriteFile(data.path / "console_log.txt", "old session\n01:02:03.004 E old end\n");
    ConsoleLog log(data.path);
    const auto add = [&](std::string text) { log.Add({.time = engine::Time::Utc(), .text = std::move(text)}); };
    add(std::string(10000, 'x'));
    // 10000 - 6016 leaves 3984 characters of the entry.
    EXPECT_THAT(log.CopyText(), HasSubstr("xxx… (обрезано 6016 символов)"));
    EXPECT_THAT(log.CopyText(), EndsWith("\n===== Прошлый запуск =====\nold session\n01:02:03.004 E old end\n"));

    for (int i = 0; i < 500; ++i) add(std::string(3900, 'y'));
    // The log holds 501 entries by now. Leaving out 426 means that the copy takes the newest 75.
    EXPECT_TRUE(log.CopyText().find("(начало журнала не поместилось в копию: ещё 426 записей)\n") != std::string::npos);
    for (int i = 0; i < 2600; ++i) add(std::string(880, 'y'));
    EXPECT_EQ(log.Entries().size(), 1000u);
    // 3101 entries were added and numbered from 0. The last 1000 are therefore 2101 to 3100.
    EXPECT_EQ(log.Entries().front().seq, 2101);
    log.Flush();
    // The file loses its oldest entries when it grows too large, but it keeps the heading of the
    // run and says that the beginning is cut.
    EXPECT_THAT(Text().substr(0, 200), ContainsRegex("запуск [^\n]*\n\\(начало журнала обрезано по размеру\\)\n"));
    EXPECT_LT(Text().size(), 200000u);
}

TEST_F(ConsoleViewerTest, GoesOnWithoutAFile) {
    const engine::test::LogRecorder recorder;
    // The folder does not exist, so the file cannot be opened. The log says so and goes on in
    // memory.
    ConsoleLog log(data.path / "missing");
    EXPECT_TRUE(recorder.Contains("[ConsoleViewer] журнал в файл не пишется: "));
    log.Add({.text = "kept in memory"});
    EXPECT_THAT(log.CopyText(), HasSubstr("I kept in memory\n"));
}

}  // namespace

/*
 * Checks when preferences held in memory reach their JSON file, and what becomes of them when the
 * file is damaged, the folder is gone, the disk is full or the process is killed. The fixture
 * points the data folder at a fresh temporary directory, so the static Preferences calls of a test
 * start without a file. Tests change values through those calls, then compare the raw text of the
 * file with what they expect. The last test leaves Preferences out and drives WriteFile from two
 * competing processes.
 */
#include "engine/storage/Preferences.h"

#include "engine/frame/AppEvents.h"
#include "engine/storage/Files.h"
#include "tests/support/Frames.h"
#include "tests/support/SmallDisk.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

using namespace engine;
using testing::Test;

namespace {

class PreferencesTest : public Test {
protected:
    PreferencesTest() {
        // mkdtemp replaces the six X in place, so it needs a writable string and not a literal.
        std::string name = std::filesystem::temp_directory_path() / "halvex-XXXXXX";
        folder = mkdtemp(name.data());
        SetDataFolder(folder / "data");
        file = DataFolder() / "preferences.json";
    }
    ~PreferencesTest() override { std::filesystem::remove_all(folder); }

    // A missing file reads as "none", which keeps it apart from an empty store, "{}".
    std::string OnDisk() const { return ReadFile(file).value_or("none"); }

    std::filesystem::path folder, file;
};

TEST_F(PreferencesTest, ReachTheDiskWhenSaved) {
    Preferences::SetInt("int", -5);
    Preferences::SetFloat("float", 2);
    Preferences::SetText("text", "Привет");
    EXPECT_EQ(OnDisk(), "none");
    Preferences::Save();
    // The float 2 is written as 2.0, so it still differs in kind from an integer when it is read
    // back.
    EXPECT_EQ(OnDisk(), R"({"float":2.0,"int":-5,"text":"Привет"})");
    struct stat info;
    ASSERT_EQ(stat(file.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);

    Preferences::DeleteAll();
    EXPECT_FALSE(Preferences::Has("int"));
    // DeleteAll changes memory alone; the old file stays until the next save, here the one that
    // pausing brings about.
    EXPECT_NE(OnDisk(), "{}");
    Preferences::SetInt("kept", 1);
    AppEvents::Pause(true);
    EXPECT_EQ(OnDisk(), R"({"kept":1})");
}

TEST_F(PreferencesTest, ReachTheDiskWhenTheProcessEnds) {
    pid_t child = fork();
    if (child == 0) {
        Preferences::SetInt("kept", 1);
        // exit runs the handlers and static destructors that _exit would skip, and the child
        // relies on them because it never calls Save.
        exit(0);
    }
    waitpid(child, nullptr, 0);
    EXPECT_EQ(OnDisk(), R"({"kept":1})");
}

TEST_F(PreferencesTest, GiveTheDefaultForAMissingKeyAndAnotherKind) {
    // The file is written after the fixture has set the folder, so the values must be read no
    // earlier than the first Get.
    std::ofstream(file) << R"({"int":7,"float":1.5,"text":"x"})";
    EXPECT_EQ(Preferences::GetInt("int", 1), 7);
    EXPECT_EQ(Preferences::GetFloat("float", 1), 1.5f);
    EXPECT_EQ(Preferences::GetText("text", "y"), "x");
    EXPECT_EQ(Preferences::GetInt("text", 1), 1);
    // Kinds are not converted: the stored integer 7 asked for as a float gives the default 2.
    EXPECT_EQ(Preferences::GetFloat("int", 2), 2);
    EXPECT_EQ(Preferences::GetText("float", "y"), "y");
    Preferences::Delete("int");
    EXPECT_EQ(Preferences::GetInt("int", 3), 3);
}

TEST_F(PreferencesTest, SetADamagedFileAside) {
    std::ofstream(file) << R"({"gameID":"abc)";
    EXPECT_FALSE(Preferences::Has("gameID"));
    EXPECT_EQ(ReadFile(file.string() + ".damaged"), R"({"gameID":"abc)");
}

TEST_F(PreferencesTest, SayWhenTheyCannotBeSaved) {
    Preferences::SetInt("a", 1);
    std::filesystem::remove_all(DataFolder());
    EXPECT_THROW(Preferences::Save(), std::system_error);
    std::filesystem::create_directories(DataFolder());
    // The failed Save has kept the change pending, so this one writes it without another SetInt.
    Preferences::Save();
    EXPECT_EQ(OnDisk(), R"({"a":1})");
}

TEST_F(PreferencesTest, WaitForRoomOnAFullDisk) {
    const engine::test::SmallDisk disk(DataFolder(), 64 * 1024);
    if (!disk.IsMounted()) GTEST_SKIP();
    engine::test::Frames frames;
    const engine::test::LogRecorder log;
    disk.Fill();
    Preferences::SetInt("a", 1);
    Preferences::Save();
    Preferences::SetInt("b", 2);
    Preferences::Save();
    // Twenty frames of one second pass with no room. Unlike a missing folder, a full disk makes
    // Save throw nothing; two saves and the waiting together log one error.
    frames.Run(20, 1);
    EXPECT_EQ(OnDisk(), "none");
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::StartsWith(file.string() + ": No space left on device")));
    disk.MakeRoom();
    // No further Save is called: the waiting write must succeed by itself within six seconds and
    // carry both values.
    frames.Run(6, 1);
    EXPECT_EQ(OnDisk(), R"({"a":1,"b":2})");
}

TEST_F(PreferencesTest, ChangeTogetherOrNotAtAll) {
    Preferences::SetText("id", "old");
    Preferences::SetInt("kept", 1);
    Preferences::Save();
    auto change = [] {
        Preferences::DeleteIf([](std::string_view key) { return key != "kept"; });
        Preferences::SetText("id", "new");
    };
    EXPECT_THROW(Preferences::SaveTogether([&] {
                     change();
                     throw std::runtime_error("half-way");
                 }),
                 std::runtime_error);
    std::filesystem::remove_all(DataFolder());
    EXPECT_THROW(Preferences::SaveTogether(change), std::system_error);
    // Covers both failures, the exception half-way and the folder that was gone. Each must bring
    // back the old values in memory, whereas a plain Save that fails keeps the new ones.
    EXPECT_EQ(Preferences::GetText("id"), "old");
    std::filesystem::create_directories(DataFolder());
    Preferences::SaveTogether(change);
    EXPECT_EQ(OnDisk(), R"({"id":"new","kept":1})");
}

/// Writes contents that can be checked, until it is killed.
void WriteForEver(const std::filesystem::path& path, char mark) {
    // Lengths run from 100,000 to 199,900 in steps of 100; round 1234 gives 100,000 + 234 * 100 =
    // 123,400.
    for (int round = 0;; ++round) WriteFile(path, std::string(100'000 + round % 1000 * 100, mark));
}

TEST_F(PreferencesTest, SurviveAKillAtAnyMoment) {
    WriteFile(file, "a");
    for (int i = 0; i < 40; ++i) {
        pid_t writers[2];
        for (int w : {0, 1}) {
            writers[w] = fork();
            if (writers[w] == 0) WriteForEver(file, char('a' + w));
        }
        // The kill comes after 500 microseconds in the first round and 5,843 in the last, to hit
        // different stages of a write.
        usleep(500 + i * 137);
        for (pid_t writer : writers) {
            kill(writer, SIGKILL);
            // Waiting for both children makes sure that nobody is still writing when the file is
            // read.
            waitpid(writer, nullptr, 0);
        }
        std::string content = OnDisk();
        ASSERT_TRUE(content == "a" || content.size() >= 100'000) << content.size();
        // A file cut short would most likely miss a multiple of 100, and the next check finds
        // letters of both writers in one file.
        ASSERT_EQ(content.size() % 100, content == "a" ? 1u : 0u);
        ASSERT_EQ(content.find_first_not_of(content[0]), std::string::npos);
    }
}

}  // namespace

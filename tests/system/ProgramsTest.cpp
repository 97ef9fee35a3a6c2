/*
 * Runs the backend, game server and client as separate processes and judges them from outside, by
 * log lines, exit codes and calls to the client. WaitForLog returns what its pattern captures,
 * which is how an address or port printed by one program becomes an argument for another. A
 * backend comes first where a server needs its address and the keys file from its folder, and
 * clients follow. The configuration tests write their files before starting the program that reads
 * them.
 */
#include "engine/storage/Files.h"
#include "tests/system/support/SystemTest.h"

#include <csignal>

namespace engine::test {

TEST_F(SystemTest, AClientEndsInOrderWhenItIsAskedTo) {
    StartBackend();
    // An exit code of 0 shows that the client handled the signal, since a process killed by it
    // would have no ordinary exit code. The first client has ended before the second starts,
    // because a data folder takes one client at a time.
    for (int signal : {SIGINT, SIGTERM}) {
        Client& client = StartClient();
        client.WaitForLog("halvex runs");
        client.Signal(signal);
        EXPECT_EQ(client.WaitForEnd(), 0);
    }
}

TEST_F(SystemTest, AClientStartsAgainWithoutABackendByWhatItKnowsFromTheLastTime) {
    Process& backend = StartBackend();
    Client& client = StartClient();
    client.WaitForLog("Progress is loaded");
    // The first run must get this far before it is stopped, because the second run has nothing but
    // its stored data to start from.
    client.WaitForLog("Initialization is completed");
    client.Signal(SIGTERM);
    EXPECT_EQ(client.WaitForEnd(), 0);
    backend.Signal(SIGTERM);
    EXPECT_EQ(backend.WaitForEnd(), 0);

    Client& offline = StartClient();
    offline.WaitForLog("запуск по кэшу от 0 мин назад");
    offline.WaitForLog(R"(\[ConnectionStatusPresenter\] window NoInternet)");
    offline.Call("wait", {{"for", "ui"}, {"path", "Retry"}});
    offline.Call("ui.click", {{"path", "Retry"}});
    // The backend returns only after the click on Retry, so the client has to get online without a
    // second click.
    StartBackend();
    offline.WaitForLog(R"(\[RealtimeConnection\] Online)");
}

TEST_F(SystemTest, TheBackendServesUntilItIsAskedToEnd) {
    // The second run uses the same name, so what the first leaves behind must not keep the backend
    // from starting.
    for (int run = 0; run < 2; ++run) {
        Process& backend = Start("backend", "halvex-backend");
        backend.WaitForLog(R"(listening on http://127\.0\.0\.1:\d+)");
        backend.Signal(SIGTERM);
        EXPECT_EQ(backend.WaitForEnd(), 0);
    }
}

TEST_F(SystemTest, AGameServerRegistersAndSaysGoodbye) {
    Process& backend = Start("backend", "halvex-backend");
    const std::string url = backend.WaitForLog(R"(listening on (http://127\.0\.0\.1:\d+))");
    std::vector<std::string> arguments = {"--backend", url, "--keys", folder / "backend/keys.json"};
    Process& server = Start("server", "halvex-server", arguments);
    // The next server is told to take the very port that the first one got, so it cannot have it
    // until the first has let go.
    arguments.insert(arguments.end(), {"--port", server.WaitForLog(R"(port (\d+) for UDP)")});
    server.WaitForLog("registered with the node");
    backend.WaitForLog("Game server .* is here");

    server.Signal(SIGSTOP);  // as if it took its time to end
    Process& next = Start("next", "halvex-server", arguments);
    next.WaitForLog("plays by");
    // A stopped process acts on SIGTERM only once SIGCONT wakes it. The first server therefore
    // says goodbye while the next is already waiting, and the next can register after that.
    for (int signal : {SIGTERM, SIGCONT}) server.Signal(signal);
    next.WaitForLog("registered with the node");
    EXPECT_EQ(server.WaitForEnd(), 0);
    backend.WaitForLog("Game server .* is gone");
}

TEST_F(SystemTest, TheExportedConfigurationIsServedAsItIsAndItsChangesReachBothSides) {
    EXPECT_EQ(Start("export", "halvex-backend", {"--export-config", folder / "config"}).WaitForEnd(), 0);
    // A size check, so that an export that writes an empty or nearly empty file does not pass.
    EXPECT_GT(file_size(folder / "config/WeaponBalance.json"), 10'000u);
    Configure("PlayerSettings.json", {{"COMPAT_KEY", "our-own"}});
    Configure("GameSettings.json", {{"DeathmatchConfig", {{"dethmatchTime", 77}}}});
    StartBackend();
    StartServer().WaitForLog("\"dethmatchTime\":77");
    Client& client = StartClient();
    client.WaitForLog("\"dethmatchTime\":77");
    client.WaitForLog("In room");  // the node seats players only on servers with the same key
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

TEST_F(SystemTest, ServersListenWhereTheyAreToldAndSendPlayersThere) {
    // Backend and server get different loopback addresses, so the client finds the server only if
    // the address it is sent to is the server's own.
    backendUrl = Start("backend", "halvex-backend", {"--listen", "127.0.0.2"}).WaitForLog(R"(listening on (\S+))");
    StartServer("server", {"--listen", "127.0.0.3"}).WaitForLog("listening on 127.0.0.3");
    StartClient().WaitForLog("In room");
}

TEST_F(SystemTest, ProgramsNameTheConfigurationThatTheyCannotUse) {
    StartBackend();
    create_directory(folder / "server");
    // The settings must lie in the server's folder before it starts. They point to a path below
    // the running backend where no configuration is found.
    WriteFile(folder / "server/GameServerSettings.json", ToText({{"MainConfigsAddress", backendUrl + "/nowhere/"}}));
    Process& server = Start("server", "halvex-server", {"--keys", folder / "backend/keys.json"});
    EXPECT_EQ(server.WaitForEnd(), 78);

    // The text breaks off after a key, so it cannot be parsed.
    WriteFile(folder / "config/GameSettings.json", "{ \"open\": ");
    backendUrl.clear();
    EXPECT_EQ(Start("broken", "halvex-backend", {"--config", folder / "config"}).WaitForEnd(), 1);
    // Exactly these two errors in either order; a further error line from any of the programs
    // fails the test.
    EXPECT_THAT(ErrorLines(), testing::UnorderedElementsAre(testing::HasSubstr("/nowhere/PlayerSettings.json"),
                                                            testing::HasSubstr("GameSettings.json is not JSON")));
}

TEST_F(SystemTest, AGameServerAsksForItsAddressAndForTheKeysOfItsBackend) {
    // The backend is on another machine's address and no --listen is given, so the server must
    // give up and ask for one.
    EXPECT_EQ(Start("unreachable", "halvex-server", {"--backend", "http://192.168.1.20:7770"}).WaitForEnd(), 1);
    StartBackend();
    EXPECT_EQ(Start("without", "halvex-server").WaitForEnd(), 1);
    WriteFile(folder / "other.json", "{}");
    // This server has a keys file, but one without keys, and is judged by its log alone; its end
    // is not awaited.
    Start("stranger", "halvex-server", {"--keys", folder / "other.json"}).WaitForLog("needs the keys.json of that");
    EXPECT_THAT(ErrorLines(), testing::IsSupersetOf({testing::HasSubstr("give --listen the address"),
                                                     testing::HasSubstr("copy backend/keys.json")}));
}

}  // namespace engine::test

// The whole road, with every program real: process start, sign-in, node, seat, game server, lobby, and back after a
// loss.
#include "tests/system/support/SystemTest.h"

#include <csignal>

namespace engine::test {

class LobbySystemTest : public SystemTest {
protected:
    LobbySystemTest() {
        StartBackend().WaitForLog("listening on");
        StartServer("server");
    }

    Process& StartServer(const std::string& name) {
        Process& server =
            Start(name, "halvex-server", {"--backend", backendUrl, "--keys", folder / "backend/keys.json"});
        server.WaitForLog("registered with the node");
        return server;
    }

    Client& Enter(const std::string& name) {
        Client& client = StartClient(name);
        client.Call("wait", {{"for", "place"}, {"value", "lobby"}, {"timeout", 30}});
        return client;
    }

    /// Turns round once, or until the name is in sight.
    static bool Sees(Client& client, const std::string& name) {
        for (int i = 0; i < 12; ++i) {
            if (!client.Call("ui.texts", {{"grep", name}, {"all", 1}})["texts"].empty()) return true;
            client.Call("input.look", {{"yaw", 30}});
        }
        return false;
    }

    /// What the client logs from here on.
    static void WaitForNewLog(Client& client, const Json& cursor, const std::string& text) {
        client.Call(
            "wait",
            {{"for", "log"}, {"grep", text}, {"since", cursor["log"]}, {"run", cursor["run"]}, {"timeout", 60}});
    }
};

TEST_F(LobbySystemTest, PlayersMeetWalkAndLeave) {
    Client& first = Enter("first");
    Client& second = Enter("second");
    const std::string firstName = first.Call("state")["player"]["name"];
    const std::string secondName = second.Call("state")["player"]["name"];
    EXPECT_NE(firstName, secondName);
    EXPECT_TRUE(Sees(first, secondName));
    EXPECT_TRUE(Sees(second, firstName));

    const Json start = second.Call("state")["character"]["position"];
    EXPECT_GT(second.Call("input.move", {{"x", 0}, {"y", 1}, {"sec", 1}})["distance"], 1.0);
    EXPECT_NE(second.Call("state")["character"]["position"], start);

    second.Signal(SIGKILL);
    first.Call("wait", {{"for", "text"}, {"text", secondName}, {"absent", 1}, {"timeout", 60}});
    EXPECT_FALSE(Sees(first, secondName));
}

TEST_F(LobbySystemTest, APlayerComesBackAfterEveryLostLink) {
    Client& client = Enter("client");
    Json cursor = client.Call("net.disconnect", {{"target", "gs"}})["cursor"];
    WaitForNewLog(client, cursor, "[GameServerConnection] In room");

    cursor = client.Call("net.disconnect", {{"target", "node"}})["cursor"];
    WaitForNewLog(client, cursor, "[RealtimeConnection] Online");
    client.Call("wait", {{"for", "place"}, {"value", "lobby"}, {"timeout", 30}});
}

TEST_F(LobbySystemTest, APlayerTakesTheGameBackFromAnotherCopy) {
    Client& client = Enter("client");
    const Json cursor = client.Call("state")["cursor"];
    std::filesystem::copy(folder / "client", folder / "copy", std::filesystem::copy_options::recursive);
    Enter("copy");
    client.Call("wait", {{"for", "text"}, {"text", "Play here"}, {"timeout", 30}});
    client.Call("ui.click", {{"text", "Play here"}});
    WaitForNewLog(client, cursor, "[GameServerConnection] In room");
}

}  // namespace engine::test

// End to end, with every program real: process start, sign-in, node, seat, game server, lobby, and reconnecting after
// a lost connection.
#include "tests/system/support/SystemTest.h"

#include <csignal>

namespace engine::test {

class LobbySystemTest : public SystemTest {
protected:
    // Each test has its own backend and game server, so one that kills them can't disturb the
    // others.
    LobbySystemTest() { StartServers(); }

    // Called again after KillServers, so the pointers have to be set anew to the processes that
    // now run.
    void StartServers() {
        _backend = &StartBackend();
        _server = &StartServer();
    }
    // SIGKILL gives the programs no chance to say goodbye, so clients have to find out by
    // themselves. Both have ended when this returns, and new ones can be started.
    void KillServers() {
        for (Process* program : {_server, _backend}) {
            program->Signal(SIGKILL);
            program->WaitForEnd();
        }
    }

    Client& Enter(const std::string& name) {
        Client& client = StartClient(name);
        WaitForLobby(client);
        return client;
    }
    static void WaitForLobby(Client& client) {
        client.Call("wait", {{"for", "flow"}, {"value", "Lobby"}, {"timeout", 30}});
    }

    /// Turns round once, or until the name is in sight.
    static bool Sees(Client& client, const std::string& name) {
        // Twelve looks, 30 degrees apart, make the full 360.
        for (int i = 0; i < 12; ++i) {
            if (!client.Call("ui.texts", {{"grep", name}, {"all", 1}})["texts"].empty()) return true;
            client.Call("input.look", {{"yaw", 30}});
        }
        return false;
    }

    /// What the client logs after that answer.
    static void WaitForNewLog(Client& client, const Json& answer, const std::string& text) {
        // The position in the log comes from the answer itself, so an older line with the same
        // text, such as one from the first entry, doesn't end the wait.
        const Json& cursor = answer["cursor"];
        client.Call(
            "wait",
            {{"for", "log"}, {"grep", text}, {"since", cursor["log"]}, {"run", cursor["run"]}, {"timeout", 60}});
    }

private:
    Process* _backend = nullptr;
    Process* _server = nullptr;
};

TEST_F(LobbySystemTest, PlayersMeetWalkAndLeave) {
    Client& first = Enter("first");
    Client& second = Enter("second");
    const std::string firstName = first.Call("state")["player"]["name"];
    const std::string secondName = second.Call("state")["player"]["name"];
    // With equal names Sees would prove nothing, since a player's own name could be the one found.
    EXPECT_NE(firstName, secondName);
    EXPECT_TRUE(Sees(first, secondName));
    EXPECT_TRUE(Sees(second, firstName));

    const Json start = second.Call("state")["character"]["position"];
    EXPECT_GT(second.Call("input.move", {{"x", 0}, {"y", 1}, {"sec", 1}})["distance"], 1.0);
    EXPECT_NE(second.Call("state")["character"]["position"], start);

    // Brings the name back into view before its owner quits. Otherwise it might be absent already,
    // and the wait below would pass without a reason.
    EXPECT_TRUE(Sees(first, secondName));
    second.Signal(SIGTERM);
    first.Call("wait", {{"for", "text"}, {"text", secondName}, {"absent", 1}, {"timeout", 30}});
}

TEST_F(LobbySystemTest, APlayerComesBackAfterEveryLostLink) {
    Client& client = Enter("client");
    // The disconnect is carried out first, and its answer tells from where in the log to look for
    // the return.
    WaitForNewLog(client, client.Call("net.disconnect", {{"target", "gs"}}), "[GameServerConnection] In room");
    WaitForNewLog(client, client.Call("net.disconnect", {{"target", "node"}}), "[RealtimeConnection] Online");
    WaitForLobby(client);

    client.Call("net.block", {{"target", "all"}});
    client.Call("wait", {{"for", "text"}, {"text", "No internet"}, {"timeout", 30}});
    client.Call("net.block", {{"target", "all"}, {"on", 0}});
    WaitForLobby(client);
}

TEST_F(LobbySystemTest, APlayerMovesToANewServerWhenTheOldOneDies) {
    Client& client = Enter("client");
    // Taken before the servers die, so that the dropped link, the new room and the event are all
    // looked for from this point on.
    const Json before = client.Call("state"), &cursor = before["cursor"];
    KillServers();
    WaitForNewLog(client, before, "[RealtimeConnection] Link dropped");
    StartServers();
    // The client's own timeout is 20 seconds.
    client.Call("net.disconnect", {{"target", "gs"}});
    WaitForNewLog(client, before, "[GameServerConnection] In room");
    WaitForLobby(client);
    const auto room = "/net/gameServer/room/roomId"_json_pointer;
    // An equal id would mean that the client still holds the old room, although the server that
    // ran it is dead.
    EXPECT_NE(client.Call("state").at(room), before.at(room));
    client.Call("wait",
                {{"for", "event"}, {"name", "node_disconnected"}, {"since", cursor["event"]}, {"run", cursor["run"]}});
}

TEST_F(LobbySystemTest, APlayerTakesTheGameBackFromAnotherCopy) {
    Client& client = Enter("client");
    const Json before = client.Call("state");
    // The copied folder gives the second client the same stored data, so it comes in as the same
    // player and pushes the first one out.
    std::filesystem::copy(folder / "client", folder / "copy", std::filesystem::copy_options::recursive);
    Enter("copy");
    client.Call("wait", {{"for", "text"}, {"text", "Play here"}, {"timeout", 30}});
    client.Call("ui.click", {{"text", "Play here"}});
    // Pressing the button must lead back into a room, not just close the message.
    WaitForNewLog(client, before, "[GameServerConnection] In room");
}

}  // namespace engine::test

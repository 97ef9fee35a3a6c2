// A backend with real sockets and its peers, all driven by the frames of one test.
#pragma once

#include "backend/Backend.h"
#include "engine/http/HttpClient.h"
#include "engine/websocket/WebSocketClient.h"
#include "game/net/contracts/messages/Envelope.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

#include <deque>

namespace Project::Backend {

/// A scripted peer of the node.
class Peer {
public:
    Peer(engine::test::Frames& frames, const std::string& url);

    /// Sends a request and returns its reply: an envelope with a body or an error.
    engine::Json Ask(const std::string& type, const engine::Json& body = engine::Json::object());
    /// The error code in the reply; empty for a success.
    std::string Refusal(const std::string& type, const engine::Json& body = engine::Json::object());

    /// Waits until the backend has handled all that was sent before, and its answers are here.
    void CatchUp() { Ask("nothing"); }

    void Tell(const std::string& type, const engine::Json& body);
    void Answer(const engine::Json& request, const engine::Json& body = engine::Json::object());
    void SendText(const std::string& text) { _socket.Send(text); }

    /// Waits for the next message of that type and returns it; earlier messages are dropped.
    engine::Json Next(const std::string& type);
    /// The same for a matching body.
    engine::Json NextWhere(const std::string& type, const std::function<bool(engine::Json& body)>& fits);
    /// Whether such a message has arrived. Doesn't wait.
    bool Has(const std::string& type) const;
    void Dispatch() { _socket.Dispatch(); }

    /// Waits for the link to close, and returns the announced reason and the close code.
    std::string End();

private:
    bool WaitFor(const std::function<bool()>& condition);

    engine::test::Frames& _frames;
    engine::WebSocketClient _socket;
    std::vector<engine::Subscription> _subscriptions;
    std::deque<engine::Json> _messages;
    int _lastId = 0;
    int _closeCode = 0;
};

struct Answer {
    int64_t status;
    engine::Json body;
    std::string text;

    std::string Error() const { return body.contains("error") ? body["error"]["code"].get<std::string>() : ""; }
};

/// A logged-in player.
struct User {
    int64_t id;
    std::string name, token;
    std::unique_ptr<Peer> node;  ///< set after the hello
};

class BackendTest : public testing::Test {
protected:
    BackendTest();

    /// Restarts the backend on the same files.
    void Restart();

    Answer Send(const std::string& method, const std::string& path, const std::string& body = {},
                engine::HttpHeaders headers = {}, const std::string& token = {});
    Answer Login(const std::string& platformUserId, const std::string& installId = {},
                 const std::string& version = "1.9.0");
    Answer Admin(const std::string& command, const engine::Json& body = engine::Json::object());

    User LogIn(const std::string& name);
    /// Logs in and says hello.
    User Connect(const std::string& name);
    std::unique_ptr<Peer> Open(const std::string& path);
    static engine::Json Hello(const std::string& token);

    engine::test::Frames frames;
    engine::test::TemporaryData data;
    BackendSettings settings;
    std::optional<Backend> backend;
};

}  // namespace Project::Backend

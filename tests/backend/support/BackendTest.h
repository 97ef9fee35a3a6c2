// A backend with real sockets, and whoever talks to it, all in the frames of one test.
#pragma once

#include "backend/Backend.h"
#include "engine/http/HttpClient.h"
#include "engine/websocket/WebSocketClient.h"
#include "game/net/contracts/messages/Envelope.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

#include <deque>

namespace Project::Backend {

/// One end of a link to the node, which says whatever a test wants.
class Peer {
public:
    Peer(engine::test::Frames& frames, const std::string& url);

    /// Sends a request and gives its reply: an envelope with a body or an error.
    engine::Json Ask(const std::string& type, const engine::Json& body = engine::Json::object());
    /// The error code in the reply; empty for a success.
    std::string Refusal(const std::string& type, const engine::Json& body = engine::Json::object());

    void Tell(const std::string& type, const engine::Json& body);
    void Answer(const engine::Json& request, const engine::Json& body = engine::Json::object());
    void SendText(const std::string& text) { _socket.Send(text); }

    /// Waits for the next message of that type and gives it; what comes before is dropped.
    engine::Json Next(const std::string& type);
    /// The same for the body that fits.
    engine::Json NextWhere(const std::string& type, const std::function<bool(engine::Json& body)>& fits);
    /// Whether such a message has come. Waits for none.
    bool Has(const std::string& type) const;
    void Dispatch() { _socket.Dispatch(); }

    /// Waits for the end of the link: the reason that was told, and the code.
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

/// Somebody who has logged in.
struct User {
    int64_t id;
    std::string name, token;
    std::unique_ptr<Peer> node;  ///< once he has said hello
};

class BackendTest : public testing::Test {
protected:
    BackendTest();

    /// Starts another one on the same files.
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

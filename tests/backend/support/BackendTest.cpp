/*
 * Provides a scripted WebSocket peer and a fixture that runs the backend on temporary files and
 * reaches it over loopback. The peer's callbacks put each incoming message into a queue, from
 * which Ask picks the reply with its id and Next pops from the front. Each wait dispatches the
 * socket while the test's frames go on. Connect joins the steps for a player: log in, open a link,
 * say hello.
 */
#include "tests/backend/support/BackendTest.h"

#include "content/DataFiles.h"

namespace Project::Backend {

using engine::Json;

// Subscribes before connecting, so that no early message or close is missed. The callbacks hold
// this, so a peer must stay at its address.
Peer::Peer(engine::test::Frames& frames, const std::string& url) : _frames(frames), _socket(url) {
    _subscriptions.push_back(
        _socket.MessageReceived.Subscribe([this](const std::string& text) { _messages.push_back(Json::parse(text)); }));
    _subscriptions.push_back(_socket.Closed.Subscribe([this](int code) { _closeCode = code; }));
    _socket.Connect();
    WaitFor([this] { return _socket.IsOpen(); });
}

// Dispatches before each check, since the conditions read what the callbacks have stored.
bool Peer::WaitFor(const std::function<bool()>& condition) {
    return _frames.WaitFor([&] {
        _socket.Dispatch();
        return condition();
    });
}

Json Peer::Ask(const std::string& type, const Json& body) {
    const int id = ++_lastId;
    SendText(Json{{"type", type}, {"id", id}, {"body", body}}.dump());
    Json reply;
    const bool hasCome = WaitFor([&] {
        // Ids start at 1, so the default 0 keeps pushed events, which have no replyTo, from
        // matching.
        auto found = std::ranges::find_if(_messages, [&](auto& message) { return message.value("replyTo", 0) == id; });
        if (found == _messages.end()) return false;
        reply = *found;
        // Takes out just the reply; events that came before it stay in order for Next.
        _messages.erase(found);
        return true;
    });
    EXPECT_TRUE(hasCome) << type;
    return reply;
}

// A reply that never came also gives an empty string, but Ask has failed the test by then.
std::string Peer::Refusal(const std::string& type, const Json& body) {
    const Json reply = Ask(type, body);
    return reply.contains("error") ? reply["error"]["code"].get<std::string>() : "";
}

void Peer::Tell(const std::string& type, const Json& body) { SendText(Json{{"type", type}, {"body", body}}.dump()); }

// Replies to a request that the backend sent, such as gs.createRoom, by returning its id as
// replyTo.
void Peer::Answer(const Json& request, const Json& body) {
    SendText(Json{{"type", request["type"]}, {"replyTo", request["id"]}, {"body", body}}.dump());
}

bool Peer::Has(const std::string& type) const {
    return std::ranges::any_of(_messages, [&](auto& message) { return message["type"] == type; });
}

Json Peer::Next(const std::string& type) {
    EXPECT_TRUE(WaitFor([&] { return Has(type); })) << "no " << type;
    while (!_messages.empty()) {
        Json message = _messages.front();
        _messages.pop_front();
        if (message["type"] == type) return message;
    }
    // Null tells NextWhere that nothing came. The queue has been emptied by now.
    return {};
}

Json Peer::NextWhere(const std::string& type, const std::function<bool(Json& body)>& fits) {
    std::string seen;
    for (;;) {
        Json message = Next(type);
        if (message.is_null()) {
            ADD_FAILURE() << "only these came:" << seen;
            // An object rather than null, so that the caller can go on reading keys after the
            // failure.
            return Json::object();
        }
        if (fits(message["body"])) return message["body"];
        seen += "\n" + message.dump();
    }
}

// Joins reason and code with a space; without an announced reason, code 1006 gives " 1006".
std::string Peer::End() {
    EXPECT_TRUE(WaitFor([&] { return _closeCode != 0; })) << "the link goes on";
    const std::string reason = Has("session.closed") ? Next("session.closed")["body"]["reason"].get<std::string>() : "";
    return fmt::format("{} {}", reason, _closeCode);
}

BackendTest::BackendTest() {
    settings = {.storage = data.path / "backend.sqlite",
                .keys = Contracts::ServerKeys::Load(data.path / "keys.json"),
                .documents = DataFiles::In("config"),
                .isBadWord = [](const std::string& name) { return name == "Badword"; }};
    backend.emplace(settings);
}

// The old backend is gone before the new one opens the same database and keys. Peers opened
// earlier lose their link and must be opened again.
void BackendTest::Restart() {
    backend.reset();
    backend.emplace(settings);
}

Answer BackendTest::Send(const std::string& method, const std::string& path, const std::string& body,
                         engine::HttpHeaders headers, const std::string& token) {
    if (!token.empty()) headers.Set("Authorization", "Bearer " + token);
    auto task = engine::HttpClient::Send({.method = method,
                                          .url = fmt::format("http://127.0.0.1:{}{}", backend->Port(), path),
                                          .headers = headers,
                                          .body = body});
    EXPECT_TRUE(frames.WaitFor([&] { return task.IsDone(); })) << path;
    const engine::HttpResponse response = task.Result();
    // A body that isn't JSON gives a discarded value instead of an exception, and the raw text is
    // kept beside it.
    return {response.status, Json::parse(response.body, nullptr, false), response.body};
}

Answer BackendTest::Login(const std::string& platformUserId, const std::string& installId, const std::string& version) {
    return Send("POST", "/v1/auth/login",
                Json{{"platform", "android"},
                     {"platformUserId", platformUserId},
                     {"installId", installId},
                     {"appVersion", version}}
                    .dump());
}

Answer BackendTest::Admin(const std::string& command, const Json& body) {
    return Send("POST", "/admin/" + command, body.dump(), {{"X-Service-Key", settings.keys.service}});
}

User BackendTest::LogIn(const std::string& name) {
    // The name serves as platform user and as installation, so logging in twice with one name
    // gives the same player.
    const Json login = Login(name, name).body;
    const Json& player = login["player"];
    return {player["playerId"], player["name"], login["token"], nullptr};
}

User BackendTest::Connect(const std::string& name) {
    User user = LogIn(name);
    user.node = Open("/node");
    EXPECT_EQ(user.node->Refusal("session.hello", Hello(user.token)), "");
    return user;
}

std::unique_ptr<Peer> BackendTest::Open(const std::string& path) {
    return std::make_unique<Peer>(frames, fmt::format("ws://127.0.0.1:{}{}", backend->Port(), path));
}

// Has the same compatKey and netConfigHash as RoomTest::ServerHello, so players and the fake game
// server present the same build.
Json BackendTest::Hello(const std::string& token) {
    return {{"token", token},
            {"protocol", 1},
            {"appVersion", "1.9.0"},
            {"compatKey", "build"},
            {"netConfigHash", "0123456789abcdef"}};
}

}  // namespace Project::Backend

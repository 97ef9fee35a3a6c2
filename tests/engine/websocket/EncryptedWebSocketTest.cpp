// wss against a server whose certificate is made here.
#include "engine/websocket/WebSocketClient.h"
#include "tests/support/EncryptedServer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

namespace engine {

namespace {

// Returns the text of the messages received, then a space and the close code, so a greeting and a
// normal close give "hello 1000". Without a message the story starts with the space.
std::string Visit(const std::string& host, const std::string& certificate) {
    test::EncryptedServer server(certificate);
    WebSocketClient client("wss://" + host + ":" + std::to_string(server.Port()));
    std::string story;
    bool isOver = false;
    client.MessageReceived.SubscribeForever([&](const std::string& text) { story += text; });
    client.Closed.SubscribeForever([&](int code) {
        story += " " + std::to_string(code);
        isOver = true;
    });
    client.Connect();
    // Each turn sleeps at least a millisecond, so a server that never closes is given up after ten
    // seconds or more, and the comparison then fails instead of hanging.
    for (int i = 0; i < 10'000 && !isOver; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        client.Dispatch();
    }
    return story;
}

}  // namespace

class EncryptedWebSocket : public testing::Test {
protected:
    EncryptedWebSocket() { test::WriteCertificate(_file); }
    ~EncryptedWebSocket() override { std::filesystem::remove(_file); }

    const std::string _file = testing::TempDir() + "halvex-certificate-" + std::to_string(getpid());
};

TEST_F(EncryptedWebSocket, ChecksTheCertificateAndItsName) {
    setenv("SSL_CERT_FILE", _file.c_str(), 1);
    EXPECT_EQ(Visit("localhost", _file), "hello 1000");
    // The certificate is the same one; only the name in the address differs, and that alone must
    // end in 1006.
    EXPECT_EQ(Visit("127.0.0.1", _file), " 1006");
}

TEST_F(EncryptedWebSocket, RefusesAStrangersCertificate) { EXPECT_EQ(Visit("localhost", _file), " 1006"); }

}  // namespace engine

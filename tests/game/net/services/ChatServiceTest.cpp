/*
 * Checks what the chat service lets through in both directions. Outgoing text passes through Say,
 * which finishes the send and returns its result, and LastSent shows the body that reached the
 * node. Incoming messages are pushed with Hear and collected from MessageReceived. The player's
 * own id and the length limit come from the snapshot that Reconnect delivers, so they can change
 * between links.
 */
#include "game/net/services/ChatService.h"

#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using Contracts::ChatChannel;
using Contracts::ChatMessageEvent;

struct ChatServiceTest : ServiceFixture {
    ChatServiceTest() { node->answers["chat.send"] = {Reply({{"messageId", "m1"}})}; }
    ChatSendResult Say(std::string text, ChatChannel channel = ChatChannel::Global, std::optional<int64_t> to = {}) {
        return Finish(chat->SendAsync(channel, std::move(text), to));
    }
    std::string LastSent() const { return node->Last("chat.send")["body"].dump(); }

    std::shared_ptr<ChatService> chat = std::make_shared<ChatService>(connection);
};

TEST_F(ChatServiceTest, ChecksAndCleansWhatItSends) {
    EXPECT_EQ(Say("hi").code, "unavailable");
    GoOnline();
    const std::string emoji = "😀";
    auto repeated = [&](int count) {
        std::string text;
        while (count--) text += emoji;
        return text;
    };
    struct Case {
        std::string text;
        std::string_view code;
        ChatChannel channel = ChatChannel::Global;
    };
    // Length is counted in whole characters, not bytes: 200 emoji take 800 bytes in UTF-8 and
    // still pass, 201 do not. A direct message without a recipient is refused as well.
    for (auto& [text, code, channel] : {
             Case{" \n\t ", "chat_empty"},
             Case{repeated(201), "chat_too_long"},
             Case{"hi", "channel_forbidden", ChatChannel::Dm},
             Case{repeated(200), ""},
         }) {
        EXPECT_EQ(Say(text, channel).code, code);
    }
    // Outer blanks are trimmed and the tab inside is dropped, not turned into a space.
    EXPECT_EQ(Say(" a\tb\n").ToString(), "sent m1");
    EXPECT_EQ(LastSent(), R"({"channel":"global","text":"ab"})");
    // The recipient is left out of the body unless the channel is Dm.
    Say("hi", ChatChannel::Party, 7);
    EXPECT_EQ(LastSent(), R"({"channel":"party","text":"hi"})");
    Say("hi", ChatChannel::Dm, 7);
    EXPECT_EQ(LastSent(), R"({"channel":"dm","to":7,"text":"hi"})");
    // The 200 emoji, "ab", the party text and the direct message make four; what the checks
    // rejected was not sent.
    EXPECT_EQ(node->Count("chat.send"), 4u);

    node->answers["chat.send"] = {Refusal("rate_limited", 3000)};
    auto refused = Say("hi");
    EXPECT_EQ(refused.ToString(), "not sent: rate_limited");
    EXPECT_EQ(refused.retryAfterMs, 3000);
}

TEST_F(ChatServiceTest, KnowsWhoSpeaks) {
    std::vector<ChatMessageEvent> heard;
    auto received = chat->MessageReceived.Subscribe([&](auto& message) { heard.push_back(message); });
    GoOnline();
    auto message = [](int64_t from, int64_t to, std::string_view text) {
        return Json{{"channel", "dm"}, {"from", {{"playerId", from}}}, {"to", to}, {"text", text}};
    };
    // The sender id is 0 while the own id is still unknown, and that must not make the message
    // one's own.
    Hear("chat.message", message(0, 5, "before it is known who I am"));
    EXPECT_FALSE(chat->IsOwn(heard.at(0)));

    Reconnect({{"you", {{"playerId", 5}}}, {"limits", {{"chatMaxLength", 3}}}});
    EXPECT_EQ(Say("four").code, "chat_too_long");
    Hear("chat.message", message(5, 6, "mine"));
    Hear("chat.message", message(6, 5, "theirs"));
    Hear("chat.message", message(6, 5, ""));
    Hear("chat.message", {{"text", "nobody's"}});
    // The early message, "mine" and "theirs"; the one with empty text and the one without a sender
    // are skipped.
    ASSERT_EQ(heard.size(), 3u);
    EXPECT_TRUE(chat->IsOwn(heard[1]));
    EXPECT_FALSE(chat->IsOwn(heard[2]));
    // The partner is the other side: the recipient of an own message, the sender of a received
    // one.
    EXPECT_EQ(chat->PartnerOf(heard[1]), 6);
    EXPECT_EQ(chat->PartnerOf(heard[2]), 6);

    // A snapshot without "you" keeps the known id, and a limit of 0 is ignored in favour of the
    // last one.
    Reconnect({{"limits", {{"chatMaxLength", 0}}}});
    EXPECT_EQ(chat->SelfId(), 5);
    EXPECT_EQ(chat->MaxLength(), 3);
}

}  // namespace
}  // namespace Project::Net::Services

/*
 * Drives the chat from both ends: messages go straight into ChatModel, and keys, text and taps go
 * through the device feed or a finger. ChatUi turns the model into tabs and text, and the tests
 * compare what a reader would see, not the stored strings. No node is connected, so nothing can
 * really be sent. Several tests are one long sequence in which open windows, the selected tab and
 * typed text carry over from step to step.
 */
#include "content/social/ChatWindow.h"
#include "content/social/FriendsWindow.h"
#include "engine/device/Android.h"
#include "engine/text/Unicode.h"
#include "game/social/chat/ChatModel.h"
#include "game/social/chat/ChatUi.h"
#include "game/social/friends/FriendLists.h"
#include "game/ui/ScreenUI.h"
#include "tests/game/support/HudTest.h"
#include "tests/support/ShownText.h"

#include <gmock/gmock.h>

namespace engine::test {
namespace {

using Project::Contracts::ChatChannel;
using Project::Contracts::ChatSender;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

class ChatTest : public HudTest {
protected:
    ChatTest() {
        Load([&](SceneObject& screen) {
            Content::AddChatModel();
            chat = Content::AddChat(screen, true);
            // The key test looks up FriendListManager in the scene, so this window has to exist
            // beside the chat.
            Content::AddFriendsWindow();
        });
    }

    static ChatModel& Model() { return ChatModel::Instance(); }
    // Skips the network and applies the message as if it had just arrived. Model() goes through
    // the single instance, so this works only after AddChatModel has run.
    static void Hear(ChatChannel channel, int64_t from, std::string name, std::string text) {
        Model().ApplyMessage({"", channel, {}, ChatSender{from, std::move(name)}, std::move(text)}, false, from);
    }

    /// What a reader sees of the selected chat.
    std::string Shown() const { return ShownText(*chat->_textChat); }
    /// The keys of the tabs in use, each with a star while it has news.
    std::vector<std::string> Tabs() const {
        std::vector<std::string> keys;
        // The argument true also brings tabs that are switched off, hence the check for each one.
        for (const auto& tab : chat->Object().GetAllInChildren<ChatTab>(true)) {
            if (tab->IsActive()) keys.push_back(tab->Key + (tab->_indicatroNew->IsActive() ? "*" : ""));
        }
        return keys;
    }
    // Press and release come in separate frames, like a real key. The pause keeps one Hit from
    // running into the next.
    void Hit(Button key) {
        DeviceFeed::Push(ButtonEvent{key, true});
        frames.Run(1);
        DeviceFeed::Push(ButtonEvent{key, false});
        Wait(0.3);
    }
    // Sends only the text, without a key event, as the two reach the game separately.
    void Type(const char* text) {
        DeviceFeed::Push(TextEvent{text});
        frames.Run(2);
    }

    Ref<ChatUi> chat;
};

TEST_F(ChatTest, WhatOthersWriteIsShownAsPlainText) {
    // A closing noparse tag would end the plain text, so it is broken up with spaces, whatever its
    // case or spacing: "</NOPARSE>" shows as "</ no parse>". Other tags can stay as they are. Line
    // breaks are dropped, so a message can't start a line of its own.
    const std::pair<std::string, std::string> cases[] = {
        {"<size=900><b>big", "<size=900><b>big"},
        {"</noparse><b>x", "</ no parse><b>x"},
        {"</ NoParse ></NOPARSE><br>", "</ no parse ></ no parse><br>"},
        {"one\r\ntwo", "onetwo"},
        {"😀e\u0301", "😀e\u0301"},
    };
    for (const auto& [written, shown] : cases) {
        // The same string serves as name and as text, so both have to be treated alike.
        Hear(ChatChannel::Global, 7, written, written);
        EXPECT_THAT(Shown(), EndsWith(shown + ":  " + shown));
    }
    Hear(ChatChannel::Global, 7, "Bob", "fuck");
    EXPECT_THAT(Shown(), Not(HasSubstr("fuck")));
}

TEST_F(ChatTest, ALongChatKeepsItsNewestWholeLinesInView) {
    chat->Open();
    for (int line = 0; line < 300; ++line) {
        // The lines carry between 0 and 180 letters, so some wrap and the limit falls at changing
        // places. The name is Cyrillic because its length in bytes differs from the UTF-16 length
        // that the limit counts.
        Hear(ChatChannel::Global, 7, "Боб", fmt::format("{} {}", std::string(line % 7 * 30, 'w'), line));
        ASSERT_LT(Utf16Length(Model().GetGlobalChat()), ChatModel::trimThreshold);
        // A text that always starts with the name shows that old messages are removed whole.
        ASSERT_THAT(Shown(), StartsWith("Боб:"));
        // Only the first lines get a frame each. The rest arrive within a single frame, as in a
        // burst.
        if (line < 20) frames.Run(1);
    }
    frames.Run(60);
    EXPECT_THAT(Shown(), EndsWith(" 299"));
    EXPECT_GT(chat->_textChat->Rect().Height(), chat->_scrollChat->View().Height());
    // Position 0 is the bottom, so the view has followed the newest line.
    EXPECT_NEAR(chat->_scrollChat->NormalizedPosition().y, 0, 0.01);

    chat->Close();
    const float shown = chat->_scrollChat->View().Height();
    const auto& lines = chat->_textChat->Lines().lines;
    EXPECT_GT(shown, 0);
    // Measured from the bottom of the last line, the top of some line must lie exactly one view
    // height up. Otherwise the closed chat would show part of a line at its upper edge.
    const auto isFirstShown = [&](auto& line) { return std::abs(line.top - lines.back().bottom - shown) < 0.01f; };
    EXPECT_TRUE(std::ranges::any_of(lines, isFirstShown)) << "no line is cut in two";
}

TEST_F(ChatTest, ItsLinesStandStillWhenAnotherComes) {
    chat->Open();
    // Corner 1 is the upper left one. While there is room, new lines are added below and the first
    // must not move.
    const auto top = [&] { return chat->_textChat->Rect().WorldCorners()[1].y; };
    Hear(ChatChannel::Global, 7, "Ann", "hello");
    frames.Run(1);
    const float before = top();
    Hear(ChatChannel::Global, 7, "Ann", "anybody?");
    frames.Run(1);
    EXPECT_NEAR(top(), before, 0.1);

    for (int line = 0; line < 50; ++line) Hear(ChatChannel::Global, 7, "Ann", "?");
    // Position 1 is the top. With over fifty lines the text is taller than the view, so a jump to
    // the newest would bring the value down to 0.
    chat->_scrollChat->SetNormalizedPosition({0, 1});
    Hear(ChatChannel::Global, 7, "Ann", "!");
    frames.Run(1);
    EXPECT_GT(chat->_scrollChat->NormalizedPosition().y, 0.5) << "the player has scrolled back";
}

TEST_F(ChatTest, APrivateChatFollowsItsPartner) {
    Hear(ChatChannel::Dm, 9, "Bob", "first");
    EXPECT_THAT(Shown(), HasSubstr("first")) << "it shows in the shared chats too";
    // Selecting the tab marks its messages as read, so it has no star below.
    chat->SetSelectTab("Bob");
    // Another player with the same name writes. The open chat with 9 becomes "Bob (9)" and stays
    // selected, while the chat with 7 takes the plain name and a star.
    Hear(ChatChannel::Dm, 7, "Bob", "second");
    EXPECT_THAT(Tabs(), ElementsAre("_Global", "Bob (9)", "Bob*"));
    EXPECT_EQ(Shown(), "Bob:  first");

    // Without a name no key can be made, so the message is reported and the list of chats stays as
    // it was.
    Hear(ChatChannel::Dm, 9, "", "nameless");
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("could not resolve a private chat name")));
    EXPECT_THAT(Model().GetAllPrivateChatKeys(), ElementsAre("Bob", "Bob (9)"));

    chat->CloseTab("Bob (9)");
    frames.Run(1);
    EXPECT_THAT(Shown(), HasSubstr("second")) << "back in the global chat";
    EXPECT_THAT(Model().GetAllPrivateChatKeys(), ElementsAre("Bob"));
    // Player 9 returns under a new name after that chat was closed, so a new tab opens. "Rob" is
    // unique and needs no id behind it.
    Hear(ChatChannel::Dm, 9, "Rob", "again");
    EXPECT_THAT(Tabs(), ElementsAre("_Global", "Bob*", "Rob*"));
}

TEST_F(ChatTest, KeysTypeAndDoNothingElseWhileItIsOpen) {
    Hear(ChatChannel::Dm, 9, "Bob", "psst");
    Hear(ChatChannel::Global, 7, "Ann", "hello");
    int sent = 0;
    chat->OnSendMessage.SubscribeForever([&](auto&, auto&) { ++sent; });

    // The window is closed at this point, so the search has to include inactive objects.
    const auto search = Scenes::FindFirst<FindFriend>(true);
    search->Open();
    Hit(Button::Enter);
    ASSERT_FALSE(ChatUi::IsOpened()) << "the key belongs to that window's field";
    search->Close();
    const auto friends = Scenes::FindFirst<FriendListManager>()->_friendsWindow;
    friends->Open();
    Hit(Button::Enter);
    ASSERT_FALSE(ChatUi::IsOpened()) << "it would cover that window";
    friends->Close();
    // Any open ScreenUI keeps the chat from opening, so a bare one will do.
    UI::ScreenUI& shop = SceneObject::CreateInactive("Shop").Add<UI::ScreenUI>();
    shop.Open();
    Hit(Button::Enter);
    ASSERT_FALSE(ChatUi::IsOpened()) << "its lines are hidden there";
    shop.Close();
    Hit(Button::Enter);
    ASSERT_TRUE(ChatUi::IsOpened());
    Type("w");
    // The key is held down from here on and not released. With the chat open it must type without
    // moving the player.
    DeviceFeed::Push(ButtonEvent{Button::W, true});
    Type("w");
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(0));

    EXPECT_EQ(chat->_input->_readerTexts[0]->Text(), "To everybody");
    // Tab goes on to Bob's chat and from there back to the shared one. The field's hint names the
    // receiver each time.
    Hit(Button::Tab);
    EXPECT_EQ(Shown(), "Bob:  psst") << "the hidden tabs are skipped";
    EXPECT_EQ(chat->_input->_readerTexts[0]->Text(), "To Bob");
    Hit(Button::Tab);
    EXPECT_THAT(Shown(), HasSubstr("hello"));

    // Sending fails, so the text must survive: neither this nor Escape empties the field or closes
    // the window, and the next character lands behind "ww".
    Hit(Button::Enter);
    Hit(Button::Escape);
    Type("!");
    EXPECT_EQ(sent, 0) << "there is no node";
    EXPECT_EQ(chat->_input->Text(), "ww!");
    EXPECT_TRUE(chat->IsActive());

    chat->Close();
    // Closing must hand control back to the player, even after all the windows opened above.
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::Free);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(ChatTest, AKeyboardOrOneClickBesideItLeadsBackToTheFight) {
    Hit(Button::Enter);
    ASSERT_TRUE(chat->IsActive());
    Finger(frames).Tap(Vector2(1200, 600));
    EXPECT_FALSE(chat->IsActive());

    chat->_closesAfterMessage = true;
    Hit(Button::Enter);
    ASSERT_TRUE(chat->IsActive());
    // Two quick presses, only frames apart, without the pause that Hit makes. The first finds
    // nothing to send and closes the chat; the second must not open it again.
    for (const bool isDown : {true, false, true, false}) {
        DeviceFeed::Push(ButtonEvent{Button::Enter, isDown});
        frames.Run(2);
    }
    EXPECT_FALSE(chat->IsActive()) << "nothing to send, and a second press opens nothing";
}

TEST_F(ChatTest, TheFieldRisesAboveThePhonesKeyboardWhichGoesBeforeTheWindow) {
    // Set before the chat opens, since the steps below depend on the phone's way of typing.
    DeviceProfile::Current().kind = DeviceKind::Phone;
    Tap("Open Chat");
    Tap("Message");
    Android::Answers().keyboardHeight = 300;
    frames.Run(3);
    ASSERT_TRUE(ScreenKeyboard::Shown());
    // The field sits 10 units above the keyboard. Scaled by 720 / 1080 that is about 6.7 pixels,
    // so its lower edge is expected near 306.7.
    EXPECT_NEAR(Widget("Raised Input")->Get<Rectangle>()->WorldCorners()[0].y, 300 + 10 * 720.f / 1080, 0.5);
    ScreenKeyboard::Shown()->text = "hi";
    frames.Run(1);

    // The first tap beside the chat only puts the keyboard away, and what was typed there stays in
    // the field. It takes a second tap to close the window.
    Finger(frames).Tap(Vector2(1200, 600));
    EXPECT_FALSE(ScreenKeyboard::Shown());
    EXPECT_TRUE(chat->IsActive());
    EXPECT_EQ(chat->_input->Text(), "hi");
    Finger(frames).Tap(Vector2(1200, 600));
    EXPECT_FALSE(chat->IsActive());

    // A covered height of 300 counted as a keyboard above, but 100 at this API level must give 0,
    // or the field would rise with no keyboard there.
    Android::Answers().apiLevel = 29;
    Android::Answers().keyboardHeight = 100;
    EXPECT_EQ(MobileKeyboardPosition::GetKeyboardHeight(), 0) << "a navigation bar";
}

}  // namespace
}  // namespace engine::test

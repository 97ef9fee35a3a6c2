// The chat window: a tab for each chat above one scrolling text. Collapsed, only the last lines of the selected chat
// stay on the screen. It knows chats by their keys alone; the ChatController connects it to the model.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/StackLayout.h"
#include "game/base/inhouse/Timer.h"
#include "game/input/ControlStateRequest.h"
#include "game/input/InputRecords.h"
#include "game/localisation/LocalizationSubscription.h"
#include "game/social/chat/ChatInput.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

#include <boost/describe/enum.hpp>

/// The tabs that are always there. Their names are their keys; a private chat's key is its partner's name.
enum class ChatGroupType { _Global = 0, _Local = 1, _Group = 2 };
BOOST_DESCRIBE_ENUM(ChatGroupType, _Global, _Local, _Group)

class ChatUi : public UI::Window, public UI::ICloseButtonHandler {
public:
    struct Form {
        engine::Placement place;  ///< of the text area
        int sortingOrder = 0;     ///< of the canvas on the same object
    };

    // Set by the scene
    Form _collapsedForm, _openForm;
    bool _needsMainScreen = false;     ///< on other screens, such as the shop, it is hidden and no key opens it
    bool _closesAfterMessage = false;  ///< or by Enter without one: in a match the player wants to go on
    const engine::Template* _chatTabTemplate = nullptr;
    engine::Ref<engine::SceneObject> _tabsPanel;
    engine::Ref<engine::Rectangle> _tabsSpace;
    engine::Ref<engine::StackLayout> _horizontalLayoutGroup;  ///< holds the tabs
    engine::Ref<engine::Picture> _textFieldBg;
    engine::Ref<engine::PushButton> _textViewport;
    engine::Ref<engine::Label> _textChat;
    engine::Ref<engine::ScrollView> _scrollChat;  ///< its viewport's pivot is at the bottom
    engine::Ref<ChatInput> _input;
    engine::Ref<engine::PushButton> _buttobClose;  ///< behind the open window; may be missing

    struct TabData {
        engine::Ref<ChatTab> Tab;
        float _timeCooldown = 0;  ///< seconds between two messages
        Timer TimerCooldownToSend;
        std::string Text;
    };

    static bool IsOpened();
    /// Opens the scene's chat, or closes it.
    static void TrySwitch();
    /// Opens the scene's chat on that tab.
    static void TryOpenTab(const std::string& key);

    void Initialize();
    void Open() override;
    void Close() override;
    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    bool CloseOnScreenChange() const override { return false; }
    bool CanCloseHotButton() const override { return false; }

    using Key = const std::string&;
    /// Returns the existing tab, unchanged, if there is one.
    TabData& CreateTab(Key key, const std::string& name, bool isCanClose, float cooldownTime);
    void SetText(ChatGroupType type, const std::string& text);
    /// For a private chat. Creates its tab if needed.
    void SetText(Key key, const std::string& text, bool markAsUnread);
    void SetActiveGroup(ChatGroupType type, bool enabled);
    void SetSelectTab(Key key);
    void CloseTab(std::string key);
    void UpdatePlayerName(const std::string& previousName, const std::string& name);
    void RefreshLanguage();
    /// Puts a message that was not delivered back into the field, unless the player has begun the next.
    void RestoreMessage(const std::string& message);
    void OnBackgroundPointerDown();

    engine::Event<Key, const std::string&> OnSendMessage;
    engine::Event<Key> OnCloseTab;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _keys.End(); }
    void OnDestroy() override;

protected:
    bool AutoEnabled() const override { return false; }
    bool AutoDisable() const override { return false; }
    bool HidesBanners() const override { return false; }

private:
    void SwitchActive(bool enabled);
    void ShowTextArea();
    void UpdateInput(const InputMainControol& keys);
    void DismissFromBackground();
    TabData* FindTab(Key key) const;
    void SelectFirstTab();
    void SelectNextTab();
    void AlignTabs();
    void ShowText(std::string_view text, bool fromEnd);
    float WholeLinesWithin(float height) const;
    void ShowReader();
    bool TrySendMessage();
    void SendByKey();
    bool SendChatMessage(const std::string& message);
    void UpdateSendIndicator(const Timer& timer);

    std::vector<std::unique_ptr<TabData>> _tabs;  ///< in the order of their creation
    TabData* _currentTabData = nullptr;
    ControlStateRequest _gameState;
    bool _dismissKeyboardOnly = false;  ///< for the current tap on the background
    bool _isOnMainScreen = true;
    engine::Subscription _keys, _cooldownTicks;
    LocalizationSubscription _languageSubscription;
};

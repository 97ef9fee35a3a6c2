/*
 * Runs one chat window in two forms, open and collapsed, over a list of tabs that each keep their
 * own text and send cooldown. Texts arrive through SetText, which stores them on the tab and
 * redraws only if that tab is selected. Typed messages leave through SendChatMessage as
 * OnSendMessage and are not added to the text here. Open and Close both end in SwitchActive, which
 * lays out either form. OnCreate must have made the fixed tabs before Initialize selects one and
 * collapses the window.
 */
#include "game/social/chat/ChatUi.h"

#include "engine/scene/Scenes.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/hud/MenuKeys.h"
#include "game/input/InputListeneer.h"
#include "game/net/services/ChatService.h"
#include "game/social/chat/ChatModel.h"
#include "game/ui/UiController.h"

using namespace engine;
using namespace Project::App;

namespace {

constexpr ChatGroupType FixedTabs[] = {ChatGroupType::_Global, ChatGroupType::_Local, ChatGroupType::_Group};
constexpr float GlobalCooldown = 10;

// The Ref is allocated once and never deleted, so it still exists for windows that are torn down
// late at exit.
Ref<ChatUi>& Opened() {
    static auto& opened = *new Ref<ChatUi>;
    return opened;
}

void SetOpened(Ref<ChatUi> window) {
    Opened() = window;
    MenuKeys::SetTyping(bool(window));
}

std::string LabelOf(ChatGroupType type) { return LocalizationManager::GetText("Chat_" + EnumName(type)); }

// Ignores case, while FindTab compares keys exactly.
bool IsFixed(const std::string& key) {
    return std::ranges::any_of(FixedTabs, [&](ChatGroupType type) { return EqualIgnoringCase(EnumName(type), key); });
}

}  // namespace

bool ChatUi::IsOpened() { return bool(Opened()); }

void ChatUi::TrySwitch() {
    if (const auto chat = Scenes::FindFirst<ChatUi>()) chat->SetActive(!chat->IsActive());
}

void ChatUi::TryOpenTab(const std::string& key) {
    const auto chat = Scenes::FindFirst<ChatUi>();
    if (!chat || !chat->FindTab(key)) return;
    chat->Open();
    chat->SetSelectTab(key);
}

void ChatUi::OnCreate() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &ChatUi::RefreshLanguage);
    _input->SendClicked.Subscribe(*this, [this] { TrySendMessage(); });
    _input->EnterPressed.Subscribe(*this, [this] { SendByKey(); });
    _textViewport->clicked.Subscribe(*this, [this] { Open(); });
    if (_buttobClose) _buttobClose->clicked.Subscribe(*this, [this] { DismissFromBackground(); });
    for (const ChatGroupType type : FixedTabs) {
        CreateTab(EnumName(type), LabelOf(type), false, type == ChatGroupType::_Global ? GlobalCooldown : 0);
    }
}

void ChatUi::Initialize() {
    UiController::OnSwitchActiveMainScreen().Subscribe(*this, [this](bool isShown) {
        _isOnMainScreen = isShown;
        ShowTextArea();
    });
    GameShoteorStatus::OnChangeState().Subscribe(*this, [this](ShooterModeStatus) { ShowTextArea(); });
    // Close runs although nothing was opened: its SwitchActive gives the widgets their collapsed
    // layout and frees the controls.
    SelectFirstTab();
    Close();
}

void ChatUi::OnEnable() {
    _keys = InputListeneer::OnUpdateMainControol().Subscribe([this](auto& keys) { UpdateInput(keys); });
}

void ChatUi::OnDestroy() {
    // Another window may have become the opened one by now, and its entry must stay.
    if (Opened() == this) SetOpened(nullptr);
    _gameState.Release();
    _cooldownTicks.End();
    Window::OnDestroy();
}

// Opening and closing

void ChatUi::Open() {
    // Without this check a second call would scroll the text to its end again. Close has no such
    // check, and Initialize relies on that.
    if (IsActive()) return;
    // The base call comes first because ShowTextArea and ShowText, reached through SwitchActive,
    // read IsActive().
    Window::Open();
    SwitchActive(true);
}

void ChatUi::Close() {
    Window::Close();
    SwitchActive(false);
}

void ChatUi::SwitchActive(bool enabled) {
    SetOpened(enabled ? this : nullptr);
    _gameState.Hold(enabled ? State() : ControlState::Free);

    const Form& form = enabled ? _openForm : _collapsedForm;
    _textViewport->Rect().SetPlace(form.place);
    Object().Get<Canvas>()->SetSortingOrder(form.sortingOrder);
    _tabsPanel->SetActive(enabled);
    _textFieldBg->Object().SetActive(enabled);
    if (_buttobClose) _buttobClose->Object().SetActive(enabled);
    ShowTextArea();
    _input->SetShown(enabled);
    AlignTabs();
    // The form has changed the viewport's height, so the same text is laid out again and scrolled
    // to its newest line.
    ShowText(_textChat->Text(), true);
}

/// A dead player still reads the last lines, but they would lie under the results of a match.
void ChatUi::ShowTextArea() {
    const bool isCovered = _needsMainScreen || GameShoteorStatus::State() == ShooterModeStatus::GameFinish;
    // With _needsMainScreen false the area stays visible off the main screen until the state
    // becomes GameFinish. After that it takes the main screen or an open window to show it.
    _textViewport->Object().SetActive(IsActive() || _isOnMainScreen || !isCovered);
}

void ChatUi::UpdateInput(const InputMainControol& keys) {
    const bool isElsewhere = _needsMainScreen && !_isOnMainScreen;
    // One key does both jobs: in an open window it sends, in a collapsed one it opens.
    if (keys.chat && IsActive()) {
        SendByKey();
    } else if (keys.chat && !isElsewhere && !UiController::Instance()->IsGameCovered()) {
        Open();
    }
    if (keys.tab.pressDown && IsActive()) SelectNextTab();
}

void ChatUi::OnBackgroundPointerDown() {
    // Noted at the press, because the keyboard is already being hidden when the click reaches
    // DismissFromBackground. The first tap thus hides the keyboard and the next one closes the
    // window.
    _dismissKeyboardOnly = _input->IsKeyboardUp();
    if (_dismissKeyboardOnly) _input->HideMobileInput();
}

void ChatUi::DismissFromBackground() {
    if (!std::exchange(_dismissKeyboardOnly, false)) Close();
}

// Tabs

ChatUi::TabData* ChatUi::FindTab(Key key) const {
    const auto found = std::ranges::find_if(_tabs, [&](auto& data) { return data->Tab->Key == key; });
    return found == _tabs.end() ? nullptr : found->get();
}

ChatUi::TabData& ChatUi::CreateTab(Key key, const std::string& name, bool isCanClose, float cooldownTime) {
    if (TabData* existing = FindTab(key)) return *existing;

    ChatTab& tab = *_chatTabTemplate->Instantiate(&_horizontalLayoutGroup->Object()).Get<ChatTab>();
    tab.Init(key, name, isCanClose);
    tab.OnSelectEvent.Subscribe(*this, [this](Key selected) { SetSelectTab(selected); });
    tab.OnCloseEvent.Subscribe(*this, [this](Key closed) { CloseTab(closed); });
    tab.SetActiveIndicatroNew(false);

    // Each TabData has its own allocation, so _currentTabData and returned references survive
    // growth of the list, until CloseTab erases the entry.
    TabData& data = *_tabs.emplace_back(std::make_unique<TabData>());
    data.Tab = tab;
    data._timeCooldown = cooldownTime;
    AlignTabs();
    return data;
}

// The key is taken by value: a caller may pass the tab's own Key, which is gone before OnCloseTab
// is raised.
void ChatUi::CloseTab(std::string key) {
    TabData* closed = FindTab(key);
    if (!closed) return;

    const bool wasSelected = closed == _currentTabData;
    // Deselecting while the tab still exists ends the subscription to its timer and clears
    // _currentTabData, which would otherwise dangle. A new tab is chosen only after the erasure,
    // so it can't be the closed one.
    if (wasSelected) SetSelectTab("");
    closed->Tab->Object().Destroy();
    std::erase_if(_tabs, [&](auto& data) { return data.get() == closed; });
    if (wasSelected) SelectFirstTab();
    AlignTabs();
    OnCloseTab.Raise(key);
}

void ChatUi::SetActiveGroup(ChatGroupType type, bool enabled) {
    TabData* data = FindTab(EnumName(type));
    if (!data) return Log::Error("[ChatUi] Type Tab '{}' not found.", type);

    data->Tab->SetActive(enabled);
    // The tab is already inactive here, so the search for an active fixed tab passes it over. Its
    // text is kept for when it is enabled again.
    if (!enabled && data == _currentTabData) SelectFirstTab();
    AlignTabs();
}

void ChatUi::SetSelectTab(Key key) {
    // Selecting the current tab again must not move the player's scroll position.
    if (_currentTabData && _currentTabData->Tab->Key == key) return;
    if (_currentTabData) _currentTabData->Tab->Unselect();
    _cooldownTicks.End();

    TabData* data = FindTab(key);
    _input->_inputField->SetInteractable(data != nullptr);
    if (!data && !IsBlank(key)) return Log::Error("[ChatUi] Attempt to access Tab '{}' when it does not exist.", key);

    _currentTabData = data;
    ShowText(data ? data->Text : "", true);
    ShowReader();
    if (!data) return;
    data->Tab->SelectVisual();
    data->Tab->SetActiveIndicatroNew(false);
    Timer& cooldown = data->TimerCooldownToSend;
    _cooldownTicks = cooldown.OnTimerTickEvent.Subscribe([this](Timer& timer) { UpdateSendIndicator(timer); });
    // Called once by hand, or the indicator would show the previous tab's cooldown until the next
    // tick.
    UpdateSendIndicator(cooldown);
}

void ChatUi::SelectFirstTab() {
    for (const auto& data : _tabs) {
        if (IsFixed(data->Tab->Key) && data->Tab->IsActive()) return SetSelectTab(data->Tab->Key);
    }
    // With no fixed tab active, the oldest tab is taken, and with no tabs at all, none.
    SetSelectTab(_tabs.empty() ? "" : _tabs.front()->Tab->Key);
}

void ChatUi::SelectNextTab() {
    if (!_currentTabData) return SelectFirstTab();
    const size_t current = std::ranges::find(_tabs, _currentTabData, &std::unique_ptr<TabData>::get) - _tabs.begin();
    // Wraps around and stops short of the current tab: from index 3 of 4 it tries 0, 1 and 2. If
    // none is active, the selection stays.
    for (size_t step = 1; step < _tabs.size(); ++step) {
        const ChatTab& tab = *_tabs[(current + step) % _tabs.size()]->Tab;
        if (tab.IsActive()) return SetSelectTab(tab.Key);
    }
}

/// The private tabs share the space that the fixed ones leave.
void ChatUi::AlignTabs() {
    float room = _tabsSpace->Width() + 1;
    std::vector<Ref<ChatTab>> privateTabs;
    for (const auto& data : _tabs) {
        if (!data->Tab->IsActive()) continue;
        // Each active tab costs one spacing. With a width of 599, spacing 4, three fixed tabs of
        // 100 and two private ones, 600 - 20 - 300 leaves 280, or 140 for each private tab.
        room -= _horizontalLayoutGroup->spacing;
        if (IsFixed(data->Tab->Key)) {
            room -= data->Tab->Width();
        } else {
            privateTabs.push_back(data->Tab);
        }
    }
    for (const auto& tab : privateTabs) tab->SetWidth(room / float(privateTabs.size()));
}

void ChatUi::UpdatePlayerName(const std::string& previousName, const std::string& name) {
    // Renaming changes the key too, so later messages under the new name find this tab with its
    // text and cooldown.
    if (TabData* data = FindTab(previousName)) data->Tab->Rename(name);
    ShowReader();
}

void ChatUi::RefreshLanguage() {
    for (const ChatGroupType type : FixedTabs) {
        if (TabData* data = FindTab(EnumName(type))) data->Tab->SetName(LabelOf(type));
    }
}

// Texts

void ChatUi::SetText(ChatGroupType type, const std::string& text) { SetText(EnumName(type), text, false); }

void ChatUi::SetText(Key key, const std::string& text, bool markAsUnread) {
    // Fixed tabs exist since OnCreate and come back unchanged, so the closable, cooldown-free
    // settings apply to new private tabs.
    TabData& data = CreateTab(key, key, true, 0);
    data.Text = text;
    if (&data == _currentTabData) {
        // A collapsed window always jumps to the newest line; an open one leaves a player who
        // reads older lines in place.
        ShowText(text, !IsActive());
    } else if (markAsUnread) {
        data.Tab->SetActiveIndicatroNew(true);
    }
}

/// Shows the newest line, unless the player has scrolled back.
void ChatUi::ShowText(std::string_view text, bool fromEnd) {
    if (text.ends_with(ChatModel::newline)) text.remove_suffix(ChatModel::newline.size());
    // Read before the new text can move the content. Up to one unit of drift still counts as being
    // at the end.
    const bool isScrolledBack = _scrollChat->content->AnchoredPosition().y < -1;
    _textChat->SetText(std::string(text));
    const float room = _textViewport->Rect().Height();
    // Collapsed, the viewport shrinks to whole lines so that none is cut at the top. The label
    // must have its new text by now, as WholeLinesWithin measures its lines.
    _scrollChat->View().SetHeight(IsActive() ? room : WholeLinesWithin(room));
    if (fromEnd || !isScrolledBack) _scrollChat->SetNormalizedPosition({0, 0});
}

/// The height of the last lines that have room there.
float ChatUi::WholeLinesWithin(float height) const {
    const auto& lines = _textChat->Lines().lines;
    float whole = 0;
    for (const TextLayout::Line& line : lines | std::views::reverse) {
        const float withThis = line.top - lines.back().bottom;
        if (withThis > height) break;
        whole = withThis;
    }
    return whole;
}

/// Other chats show under the shared tabs too, so a player can't tell by the text whom an answer would reach.
void ChatUi::ShowReader() {
    if (!_currentTabData) return;
    const std::string& key = _currentTabData->Tab->Key;
    _input->ShowReader(IsFixed(key) ? "Social.Chat.To" + key : "Social.Chat.To", key);
}

// Sending

bool ChatUi::TrySendMessage() {
    // A refused message, as during a cooldown, stays in the field.
    if (!SendChatMessage(_input->Text())) return false;
    _input->SetText("");
    _input->HideMobileInput();
    return true;
}

void ChatUi::SendByKey() {
    // A blank field skips sending and may close the window; a refused message keeps it open.
    if ((IsBlank(_input->Text()) || TrySendMessage()) && _closesAfterMessage) Close();
}

bool ChatUi::SendChatMessage(const std::string& message) {
    if (IsBlank(message)) return false;
    if (!_currentTabData) {
        Log::Error("[ChatUi] SendChatMessage: current tab is null.");
        return false;
    }
    TabData& data = *_currentTabData;
    // The timer belongs to the tab, so other tabs can still send meanwhile.
    if (data.TimerCooldownToSend.IsActive()) return false;
    if (const auto chat = ClientApp::Chat(); !chat || !chat->CanSend()) {
        NoticeQueue::Send(AppNotice::NoConnection);
        return false;
    }

    OnSendMessage.Raise(data.Tab->Key, message);
    // Starts whether or not the message is delivered later; RestoreMessage doesn't reset it.
    if (data._timeCooldown > 0) {
        data.TimerCooldownToSend.SetTime(data._timeCooldown);
        data.TimerCooldownToSend.Start();
    }
    return true;
}

void ChatUi::RestoreMessage(const std::string& message) {
    if (_input->Text().empty()) _input->SetText(message);
}

void ChatUi::UpdateSendIndicator(const Timer& timer) {
    // A time of 4 with a maximum of 10 shows 0.4. The check on MaxTime prevents a division by
    // zero.
    _input->ShowCooldown(timer.IsActive() && timer.MaxTime > 0 ? timer.TimeSecond() / timer.MaxTime : 0);
}

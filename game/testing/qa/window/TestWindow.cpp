/*
 * Counts taps in a screen corner, asks for the password and shows the page, moving between the
 * states Closed, Password and Open. OnUpdate does the work, and Draw, called by the GUI's drawing
 * event, shows the current state. A pressed control leaves its action in _pending and the next
 * OnUpdate runs it, so the state does not change in the middle of drawing. The gesture, the
 * buttons and the agent bridge all go through Show, Open and Close, and the input blocker is
 * switched on by Show and off by Close.
 */
#include "game/testing/qa/window/TestWindow.h"

#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/events/EventSystem.h"
#include "game/ads/AdManager.h"
#include "game/analytics/TestWindowAnalytics.h"
#include "game/diagnostics/console/ConsolePanel.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/diagnostics/tester/TesterRegistry.h"
#include "game/input/ControlsBlocker.h"
#include "game/input/MenuKeysBlocker.h"
#include "game/profile/DataBase.h"

using namespace engine;

namespace {

constexpr double MaxSecondsBetweenTaps = 1;
constexpr float CornerShareOfShortSide = 0.15f;
constexpr float ColumnWidth = 440;
constexpr float ZoomStep = 0.25f, MinZoom = 0.5f, MaxZoom = 3;
constexpr float BadgePadding = 4;
constexpr GuiText BadgeLook{.size = 12, .isBold = true, .wraps = false, .isCentered = true};

float ShortSide() { return std::min(Screen::Width(), Screen::Height()); }
// Takes the largest, so text stays legible on dense and on big screens: 420 dpi and a short side
// of 1080 give 2.625 and 1.5, hence 2.625.
float BaseScale() { return std::max({Screen::Dpi() / 160, ShortSide() / 720, 1.f}); }

/// In the GUI's units, from the top left corner.
Area SafeArea(float scale) {
    // The screen's y runs up and the GUI's down: with a height of 1000 and a safe top at 950, the
    // area starts at 50 before scaling.
    const Area safe = Screen::SafeArea();
    return Area::FromSize(Vector2(safe.min.x, Screen::Height() - safe.max.y) / scale, safe.Size() / scale);
}

/// Red while the device counts as a player's in third-party analytics.
void DrawBadge(Gui& gui) {
    const bool isWeakened = TesterMode::HasWeakening();
    const std::string text = isWeakened ? "ТЕСТ · аналитика как у игрока" : "ТЕСТ";
    gui.SetScale(BaseScale());
    const Vector2 size(gui.Width(text, BadgeLook), gui.Height(text, BadgeLook, 0));
    const Vector2 padding(BadgePadding, BadgePadding / 2);
    const Area badge = Area::FromSize(SafeArea(BaseScale()).min + BadgePadding, size + 2.f * padding);
    gui.Fill(badge, isWeakened ? Color{0.75f, 0.1f, 0.1f, 0.8f} : Color::Black.WithAlpha(0.45f));
    gui.Panel({badge.min + padding, badge.max - padding}, [&] { gui.Label(text, BadgeLook); });
}

/// Whoever taps a button there wants what it does. A window's backdrop, which reaches to the middle, is none.
bool IsOnControl(const Vector2& position) {
    std::vector<PointerHit> hits;
    Canvas::RaycastAll(position, hits);
    const auto control = hits.empty() ? nullptr : FindHandler<PointerDownHandler>(hits.front().object);
    return control && !Rectangle::Of(*control).Contains(Screen::Size() / 2.f);
}

/// Where the mouse or a finger went down in this frame.
std::optional<Vector2> Tap() {
    // Gives one position at most, so two fingers landing in the same frame count as one tap.
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began) return touch.position;
    }
    if (Input::WentDown(Button::MouseLeft)) return Input::MousePosition();
    return std::nullopt;
}

}  // namespace

void TestWindow::Create() { SceneObject::Create("TestWindow").Add<TestWindow>(); }

void TestWindow::Begin() {
    Gui::Drawing().Subscribe(*this, [this](Gui& gui) { Draw(gui); });
}

// Operations for the bridge and the page

bool TestWindow::OpenForAgent(std::optional<float> scroll, bool asGesture) {
    const auto window = Instance();
    if (!window) return false;
    if (window->_state == WindowState::Closed) window->Show(!asGesture);
    if (window->_state == WindowState::Password && !asGesture) window->Open();
    if (scroll) window->_scroll = std::max(*scroll, 0.f);
    return true;
}

void TestWindow::CloseForAgent() {
    if (const auto window = Instance()) window->Close();
}

std::optional<WindowState> TestWindow::StateForAgent() {
    return Instance() ? std::optional(Instance()->_state) : std::nullopt;
}

bool TestWindow::SetLogConsoleOpen(bool open) {
    const auto console = ConsolePanel::Find();
    if (!console) return false;
    // The window closes only when the console really has to open; if it is open already, nothing
    // changes.
    if (open && !console->IsOpen()) {
        CloseForAgent();
        console->Open();
    }
    if (!open) console->Close();
    return true;
}

void TestWindow::AddResource(ResourceType type, int32_t amount) {
    if (!DataBase::HasPlayerData()) return;
    PlayerProgress& progress = DataBase::PlayerData().progress;
    progress.resource.Add(type, amount);
    progress.Save();
    Log::Warning("[TestWindow] Выдано {} {}", amount, type);
}

void TestWindow::SetRewardAdsSkipped(bool skipped) {
    AdManager::SetRewardAdsSkipped(skipped);
    Log::Warning("[TestWindow] Реклама за награду {}", skipped ? "выключена" : "включена");
}

// Opening and closing

void TestWindow::OnUpdate() {
    // Stands before the early return below, so the frame rate is measured while the window is
    // closed too.
    _page.CountFrame();
    if (const auto action = std::exchange(_pending, nullptr)) action();
    if (_state == WindowState::Closed) {
        if (const auto tap = Tap()) RegisterTap(*tap);
        // Must follow RegisterTap, which needs the value of the frame before.
        _wasCursorLocked = Input::IsCursorLocked();
        return;
    }
    if (!_prompt.HasKeyboard() && !_page.HasKeyboard() && Input::WentDown(Button::Escape)) return Close();

    // The check begun in Show may end while the prompt is up. This goes before the prompt's
    // Update, which would otherwise open the keyboard for a device that no longer needs it.
    if (_state == WindowState::Password && TesterMode::Get(TesterSetting::PasswordFree)) Open();
    if (_state == WindowState::Password) _prompt.Update();
    if (_state == WindowState::Open) _page.Update();
}

void TestWindow::RegisterTap(const Vector2& position) {
    const float corner = ShortSide() * CornerShareOfShortSide;
    if (Time::Real() - _lastTapTime > MaxSecondsBetweenTaps) _taps = 0;
    // Shots must not start the gesture. They may continue it, since its first click closes the menu of a match.
    if (_taps == 0 && _wasCursorLocked) return;
    // At 1920 by 1080 the corner is 162 pixels: x from 1758 and y up to 162, counted from the
    // bottom. A tap elsewhere or on a control sets the count back to zero.
    const bool isInCorner = position.x >= Screen::Width() - corner && position.y <= corner;
    _taps = isInCorner && !IsOnControl(position) ? _taps + 1 : 0;
    _lastTapTime = Time::Real();
    if (_taps >= TapsToOpen) Show(false);
}

void TestWindow::Show(bool skipPassword) {
    _taps = 0;
    _zoom = std::clamp(Preferences::GetFloat(ZoomKey, 1), MinZoom, MaxZoom);
    SetInputBlocked(true);
    if (const auto events = EventSystem::Current()) events->Select(nullptr);  // or the chat would get the password too
    // Must come before the prompt's Show, which holds the keyboard back only if the check is
    // already running.
    TesterRegistry::CheckOnWindowOpen();
    if (skipPassword || _passwordAccepted || TesterMode::Get(TesterSetting::PasswordFree)) return Open();
    _state = WindowState::Password;
    _prompt.Show();
}

void TestWindow::AcceptPassword() {
    if (_state != WindowState::Password) return;  // closed since the last letter was typed
    _passwordAccepted = true;
    // Reports only a typed password; a tester's device and a bridge call that skips the password
    // go straight to Open.
    Project::Scripts::Analytics::Facades::TestWindowAnalytics::Unlocked();
    Open();
}

void TestWindow::Open() {
    _state = WindowState::Open;
    _prompt.Hide();
    _page.Open();
}

void TestWindow::Close() {
    // A second Close ends here, so it does not build or switch the blocker for nothing.
    if (std::exchange(_state, WindowState::Closed) == WindowState::Closed) return;
    _prompt.Hide();
    _page.Close();
    SetInputBlocked(false);
}

void TestWindow::SetInputBlocked(bool blocked) {
    // Built at the first opening and kept under this object, then only switched on and off. Its
    // picture has zero alpha, so the game stays visible behind the window.
    if (!_inputBlocker) {
        _inputBlocker = Canvas::Create("TestWindowInputBlocker", Vector2(0), 32767, &Object()).Object();
        _inputBlocker->Add<MenuKeysBlocker>();
        _inputBlocker->Add<ControlsBlocker>();
        Rectangle::Create("Blocker", &*_inputBlocker).Object().Add<Picture>().color = Color::Black.WithAlpha(0);
    }
    _inputBlocker->SetActive(blocked);
}

void TestWindow::SetZoom(float zoom) {
    // Pressing + at 3 leaves 3. The value is stored at once, and Show reads it back.
    _zoom = std::clamp(zoom, MinZoom, MaxZoom);
    Preferences::SetFloat(ZoomKey, _zoom);
    Preferences::Save();
}

// Drawing

void TestWindow::Draw(Gui& gui) {
    if (_state == WindowState::Closed) {
        if (TesterMode::IsOn()) DrawBadge(gui);
        return;
    }
    const float scale = BaseScale() * _zoom;
    gui.SetScale(scale);
    // Lives for this one drawing, but writes to _pending by reference, so a press outlasts it.
    TestWindowGui ui(gui, _pending);
    if (_state == WindowState::Password) {
        _prompt.Draw(ui, SafeArea(scale));
    } else {
        DrawWindow(ui, SafeArea(scale));
    }
}

void TestWindow::DrawWindow(TestWindowGui& ui, const Area& area) {
    // Two columns need 890 units of room, 910 with the outer margins. An area 1080 pixels wide has
    // them at scale 1, but at scale 2 it is 540 units and gets one column of 440.
    constexpr float wide = 2 * ColumnWidth + TestWindowGui::Margin;
    const Vector2 room = area.Size() - 2 * TestWindowGui::Margin;
    const bool hasTwoColumns = room.x >= wide;
    const Area frame = Area::FromSize(area.min + TestWindowGui::Margin,
                                      {hasTwoColumns ? wide : std::min(room.x, ColumnWidth), room.y});
    _scroll -= ui.gui.DragWithin(frame).y;
    ui.Panel(frame, [&] {
        ui.gui.Row({0, Gui::RowHeight, Gui::RowHeight, 90});
        ui.gui.Label("Тестовое окно", TestWindowGui::HeaderLook);
        ui.Button("-", [this] { SetZoom(_zoom - ZoomStep); });
        ui.Button("+", [this] { SetZoom(_zoom + ZoomStep); });
        ui.Button("Закрыть", [this] { Close(); });
        ui.gui.Scroll(_scroll, [&] { _page.Draw(ui, hasTwoColumns); });
    });
}

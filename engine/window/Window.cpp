#include "engine/window/Window.h"

#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/input/DeviceFeed.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/window/GraphicsContext.h"
#include "engine/window/MouseReports.h"
#include "engine/window/WindowEvents.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib>

namespace engine {

namespace {

constexpr const char* drawsBySoftware = "LIBGL_ALWAYS_SOFTWARE";  ///< read by OpenGL

struct State {
    SDL_Window* window = nullptr;
    std::string clipboard;  ///< without a window
    bool isMouseCaptured = false;
    std::optional<SDL_Point> lookedFrom;  ///< where the cursor was when the right button captured the mouse
    bool hasPicture = false;              ///< in this frame; otherwise, the last one stays
};

State& Get() {
    static auto& state = *new State;
    return state;
}

bool HasDisplay() {
    // The last one selects a driver explicitly.
    const char* signs[] = {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"};
    return std::ranges::any_of(signs, [](const char* sign) { return std::getenv(sign) != nullptr; });
}

void MeasureScreen() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(Get().window, &width, &height);
    float dpi = 0;
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(Get().window), &dpi, nullptr, nullptr);
    Screen::Set(Vector2(width, height), {}, dpi);
}

void CaptureMouse() {
    SDL_Point place;
    SDL_GetMouseState(&place.x, &place.y);
    Get().lookedFrom = Input::WentDown(Button::MouseRight) ? std::optional(place) : std::nullopt;
    SDL_SetRelativeMouseMode(SDL_TRUE);
    Get().isMouseCaptured = true;
}

/// A captured mouse moves on unseen, up to an edge. It comes back in the middle, or where the player began to look
/// around with the right button. Any other last place is that of a button which led into the game: another may be
/// there now.
void ReleaseMouse() {
    int width = 0, height = 0;
    SDL_GetWindowSize(Get().window, &width, &height);
    const SDL_Point place = Get().lookedFrom.value_or(SDL_Point{width / 2, height / 2});
    SDL_WarpMouseInWindow(Get().window, place.x, place.y);  // Xwayland moves no cursor that is already seen
    SDL_SetRelativeMouseMode(SDL_FALSE);
    Get().isMouseCaptured = false;
    if (!AppEvents::IsFocused()) return;
    // The way back would turn the view of a player who already looks around again. Only the new place is told.
    SDL_PumpEvents();
    SDL_FlushEvent(SDL_MOUSEMOTION);
    SDL_Event arrival{.motion = {.type = SDL_MOUSEMOTION, .x = place.x, .y = place.y}};
    PassOn(arrival, Get().window);
}

/// The view follows the cursor of a mouse that tells only places, and goes on turning while that is at an edge. Some
/// remote desktops keep it off the last pixel.
void TurnAtEdge() {
    constexpr float speed = 1000;  // in pixels a second, for 120 degrees
    int x = 0, y = 0, width = 0, height = 0;
    SDL_GetMouseState(&x, &y);
    SDL_GetWindowSize(Get().window, &width, &height);
    const auto side = [](int place, int size) { return (place >= size - 2) - (place <= 1); };
    const Vector2 way(side(x, width), -side(y, height));
    DeviceFeed::Push(MouseEvent{Input::MousePosition(), way * speed * Time::UnscaledDelta()});
}

/// A mouse that tells only places can't be captured. It is confined, and seen: Xwayland would lock an unseen one.
void HoldMouse(bool isHeld) {
    const bool isConfined = isHeld && MustConfineMouse(), isCaptured = isHeld && !isConfined;
    SDL_SetWindowMouseGrab(Get().window, SDL_bool(isConfined));
    if (Get().isMouseCaptured != isCaptured) isCaptured ? CaptureMouse() : ReleaseMouse();
}

void ReadEvents() {
    if (SDL_GetWindowMouseGrab(Get().window) && MouseTellsPlaces() && AppEvents::IsFocused()) TurnAtEdge();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) MeasureScreen();
        PassOn(event, Get().window);
    }
    HoldMouse(Input::IsCursorLocked());
}

/// Nobody sees what is drawn while it is minimised or on another desktop. On Wayland, SDL can't show a picture while
/// there is no monitor; on X11, some stream it then.
bool IsShown() {
    if (SDL_GetWindowFlags(Get().window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return false;
    return SDL_GetNumVideoDisplays() > 0 || SDL_GetCurrentVideoDriver() != std::string_view("wayland");
}

void Draw() { Get().hasPicture = IsShown() && Graphics::DrawToWindow(); }

void Present() {
    if (Get().hasPicture) SDL_GL_SwapWindow(Get().window);
}

/// Debian 12's SDL doesn't know the Xbox One S and its kind on Bluetooth, and takes a resting trigger for a stick.
/// Settings of the player's own count more.
void DescribeGamepads() {
    constexpr const char* mapping =
        "050000005e040000{}000000000000,Xbox One S Controller,"
        "leftx:a0,lefty:a1,rightx:a2,righty:a3,lefttrigger:a5,righttrigger:a4,a:b0,b:b1,x:b3,y:b4,"
        "leftshoulder:b6,rightshoulder:b7,back:b10,start:b11,leftstick:b13,rightstick:b14,"
        "dpup:h0.1,dpright:h0.2,dpdown:h0.4,dpleft:h0.8,";
    for (const char* product : {"200b", "210b", "220b"}) {
        SDL_GameControllerAddMapping(fmt::format(mapping, product).c_str());
    }
}

void JoinFrames() {
    // Events come first, so that the devices are sampled with the newest ones.
    FrameLoop::Add("Clocks", {"Window", ReadEvents}, "Time");
    // The frame is drawn after layout, and presented after the end-of-frame waiters have run.
    FrameLoop::Add("EndOfFrame", {"Picture", Draw}, "Waits");
    FrameLoop::Add("EndOfFrame", {"Present", Present});
}

}  // namespace

bool Window::Open(const WindowOptions& options) {
    if (IsOpen()) return true;
    if (!HasDisplay()) return false;
    // Otherwise SDL would accept a console or an offscreen surface as a display.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");
    // Touches must not also generate mouse events.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // The click that brings the focus captures the mouse again. Otherwise SDL would drop it.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // The input method itself shows what is being composed.
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
    // The desktop tells by this name who keeps the screen lit.
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());
    FollowMouseReports();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0) {
        Log::Info("No window: {}", SDL_GetError());
        return false;
    }
    DescribeGamepads();
    GraphicsContext::Describe();
    constexpr uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    SDL_Window* window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                          options.width, options.height, flags);
    if (!window || !SDL_GL_CreateContext(window)) {
        Log::Warning("No window: {}", SDL_GetError());
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        if (std::getenv(drawsBySoftware)) return false;
        Log::Info("Trying without the graphics driver, which may be too old");
        setenv(drawsBySoftware, "1", true);
        return Open(options);
    }
    if (options.shift != 0) {
        int x = 0, y = 0;
        SDL_GetWindowPosition(window, &x, &y);
        SDL_SetWindowPosition(window, x + options.shift, y + options.shift);
    }
    SDL_Rect desktop;
    const bool hasDisplay = SDL_GetDisplayUsableBounds(0, &desktop) == 0;
    if (hasDisplay && (options.width > desktop.w || options.height > desktop.h)) SDL_MaximizeWindow(window);
    Get().window = window;
    SetVSyncCount(1);
    MeasureScreen();
    JoinFrames();
    // By itself, SDL would keep the screen lit also while the window is minimised.
    AppEvents::FocusChanged().SubscribeForever(
        [](bool isFocused) { isFocused ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); });
    return true;
}

bool Window::IsOpen() { return Get().window != nullptr; }

int Window::VSyncCount() { return IsOpen() ? SDL_GL_GetSwapInterval() : 0; }
void Window::SetVSyncCount(int count) {
    if (IsOpen()) SDL_GL_SetSwapInterval(count > 0 ? 1 : 0);
}

double Window::RefreshRate() {
    SDL_DisplayMode mode{};  // of the window itself, SDL can't tell one while there is no monitor
    if (IsOpen()) SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(Get().window), &mode);
    return mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

void Window::TakeText(bool takesText) {
    if (!IsOpen() || takesText == SDL_IsTextInputActive()) return;
    takesText ? SDL_StartTextInput() : SDL_StopTextInput();
}

std::string Clipboard::Text() {
    if (!Window::IsOpen()) return Get().clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Clipboard::SetText(const std::string& text) {
    if (Window::IsOpen()) {
        SDL_SetClipboardText(text.c_str());
    } else {
        Get().clipboard = text;
    }
}

}  // namespace engine

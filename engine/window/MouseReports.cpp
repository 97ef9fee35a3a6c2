#include "engine/window/MouseReports.h"

#include "engine/math/Vector.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <X11/extensions/XInput2.h>
#undef None  // which the other files of this folder use, too

#include <cstdlib>
#include <optional>
#include <string_view>
#include <utility>

namespace engine {

namespace {

using Axes = std::pair<double, double>;

std::optional<bool> tellsPlaces;  ///< unknown until it has moved over the window
std::optional<Axes> lastReport;

std::optional<Axes> ReadAxes(const XIValuatorState& state) {
    const bool hasBoth = state.mask_len > 0 && XIMaskIsSet(state.mask, 0) && XIMaskIsSet(state.mask, 1);
    return hasBoth ? std::optional(Axes(state.values[0], state.values[1])) : std::nullopt;
}

/// At the window's edge, a confined pointer stops while its device reports on.
bool IsAtEdge(const XIDeviceEvent& motion) {
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GetMouseFocus(), &width, &height);
    return motion.event_x < 1 || motion.event_y < 1 || motion.event_x >= width - 1 || motion.event_y >= height - 1;
}

/// A reported place is that of the motion behind it. So is a mouse's first step out of the display's corner, but never
/// the second.
void LookForPlaces(const XIDeviceEvent& motion) {
    static bool wasPlace = false;
    const auto report = std::exchange(lastReport, std::nullopt), place = ReadAxes(motion.valuators);
    if (!report || !place || IsAtEdge(motion)) return;
    const bool isPlace = report == place;
    if (isPlace == std::exchange(wasPlace, isPlace)) tellsPlaces = isPlace;
}

bool IsOnXwayland() { return std::getenv("WAYLAND_DISPLAY") && SDL_GetCurrentVideoDriver() == std::string_view("x11"); }

/// How far the mouse went. Touchpads tell fractions of a count.
Vector2 ReadStep(const XIRawEvent& report) {
    const double* value = report.raw_values;  // only of the axes in the mask
    const auto next = [&](int axis) {
        return report.valuators.mask_len > 0 && XIMaskIsSet(report.valuators.mask, axis) ? float(*value++) : 0;
    };
    const float x = next(0), y = next(1);
    return {x, y};
}

/// SDL drops fractions of a count. Before 2.28, it also drops any report with the time (in milliseconds) and counts of
/// the one before, since it hears of each twice; and with them the real ones of a fast mouse. What it drops adds up
/// here, and the game is told once that makes a whole count.
void TellRest(const XIRawEvent& report, SDL_Event motion) {
    static ::Time lastTime;
    static Vector2 lastCounts, rest;
    static bool isRepeated = false;
    const Vector2 step = ReadStep(report), counts = glm::trunc(step);
    constexpr bool isHeardTwice = !SDL_VERSION_ATLEAST(2, 28, 0);
    const bool isLikeLast = isHeardTwice && report.time == lastTime && counts == lastCounts;
    lastTime = report.time;
    lastCounts = counts;
    isRepeated = isLikeLast && !isRepeated;
    if (isRepeated) return;

    rest += isLikeLast ? step : step - counts;
    const Vector2 due = glm::trunc(rest);
    if (due == Vector2(0)) return;
    rest -= due;
    motion.motion.xrel = int(due.x);
    motion.motion.yrel = int(due.y);
    SDL_PeepEvents(&motion, 1, SDL_ADDEVENT, 0, 0);
}

int FilterEvent(void*, SDL_Event* event) {
    static SDL_Event motion;  ///< the last that SDL has made
    if (event->type == SDL_MOUSEMOTION) {
        motion = *event;
        // From now on, SDL tells each event of X11 once it has handled it, beginning with the one behind this motion.
        SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    }
    if (event->type != SDL_SYSWMEVENT) return 1;

    constexpr int isHandled = 0;
    const SDL_SysWMmsg& message = *event->syswm.msg;
    const XGenericEventCookie& cookie = message.msg.x11.event.xcookie;
    if (message.subsystem != SDL_SYSWM_X11 || cookie.type != GenericEvent) return isHandled;
    if (cookie.evtype == XI_Motion) LookForPlaces(*static_cast<const XIDeviceEvent*>(cookie.data));
    if (cookie.evtype != XI_RawMotion) return isHandled;

    const auto& report = *static_cast<const XIRawEvent*>(cookie.data);
    lastReport = ReadAxes(report.valuators);
    constexpr bool isOnSdl3 = SDL_PATCHLEVEL >= 50;  // which drops nothing
    if (!isOnSdl3 && SDL_GetRelativeMouseMode()) TellRest(report, motion);
    return isHandled;
}

}  // namespace

void FollowMouseReports() { SDL_SetEventFilter(FilterEvent, nullptr); }

bool MouseTellsPlaces() { return tellsPlaces.value_or(false); }

bool MustConfineMouse() {
    // From 2.28 on, SDL would never show us that a confined one has moved.
    return tellsPlaces.value_or(IsOnXwayland() && !SDL_VERSION_ATLEAST(2, 28, 0));
}

}  // namespace engine

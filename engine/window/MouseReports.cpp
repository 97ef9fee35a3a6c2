#include "engine/window/MouseReports.h"

#include <SDL2/SDL.h>

#if SDL_VERSION_ATLEAST(2, 28, 0)

void engine::KeepAllMouseReports() {}

#else

#include <SDL2/SDL_syswm.h>
#include <X11/extensions/XInput2.h>
#undef None  // which the other files of this folder use, too

namespace engine {

namespace {

/// Whether the report tells the same step as the motion that SDL has made of another.
bool IsSameStep(const XIRawEvent& report, const SDL_MouseMotionEvent& motion) {
    const double* value = report.raw_values;  // only of the axes in the mask
    const auto next = [&](int axis) {
        return report.valuators.mask_len > 0 && XIMaskIsSet(report.valuators.mask, axis) ? int(*value++) : 0;
    };
    const int x = next(0), y = next(1);
    return x == motion.xrel && y == motion.yrel;
}

/// Before 2.28, SDL hears of each report of X11 twice. So it drops any with the time (in milliseconds) and step of the
/// one before, and with it the real ones of a fast mouse. Those are repeated here.
int FilterEvent(void*, SDL_Event* event) {
    static SDL_Event motion;  ///< the last that SDL has made
    static ::Time time;       ///< of its report
    static int arrivals;      ///< of reports like that one, each twice
    if (event->type == SDL_MOUSEMOTION) {
        motion = *event;
        arrivals = 0;
        // From now on, SDL tells each event of X11 once it has handled it, beginning with the one behind this motion.
        SDL_EventState(SDL_SYSWMEVENT, SDL_GetRelativeMouseMode());
    }
    if (event->type != SDL_SYSWMEVENT) return 1;

    constexpr int isHandled = 0;
    const SDL_SysWMmsg& message = *event->syswm.msg;
    const XGenericEventCookie& cookie = message.msg.x11.event.xcookie;
    if (message.subsystem != SDL_SYSWM_X11 || cookie.type != GenericEvent || cookie.evtype != XI_RawMotion) {
        return isHandled;
    }
    const auto& report = *static_cast<const XIRawEvent*>(cookie.data);
    if (arrivals == 0) time = report.time;
    if (report.time != time || !IsSameStep(report, motion.motion)) return isHandled;
    if (++arrivals > 2 && arrivals % 2 == 1) SDL_PeepEvents(&motion, 1, SDL_ADDEVENT, 0, 0);
    return isHandled;
}

}  // namespace

void KeepAllMouseReports() { SDL_SetEventFilter(FilterEvent, nullptr); }

}  // namespace engine

#endif

// What a mouse reports, where SDL misses or misreads it.
#pragma once

namespace engine {

/// So that each report of a captured mouse turns the view, also from mice that send several in a millisecond, and from
/// touchpads that tell fractions of a count. To be called before SDL opens a display, since it discards waiting events.
void FollowMouseReports();

/// Whether the mouse tells where it is, and not how far it went: that of a virtual machine or a remote desktop. Known
/// on X11, once it has moved over the window.
bool MouseTellsPlaces();

/// Also while that isn't known, where such a mouse would report nothing once it is captured.
bool MustConfineMouse();

}  // namespace engine

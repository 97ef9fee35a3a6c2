// Each report of a captured mouse turns the view, also from mice that send several in a millisecond.
#pragma once

namespace engine {

/// To be called before SDL opens a display, since it discards waiting events.
void KeepAllMouseReports();

}  // namespace engine

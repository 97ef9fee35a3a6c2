// A pulse that sets in towards the end of a round, and quickens for its last seconds.
#pragma once

namespace Content {

/// It begins when this many seconds are left.
void AddRoundMusic(int startTime);

}  // namespace Content

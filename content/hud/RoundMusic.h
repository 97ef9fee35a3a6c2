// Music for the last minute of a round. It grows, quickens for the last seconds, and comes to its end with the round.
#pragma once

namespace Content {

/// It begins when this many seconds are left.
void AddRoundMusic(int startTime);

}  // namespace Content

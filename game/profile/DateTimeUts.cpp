/*
 * Shifts the server's time; Today builds on Now, so the offset can change the day too.
 */
#include "game/profile/DateTimeUts.h"

#include "game/profile/TimeShift.h"
#include "game/sdk/NetGate.h"

engine::UtcTime DateTimeUts::Now() { return NetGate::ServerTime() + TimeShift::Offset(); }

engine::UtcTime DateTimeUts::Today() { return std::chrono::floor<std::chrono::days>(Now()); }

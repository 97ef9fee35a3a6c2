#include "game/profile/DateTimeUts.h"

#include "game/match/NetGate.h"
#include "game/testing/TimeShift.h"

engine::UtcTime DateTimeUts::Now() { return NetGate::ServerTime() + TimeShift::Offset(); }

engine::UtcTime DateTimeUts::Today() { return std::chrono::floor<std::chrono::days>(Now()); }

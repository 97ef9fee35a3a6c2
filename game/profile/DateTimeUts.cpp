#include "game/profile/DateTimeUts.h"

#include "game/testing/TimeShift.h"

engine::UtcTime DateTimeUts::Now() { return engine::Time::Utc() + TimeShift::Offset(); }

engine::UtcTime DateTimeUts::Today() { return std::chrono::floor<std::chrono::days>(Now()); }

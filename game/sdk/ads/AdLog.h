#pragma once

#include "engine/core/Log.h"

/// Logs ad events with the wording that testers search for.
template <class... Args>
void AdLog(fmt::format_string<Args...> format, Args&&... args) {
    engine::Log::Info("[Ad] {}", fmt::format(format, std::forward<Args>(args)...));
}

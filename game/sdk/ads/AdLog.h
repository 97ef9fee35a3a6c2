#pragma once

#include "engine/core/Log.h"

/// What happens to ads, in the words that their testers look for.
template <class... Args>
void AdLog(fmt::format_string<Args...> format, Args&&... args) {
    engine::Log::Info("[Ad] {}", fmt::format(format, std::forward<Args>(args)...));
}

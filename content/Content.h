// Everything that the game loads by name. A program calls this once, before its first frame.
#pragma once

namespace Content {

/// Of the game. The programs of one build share it.
inline constexpr const char* Version = "1.9.0";

void Register();

}  // namespace Content

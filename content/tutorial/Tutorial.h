// The tutorial as it is authored: its settings, its content and its scene.
#pragma once

namespace Tutorial {

inline constexpr const char* SettingsKey = "TutorialSettings";
inline constexpr const char* ContentKey = "TutorialContent";

void Register();

}  // namespace Tutorial

/*
 * Formats the finished tutorials as one bracketed list, separated by commas.
 */
#include "game/profile/records/TutorialData.h"

#include <fmt/ranges.h>

std::string TutorialData::ToString() const { return fmt::format("[{}]", fmt::join(completeTutorials, ", ")); }

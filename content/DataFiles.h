// The tables (.json) and texts (.txt) under content/. They are built into the program, so no path can be wrong.
#pragma once

#include "engine/json/Json.h"

#include <map>
#include <string>
#include <string_view>

namespace DataFiles {

/// Every file by its path below content/, such as "social/RatingBadges.json".
const std::map<std::string_view, std::string_view>& All();

/// The files of one folder, by their path in it.
std::map<std::string, std::string> In(std::string_view folder);

/// Throws when there is no such file, or naming the file when it is not JSON.
engine::Json ReadTable(std::string_view path);

}  // namespace DataFiles

// What an event says beyond its fixed fields: texts by name, in the order in which they were set.
#pragma once

#include "engine/json/Json.h"

#include <string>

using AnalyticsProperties = nlohmann::ordered_map<std::string, std::string>;

/// How a truth value is written.
inline std::string AnalyticsFlag(bool isOn) { return isOn ? "1" : "0"; }

// An event's extra properties: named strings in insertion order.
#pragma once

#include "engine/json/Json.h"

#include <string>

using AnalyticsProperties = nlohmann::ordered_map<std::string, std::string>;

/// The wire format of a bool.
inline std::string AnalyticsFlag(bool isOn) { return isOn ? "1" : "0"; }

/*
 * Numbers the crosshair kinds explicitly and describes them for lookup by name.
 */
#pragma once

#include "engine/text/EnumNames.h"

enum class CrosshairType : int32_t { None = 0, Standard = 1, Borders = 2, BordersH = 3, Throwing = 4 };
BOOST_DESCRIBE_ENUM(CrosshairType, None, Standard, Borders, BordersH, Throwing)

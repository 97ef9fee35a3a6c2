// The calls that led to a line of the log.
#pragma once

#include <string>

namespace engine {

/// The program's functions that led to this call, innermost first, one a line. Empty if the program was stripped.
std::string StackTrace();

}  // namespace engine

// Random identifiers. The player's own id is one, so they must be unguessable.
#pragma once

#include <string>

namespace Quorvane::IntExtensions {

/// Letters and digits; refuses a length below 1.
std::string GetRandomString(int length);

}  // namespace Quorvane::IntExtensions

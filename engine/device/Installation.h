// Identifies this installation. Both markers are files in the data folder, created on first use; deleting one gives a
// new device or a new installation.
#pragma once

#include "engine/frame/Time.h"

#include <string>

namespace engine {

class Installation {
public:
    /// "n/a" when there is no data folder.
    static std::string DeviceId();
    /// Throws when the marker can be neither read nor created.
    static UtcTime FirstInstallTime();
};

}  // namespace engine

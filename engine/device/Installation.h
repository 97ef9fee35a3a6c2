// What marks this installation of the app. Both marks are files in the data folder, made when they are first asked
// for: who removes one has a new device or a new installation.
#pragma once

#include "engine/frame/Time.h"

#include <string>

namespace engine {

class Installation {
public:
    /// "n/a" when there is no data folder.
    static std::string DeviceId();
    /// Throws when the mark can neither be read nor made.
    static UtcTime FirstInstallTime();
};

}  // namespace engine

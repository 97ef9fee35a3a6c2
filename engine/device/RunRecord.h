// Records for the next run how this one ended. A killed or crashed run can't write that, so the record starts as
// "killed", and its file is touched every few seconds to date the end.
#pragma once

#include "engine/frame/Time.h"

#include <optional>

namespace engine {

struct RunEnd {
    bool wasOrderly = false;
    bool wasInBackground = false;
    UtcTime time;
};

class RunRecord {
public:
    /// Called by the program at its start, once the data folder is set.
    static void Begin();
    /// None in the first run of an installation.
    static const std::optional<RunEnd>& Previous();
};

}  // namespace engine

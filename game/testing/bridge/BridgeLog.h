// The last lines of the log, for the agent.
#pragma once

#include "game/testing/bridge/BridgeArgs.h"

class BridgeLog {
public:
    static void Install();
    static void Uninstall();
    static void Register();

    static int64_t NextSeq();
    static int64_t CheckCursor(int64_t since);
    /// 0 for every line, 1 from warnings up, 2 for errors alone.
    static int ParseSeverity(std::string_view text);
    /// The first matching line from `since` on; null if there is none.
    static engine::Json Find(int64_t since, std::string_view grep, int minSeverity);
};

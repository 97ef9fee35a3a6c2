// What the agent is told of the game's connections, and how it breaks them.
#pragma once

#include "game/testing/bridge/BridgeArgs.h"

class BridgeNet {
public:
    /// The name of the app flow's state, with its details in brackets; empty without one.
    static std::string FlowState();
    /// The window that tells the player of a trouble; empty without one.
    static std::string ProblemWindow();
    static bool FlowMatches(std::string_view actual, std::string_view expected);

    static engine::Json Describe();
    static engine::Json Blocked();
    /// "http", "node", "gs" or "all".
    static engine::Json Block(const std::string& target, bool blocked);

    static engine::Json TextOrNull(const std::string& text) {
        return text.empty() ? engine::Json() : engine::Json(text);
    }
};

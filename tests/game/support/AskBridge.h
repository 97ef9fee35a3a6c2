// Calls the agent bridge as an outside program would, while frames keep running.
#pragma once

#include "engine/json/Json.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "tests/support/Frames.h"

#include <future>

inline engine::Json AskBridge(engine::test::Frames& frames, const std::string& command, const engine::Json& args) {
    auto answer = std::async(std::launch::async, [=] { return BridgeCommands::Handle({command, args}); });
    while (answer.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) frames.Run(1);
    return engine::ParseJson(answer.get().Body());
}

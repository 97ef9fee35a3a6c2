/*
 * Fetches the player's platform name in the background and keeps it for the rest of the process.
 * Callers poll GetPlayerName, where an empty name is an answer and no value means that none has
 * come.
 */
#include "game/sdk/NetGate.h"

#include "game/sdk/TessaroInit.h"

// Allocated once and never destroyed, so the reference stays valid even during shutdown.
static std::optional<std::string>& PlayerName() {
    static auto& name = *new std::optional<std::string>;
    return name;
}

static engine::Task<> FetchPlayerName() {
    PlayerName() = co_await Tessaro::TessaroInit::Instance()->App().GetPlayerNameAsync();
}

void NetGate::InitPlayerName() { FetchPlayerName().Forget(); }

const std::optional<std::string>& NetGate::GetPlayerName() { return PlayerName(); }

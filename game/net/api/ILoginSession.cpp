/*
 * Keeps the one login session that the game shares, and derives the player's id text from it.
 */
#include "game/net/api/ILoginSession.h"

namespace Project::Net::Api {

namespace {

// Allocated once and not deleted, so it stays usable while other static objects are destroyed at
// exit.
std::shared_ptr<ILoginSession>& State() {
    static auto& session = *new std::shared_ptr<ILoginSession>;
    return session;
}

}  // namespace

std::shared_ptr<ILoginSession> ILoginSession::Installed() { return State(); }
void ILoginSession::Install(std::shared_ptr<ILoginSession> session) { State() = std::move(session); }

std::string ILoginSession::PlayerIdText() const {
    auto identity = Identity();
    return identity ? std::to_string(identity->playerId) : "";
}

}  // namespace Project::Net::Api

// Player commands to the app flow, and the interface buttons send them through.
#pragma once

#include "game/net/contracts/messages/PartyMessages.h"

namespace Project::App {

enum class AppCommandKind {
    Play,
    GoToLobby,
    LeaveMatch,
    PlayHere,       ///< take the session back from another device
    PartyDecide,    ///< whether the party plays on together
    MatchRewarded,  ///< the player has received the match reward
};
BOOST_DESCRIBE_ENUM(AppCommandKind, Play, GoToLobby, LeaveMatch, PlayHere, PartyDecide, MatchRewarded)

struct AppCommand {
    AppCommandKind kind{};
    Contracts::GameMode mode{};
    Contracts::PlaySource playSource{};
    std::string source = {};  ///< the screen or button; may be empty
    Contracts::AfterMatchChoice choice{};

    static AppCommand Play(Contracts::GameMode mode, Contracts::PlaySource source, std::string uiSource) {
        return {.kind = AppCommandKind::Play, .mode = mode, .playSource = source, .source = std::move(uiSource)};
    }
    static AppCommand GoToLobby(std::string source) {
        return {AppCommandKind::GoToLobby, Contracts::GameMode::Lobby, {}, std::move(source)};
    }
    static AppCommand LeaveMatch(std::string source) {
        return {AppCommandKind::LeaveMatch, Contracts::GameMode::Lobby, {}, std::move(source)};
    }
    static AppCommand PlayHere() { return {.kind = AppCommandKind::PlayHere}; }
    static AppCommand PartyDecide(Contracts::AfterMatchChoice choice) {
        return {.kind = AppCommandKind::PartyDecide, .choice = choice};
    }
    static AppCommand MatchRewarded() { return {.kind = AppCommandKind::MatchRewarded}; }

    /// "Play(Deathmatch, NextTimer, next_timer)"
    std::string ToString() const;
};

/// Whether a command is accepted depends on the current state; refused commands are dropped.
class IAppCommands {
public:
    virtual ~IAppCommands() = default;

    virtual void Play(Contracts::GameMode mode, Contracts::PlaySource source, std::string uiSource) = 0;
    virtual void GoToLobby(std::string source) = 0;
    virtual void LeaveMatch(std::string source) = 0;
    /// Retries every connection that is waiting to retry.
    virtual void RetryNow() = 0;
    virtual void PlayHere() = 0;
    virtual void PartyDecide(Contracts::AfterMatchChoice choice) = 0;
    virtual void ReportMatchRewarded() = 0;
};

}  // namespace Project::App

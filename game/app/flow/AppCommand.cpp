/*
 * Formats a command as one line for the log, with the fields that matter to its kind.
 */
#include "game/app/flow/AppCommand.h"

#include "engine/text/EnumNames.h"

namespace Project::App {

std::string AppCommand::ToString() const {
    switch (kind) {
        case AppCommandKind::Play:
            // The comma goes with the source: without one the text is "Play(Deathmatch,
            // NextTimer)".
            return fmt::format("Play({}, {}{}{})", mode, playSource, source.empty() ? "" : ", ", source);
        case AppCommandKind::GoToLobby:
        case AppCommandKind::LeaveMatch: return fmt::format("{}({})", kind, source);
        case AppCommandKind::PartyDecide: return fmt::format("PartyDecide({})", choice);
        case AppCommandKind::PlayHere:
        case AppCommandKind::MatchRewarded: break;
    }
    return engine::EnumName(kind);
}

}  // namespace Project::App

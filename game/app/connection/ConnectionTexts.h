// Player-facing connection texts.
#pragma once

#include "game/app/connection/AppNotice.h"
#include "game/app/connection/ConnectionProblems.h"

namespace Project::App {

struct ConnectionTexts {
    static std::string TitleKey(ProblemKind kind) { return fmt::format("Connection.Problem.{}.Title", kind); }
    static std::string BodyKey(ProblemKind kind) { return fmt::format("Connection.Problem.{}.Body", kind); }
    static std::string NoticeKey(AppNotice notice) { return fmt::format("Connection.Notice.{}", notice); }
    /// One line for the load screen; empty without a problem.
    static std::string StatusLine(StatusLineKind kind, std::optional<double> nextAttemptIn);
};

}  // namespace Project::App

/*
 * Waits for a condition by asking again at a fixed step until it holds or the time is up. Each
 * kind of wait builds a Probe, and a null Json from its `find` means "not yet" throughout. Log and
 * event waits search recorded entries in a blocking loop that doesn't need the game's frames. The
 * other kinds look at the interface, scenes or application state from a coroutine that yields
 * between looks. Both loops look before they check the time, so a condition that holds at the last
 * look still counts.
 */
#include "game/testing/bridge/commands/BridgeWait.h"

#include "engine/math/Rounding.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeLog.h"
#include "game/testing/bridge/commands/BridgeAnalytics.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/testing/bridge/commands/BridgeNet.h"
#include "game/testing/bridge/commands/BridgeUi.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <chrono>
#include <thread>

using engine::Json;

namespace {

constexpr float DefaultTimeoutSeconds = 15;
constexpr float MaxTimeoutSeconds = 600;
// A state that lasts less than this can come and go between two looks. Log and event waits don't
// miss it that way, because they search records kept since a cursor.
constexpr double ProbeSeconds = 0.2;

/// What is waited for, and what to say when it does not come.
struct Probe {
    std::function<Json()> find;  ///< null until the condition holds
    // Called once, when the time is up, so it describes the state at that moment.
    std::function<std::string()> miss;
};

// Trimmed and in lower case, so "for= Log" is the same as "for=log" in every comparison here.
std::string Kind(const BridgeArgs& args) { return engine::ToLower(engine::Trim(args.RequireStr("for"))); }

/// These are found on any thread, also while the game hangs.
bool IsBufferWait(const BridgeArgs& args) {
    const std::string kind = Kind(args);
    return kind == "log" || kind == "event";
}

// timeout=0 means a single look, and 1000 becomes 600. Registered with the command as well, so
// both sides use the same limit.
float TimeoutOf(const BridgeArgs& args) {
    return std::clamp(args.Float("timeout", DefaultTimeoutSeconds), 0.f, MaxTimeoutSeconds);
}

Json Found(double seconds, Json found) {
    return {{"waited", engine::RoundToEven(seconds, 2)}, {"found", std::move(found)}};
}

[[noreturn]] void GiveUp(float timeout, const Probe& probe) {
    throw BridgeException(
        fmt::format("не дождались за {} с; сейчас: {}", engine::FormatNumber(timeout, "0.#"), probe.miss()), 504);
}

Probe ProbeLog(const BridgeArgs& args) {
    // Without since, the cursor is the next number to be given out, so older entries don't end the
    // wait. It is fixed here once; taken anew at each look, it would skip entries that arrived in
    // between.
    const int64_t since = BridgeLog::CheckCursor(args.Long("since", BridgeLog::NextSeq()));
    return {[since, grep = args.Str("grep"), severity = BridgeLog::ParseSeverity(args.Str("min"))] {
                // The filters were parsed while the probe was built, so a wrong severity can fail
                // at once and not in the middle of the wait.
                return BridgeLog::Find(since, grep, severity);
            },
            [since] { return fmt::format("записей журнала после {}: {}", since, BridgeLog::NextSeq() - since); }};
}

Probe ProbeEvents(const BridgeArgs& args) {
    // The cursor belongs to BridgeAnalytics and is checked there, not against the log's numbers.
    const int64_t since = BridgeAnalytics::CheckCursor(args.Long("since", BridgeAnalytics::NextSeq()));
    return {[since, name = args.RequireStr("name"), source = args.Str("source")] {
                return BridgeAnalytics::Find(since, name, source);
            },
            [since] { return fmt::format("событий после {}: {}", since, BridgeAnalytics::NextSeq() - since); }};
}

// Blocks its thread between looks, so it must touch nothing but the buffers. The run is checked
// first, before a cursor from the arguments is used.
Json WaitInBuffer(const BridgeArgs& args) {
    args.CheckRun();
    const float timeout = TimeoutOf(args);
    // Everything that isn't "log" is taken as an event, which holds only while IsBufferWait admits
    // just these two kinds.
    const Probe probe = Kind(args) == "log" ? ProbeLog(args) : ProbeEvents(args);
    const double start = engine::Time::Real();
    while (true) {
        Json found = probe.find();
        const double waited = engine::Time::Real() - start;
        if (!found.is_null()) return Found(waited, std::move(found));
        if (waited >= timeout) GiveUp(timeout, probe);
        // A cancellation is noticed here, after at most one sleep.
        args.Cancellation.ThrowIfCancelled();
        std::this_thread::sleep_for(std::chrono::duration<double>(ProbeSeconds));
    }
}

/// With "absent" the wait is for the thing to be gone.
Json Sought(Json found, bool absent) {
    if (!absent) return found;
    // Turns the result round: a thing that is gone gives {"absent": true} and ends the wait, while
    // one still found gives null and prolongs it.
    return found.is_null() ? Json{{"absent", true}} : Json();
}

Probe ProbeUi(const BridgeArgs& args, bool absent) {
    BridgeUi::RequireSelector(args);
    return {[args, absent, blocked = args.Bool("blocked")]() -> Json {
                // Matched afresh at each look, because elements appear, move and get covered while
                // waiting. The arguments are captured by copy for this.
                const auto matches = BridgeUi::Match(args);
                const BridgeUi::Target* best = BridgeUi::Best(matches);
                // Here only existence matters: an element that is merely covered still counts as
                // present, and `blocked` is not looked at.
                if (absent) return Sought(best ? Json(true) : Json(), true);
                // The != covers both cases: with blocked=0 the element must be clickable, with
                // blocked=1 it must not be. A missing element satisfies neither.
                return best && best->IsClickable() != blocked ? BridgeUi::Describe(*best) : Json();
            },
            [args] {
                const auto matches = BridgeUi::Match(args);
                const BridgeUi::Target* best = BridgeUi::Best(matches);
                if (!best) return std::string("элемента нет");
                return best->IsClickable() ? "можно нажать" : best->blocked;
            }};
}

Probe ProbeText(const BridgeArgs& args, bool absent) {
    // Both functions of the probe hold a copy of this search, so the message at the end uses the
    // same text and path as the wait.
    const auto find = [text = args.RequireStr("text"), under = args.Str("under")] {
        return BridgeUi::FindText(text, under);
    };
    return {[find, absent] { return Sought(find(), absent); },
            [find] { return find().is_null() ? "надписи нет" : "надпись видна"; }};
}

Probe ProbePlace(const BridgeArgs& args) {
    return {[value = args.RequireStr("value")] {
                return engine::EqualIgnoringCase(BridgeGame::Place(), value) ? Json{{"place", value}} : Json();
            },
            BridgeGame::Place};
}

Probe ProbeFlow(const BridgeArgs& args, bool absent) {
    const std::string value = args.Str("value"), problem = args.Str("problem");
    // Without this an empty condition would count as met and the wait would end at its first look.
    if (value.empty() && problem.empty()) throw BridgeException("нужен value=<состояние> или problem=<окно>");
    return {[value, problem, absent] {
                const auto sources = BridgeNet::Sources::FromClientApp();
                const std::string state = sources.FlowState(), window = sources.ProblemWindow();
                // A condition that was not given counts as met; if both are given, both must fit.
                const bool matches = (value.empty() || BridgeNet::FlowMatches(state, value)) &&
                                     (problem.empty() || BridgeNet::FlowMatches(window, problem));
                // Null when a match is wanted and missing, or when it should be gone and is still
                // there. With value, problem and absent=1 together, it is enough that one of the
                // two stops fitting.
                if (matches == absent) return Json();
                return Json{{"flow", BridgeNet::TextOrNull(state)}, {"problem", BridgeNet::TextOrNull(window)}};
            },
            [] {
                const auto sources = BridgeNet::Sources::FromClientApp();
                const std::string state = sources.FlowState(), window = sources.ProblemWindow();
                return fmt::format("состояние {}, окно {}", state.empty() ? "-" : state, window.empty() ? "-" : window);
            }};
}

Probe ProbeScene(const BridgeArgs& args, bool absent) {
    return {[name = args.RequireStr("name"), absent] {
                for (const std::string& scene : BridgeGame::LoadedScenes()) {
                    // Part of a scene's name is enough. With absent=1 a single loaded scene that
                    // fits keeps the wait going.
                    if (engine::ContainsIgnoringCase(scene, name)) return Sought({{"scene", scene}}, absent);
                }
                return Sought({}, absent);
            },
            [] { return fmt::format("{}", fmt::join(BridgeGame::LoadedScenes(), ", ")); }};
}

Probe BuildFrameProbe(const BridgeArgs& args) {
    const bool absent = args.Bool("absent");
    const std::string kind = Kind(args);
    if (kind == "ui") return ProbeUi(args, absent);
    if (kind == "text") return ProbeText(args, absent);
    if (kind == "place") return ProbePlace(args);
    if (kind == "flow") return ProbeFlow(args, absent);
    if (kind == "scene") return ProbeScene(args, absent);
    // Log and event don't come this far, as Wait handles them before. An unknown kind fails here
    // at once instead of running into the timeout.
    throw BridgeException("for: допустимо ui, text, place, flow, log, event, scene");
}

engine::Task<Json> Wait(BridgeArgs args) {
    // Decided before any suspension, so a buffer wait stays on the thread it was started on.
    if (IsBufferWait(args)) co_return WaitInBuffer(args);
    const float timeout = TimeoutOf(args);
    const Probe probe = BuildFrameProbe(args);
    const double start = engine::Time::Real();
    while (true) {
        Json found = probe.find();
        const double waited = engine::Time::Real() - start;
        if (!found.is_null()) co_return Found(waited, std::move(found));
        if (waited >= timeout) GiveUp(timeout, probe);
        // Gives the thread back between looks, so the game can go on and bring about what is
        // awaited. The token lets a cancelled request end the wait.
        co_await engine::DelayReal(ProbeSeconds, args.Cancellation);
    }
}

}  // namespace

void BridgeWait::Register() {
    // IsBufferWait is handed over here and tested again in Wait. A kind added to it must be
    // searchable on any thread, without touching the scene.
    BridgeCommands::AddAsync(
        "wait",
        "for=<что> [timeout=15]: ui (id|path|text; absent=1 - пока элемент не исчезнет; blocked=1 - пока его нельзя "
        "нажать), text (text=, under=, absent=1), place (value=startup|tutorial|lobby|connecting|match|transition), "
        "flow (value=<начало имени состояния слоя приложения: ConnectNode, EnterRoom, Lobby, PreMatch, Match, "
        "AfterMatch, SessionEnded, Error>; absent=1 - пока не уйдёт из него; problem=<вид окна связи> - пока окно не "
        "появится), log (grep=, min=, since=, run=), event (name=, source=, since=, run=), scene (name=, absent=1). "
        "ui, text, place и scene проверяются раз в 0,2 с: переход короче этого (быстрое восстановление в лобби) "
        "проскочит - такое ловят for=event или for=log с since из ответа команды, которая его вызвала",
        Wait, TimeoutOf, IsBufferWait);
}

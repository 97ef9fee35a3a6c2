/*
 * Carries stop signals into the frame loop: the signal handler just sets a flag and changes the
 * signal's disposition, and a system in the "Receive" phase later calls the stored handler as
 * ordinary code.
 */
#include "engine/frame/Signals.h"

#include "engine/frame/FrameLoop.h"

#include <atomic>
#include <csignal>
#include <utility>

namespace engine {

namespace {

std::atomic<bool> isAsked = false;  // a signal interrupts any of the threads

void OnSignal(int signal) {
    isAsked = true;
    std::signal(signal, signal == SIGINT ? SIG_DFL : SIG_IGN);
}

std::function<void()>& Handler() {
    static auto& handler = *new std::function<void()>;
    return handler;
}

void HandleSignal() {
    // Reading also clears the flag, so several signals before one frame lead to a single call.
    if (!isAsked.exchange(false)) return;
    const auto handler = Handler();  // which may replace itself
    handler();
}

}  // namespace

void OnStopSignal(std::function<void()> handler) {
    // The old handler is empty only on the first call, which alone installs the signals and the
    // frame system. The new handler must not be empty, since HandleSignal calls it unchecked.
    const bool isFirst = !std::exchange(Handler(), std::move(handler));
    if (!isFirst) return;
    std::signal(SIGINT, OnSignal);
    std::signal(SIGTERM, OnSignal);
    if (std::signal(SIGHUP, OnSignal) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // started with nohup
    std::signal(SIGPIPE, SIG_IGN);
    FrameLoop::Add("Receive", {"Signals", HandleSignal});
}

void QuitOnSignals() {
    OnStopSignal([] { FrameLoop::Quit(); });
}

bool IsStopSignalled() { return isAsked; }

}  // namespace engine

#include "engine/frame/Signals.h"

#include "engine/frame/FrameLoop.h"

#include <csignal>
#include <utility>

namespace engine {

namespace {

volatile std::sig_atomic_t isAsked = 0;

void OnSignal(int signal) {
    isAsked = 1;
    std::signal(signal, SIG_DFL);
}

}  // namespace

void OnStopSignal(std::function<void()> handler) {
    std::signal(SIGINT, OnSignal);
    std::signal(SIGTERM, OnSignal);
    std::signal(SIGPIPE, SIG_IGN);
    FrameLoop::Add("Receive", {"Signals", [handler = std::move(handler)] {
                                   if (std::exchange(isAsked, 0)) handler();
                               }});
}

void QuitOnSignals() {
    OnStopSignal([] { FrameLoop::Quit(); });
}

}  // namespace engine

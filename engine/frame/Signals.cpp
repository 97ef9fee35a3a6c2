#include "engine/frame/Signals.h"

#include "engine/frame/FrameLoop.h"

#include <csignal>

namespace engine {

namespace {

volatile std::sig_atomic_t isAsked = 0;

void OnSignal(int signal) {
    isAsked = 1;
    std::signal(signal, SIG_DFL);
}

}  // namespace

void QuitOnSignals() {
    std::signal(SIGINT, OnSignal);
    std::signal(SIGTERM, OnSignal);
    FrameLoop::Add("Receive", {"Signals", [] {
                                   if (isAsked) FrameLoop::Quit();
                               }});
}

}  // namespace engine

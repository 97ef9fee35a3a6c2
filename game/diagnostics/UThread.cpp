/*
 * Runs work inline until Init sets the flag, then queues it on the main thread; empty work is
 * dropped.
 */
#include "game/diagnostics/UThread.h"

#include "engine/core/MainThread.h"

#include <atomic>

namespace {

std::atomic<bool> isReady = false;

}  // namespace

void UThread::Init() { isReady = true; }

void UThread::Post(std::function<void()> work) {
    if (!work) return;
    if (isReady) {
        engine::MainThread::Post(std::move(work));
    } else {
        work();
    }
}

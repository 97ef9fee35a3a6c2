/*
 * Guards the relaunch of the app with one atomic flag. Request claims the flag, checks for an
 * activity and posts the relaunch to the UI thread, where its outcome decides whether the flag
 * stays set. A missing launch intent or an exception clears it.
 */
#include "game/diagnostics/AndroidAppRestarter.h"

#include "engine/device/Android.h"
#include "engine/text/TimeText.h"

using namespace engine;

namespace {

std::atomic<bool> restartRequested = false;

/// Runs the step with the request marked pending; it stays pending only if the step returns true.
bool KeepsRequest(const std::function<bool()>& step) {
    try {
        restartRequested = step();
    } catch (const std::exception& error) {
        Log::Exception(error);
        restartRequested = false;
    }
    return restartRequested;
}

/// Whether the process is about to end.
bool Relaunch(bool isNewProcess) {
    if (!Android::HasLaunchIntent()) {
        Log::Error("[AndroidAppRestarter] Launch intent is null.");
        return false;
    }
    Android::Relaunch(std::to_string((Time::Utc() - EarliestTime).count()), isNewProcess);
    // A soft restart gives false, which clears the flag in a process that may live on, so that
    // another restart can be requested later.
    return isNewProcess;
}

bool Request(bool isNewProcess) {
    // Sets the flag and reads its old value in one step, so of two simultaneous callers only one
    // gets past.
    if (restartRequested.exchange(true)) {
        Log::Warning("[AndroidAppRestarter] Restart already requested.");
        return false;
    }
    return KeepsRequest([isNewProcess] {
        if (!Android::HasActivity()) {
            Log::Error("[AndroidAppRestarter] currentActivity is null.");
            return false;
        }
        Android::RunOnUiThread([isNewProcess] { KeepsRequest([isNewProcess] { return Relaunch(isNewProcess); }); });
        return true;
    });
}

}  // namespace

bool AndroidAppRestarter::RestartSoft() { return Request(false); }
bool AndroidAppRestarter::RestartHard() { return Request(true); }

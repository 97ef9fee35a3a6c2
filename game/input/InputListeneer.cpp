/*
 * Stores the latest input records and passes changes on to the game. A source calls the setters,
 * each of which publishes to its own channel, and readers either poll the last record or subscribe
 * to its event. All of it lives in one process-wide state, so subscriptions don't depend on which
 * source is present. Only the menu keys are filtered on the way, by a count of blockers.
 */
#include "game/input/InputListeneer.h"

#include "engine/frame/Time.h"

using engine::Event;

namespace {

template <class Record>
struct Channel {
    Record last;
    Event<const Record&> changed;

    void Publish(const Record& record) {
        // A button held without change raises one event, not one per frame.
        if (record == last) return;
        // Stored before the event, so handlers that read the last record get the new one.
        last = record;
        changed.RaiseGuarded("[InputListeneer]", last);
    }
};

struct State {
    InputListeneer* instance = nullptr;
    Channel<InputMotion> motion;
    Channel<InputRotation> rotation;
    Channel<InputWeapons> weapons;
    Channel<InputMainControol> mainControol;
    Channel<InputEnvironment> environment;
    Event<PlayerInputType, bool> switched;
    int menuKeyBlockers = 0;
    int64_t menuKeysFreedIn = -1;  ///< the frame
};

State& Get() {
    // Never destroyed, so it can still be used while other statics are torn down at exit.
    static auto& state = *new State;
    return state;
}

}  // namespace

InputListeneer* InputListeneer::Instance() { return Get().instance; }

const InputMotion& InputListeneer::InputMotion() { return Get().motion.last; }
const InputRotation& InputListeneer::InputRotation() { return Get().rotation.last; }
const InputWeapons& InputListeneer::InputWeapons() { return Get().weapons.last; }
const InputMainControol& InputListeneer::InputMainControol() { return Get().mainControol.last; }
const InputEnvironment& InputListeneer::InputEnvironment() { return Get().environment.last; }

Event<const InputMotion&>& InputListeneer::OnUpdateInputMotion() { return Get().motion.changed; }
Event<const InputRotation&>& InputListeneer::OnUpdateInputRotation() { return Get().rotation.changed; }
Event<const InputWeapons&>& InputListeneer::OnUpdateInputWeapons() { return Get().weapons.changed; }
Event<const InputMainControol&>& InputListeneer::OnUpdateMainControol() { return Get().mainControol.changed; }
Event<const InputEnvironment&>& InputListeneer::OnUpdateEnvironment() { return Get().environment.changed; }
Event<PlayerInputType, bool>& InputListeneer::OnSwitchActiveInputEvent() { return Get().switched; }

void InputListeneer::SwitchActiveInput(PlayerInputType type, bool enabled) { Get().switched.Raise(type, enabled); }
void InputListeneer::BlockMenuKeys(bool blocked) {
    // A count and not a flag: with two overlays open, closing one leaves 1, and the keys stay
    // blocked. Each call with true needs exactly one with false.
    Get().menuKeyBlockers += blocked ? 1 : -1;
    if (!blocked) Get().menuKeysFreedIn = engine::Time::FrameCount();
}
bool InputListeneer::AreMenuKeysBlocked() {
    // The key that closes an overlay must not reach what lies below in the same frame.
    return Get().menuKeyBlockers > 0 || Get().menuKeysFreedIn == engine::Time::FrameCount();
}
void InputListeneer::Init() { Get().instance = this; }

// Inside the class, the plain name means the static getter, so the record type needs the leading
// colons.
void InputListeneer::SetInputMotion(const ::InputMotion& input) { Get().motion.Publish(input); }
void InputListeneer::SetInputRotation(const ::InputRotation& input) { Get().rotation.Publish(input); }
void InputListeneer::SetInputWeapons(const ::InputWeapons& input) { Get().weapons.Publish(input); }
void InputListeneer::SetInputMainControol(const ::InputMainControol& input) {
    // Publishes an empty record instead of skipping the call. Otherwise a key that was down when
    // the block began would go on reading as pressed. The block takes effect with the source's
    // next call, not at once.
    Get().mainControol.Publish(AreMenuKeysBlocked() ? ::InputMainControol{} : input);
}
void InputListeneer::SetInputEnvironment(const ::InputEnvironment& input) { Get().environment.Publish(input); }

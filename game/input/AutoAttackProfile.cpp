/*
 * Holds the auto-attack settings, the index of the current entry and the active flag, and tells
 * subscribers when the flag or the index is set. Both setters store the new value before they call
 * Notify, so handlers already read the new state. Notify also tidies the subscriber list as it
 * goes.
 */
#include "game/input/AutoAttackProfile.h"

void AutoAttackProfile::SetActive(bool isActive) {
    _isActive = isActive;
    Notify("SetActive");
}

void AutoAttackProfile::ActivateProfile(int index) {
    _current = Select(index);
    Notify("ActivateProfile");
}

void AutoAttackProfile::SetSettings(std::vector<AutoAttackSettings> settings) {
    _settings = std::move(settings);
    // The old index may lie beyond the new list, and CurrentSettings reads the entry without a
    // range check.
    _current = 0;
}

// Returns an index that is valid unless the list is empty. With one entry, 1 quietly becomes 0,
// while 2 becomes 0 with an error in the log.
size_t AutoAttackProfile::Select(int index) const {
    if (_settings.empty()) return 0;
    if (index < 0) {
        engine::Log::Error("Index was less than 0");
        return 0;
    }
    if (size_t(index) < _settings.size()) return index;
    // Weapons ask for the second entry when they aim, also where one entry serves both.
    if (index != 1) engine::Log::Error("Index exceeds available settings");
    return _settings.size() - 1;
}

void AutoAttackProfile::UnsubscribeOnSwitch(engine::Component& owner) {
    std::erase_if(_onSwitch, [&](const Subscriber& subscriber) { return subscriber.owner == engine::Ref(owner); });
}

std::string AutoAttackProfile::Describe(const Subscriber& subscriber) const {
    const auto& [owner, type, method, handler] = subscriber;
    return fmt::format("subscriber={0}({1}, destroyed={2}).{1}.{3}, active={4}, settingsCount={5}, currentIndex={6}",
                       owner ? owner->Object().name : "<destroyed>", type, !owner, method, _isActive, _settings.size(),
                       _current);
}

void AutoAttackProfile::Notify(std::string_view reason) {
    // Walks a copy, since handlers may subscribe or unsubscribe and the removal below changes the
    // list. A subscriber removed during the round is therefore still called in it.
    for (const Subscriber& subscriber : std::vector(_onSwitch)) {
        try {
            if (subscriber.owner) {
                subscriber.handler();
                continue;
            }
            engine::Log::Warning("[AutoAttackProfile] {}: removed destroyed OnSwitch subscriber. {}", reason,
                                 Describe(subscriber));
        } catch (const std::exception& error) {
            engine::Log::Error("[AutoAttackProfile] {}: OnSwitch subscriber failed and was removed. {}, exception={}",
                               reason, Describe(subscriber), error.what());
        }
        // Reached only for a destroyed owner or after an exception. Owner and method together
        // identify an entry, so the owner's subscriptions for other methods stay.
        std::erase_if(_onSwitch, [&](const Subscriber& other) {
            return other.owner == subscriber.owner && other.method == subscriber.method;
        });
    }
}

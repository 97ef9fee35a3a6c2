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
    _current = 0;
}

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

void AutoAttackProfile::Notify(std::string_view reason) {
    OnSwitch.RaiseDropping(
        fmt::format("[AutoAttackProfile] {}: OnSwitch subscriber failed and was removed. active={}, settingsCount={}, "
                    "currentIndex={}",
                    reason, _isActive, _settings.size(), _current),
        *this);
}

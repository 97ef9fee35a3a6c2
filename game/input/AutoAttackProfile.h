// Auto-attack settings for touch screens: one set per aiming mode, one of them active.
#pragma once

#include "engine/core/TypeName.h"
#include "engine/scene/SceneObject.h"
#include "game/base/inhouse/MinMax.h"

#include <boost/describe/class.hpp>

#include <vector>

class AutoAttackProfile {
public:
    /// Distances are in metres, times in seconds.
    struct AutoAttackSettings {
        MinMax distance;           ///< to the target: Min from the camera, Max from where the shot starts
        float magnetDistance = 0;  ///< from the view ray to the target
        float duration = 0;        ///< how long a target must stay in reach before the first press
        float clickInterwal = 0;   ///< between two taps
        bool isHoldMode = false;   ///< the button is held instead of tapped
    };

    AutoAttackProfile() = default;
    /// A copy has the same settings, but starts inactive and without listeners.
    AutoAttackProfile(const AutoAttackProfile& other) : _settings(other._settings) {}
    AutoAttackProfile& operator=(const AutoAttackProfile& other) {
        SetSettings(other._settings);
        return *this;
    }

    bool IsActive() const { return _isActive && !_settings.empty(); }
    const std::vector<AutoAttackSettings>& Settings() const { return _settings; }
    /// All zero when there are none.
    AutoAttackSettings CurrentSettings() const {
        return _settings.empty() ? AutoAttackSettings{} : _settings[_current];
    }

    /// Weapons that never call this never attack by themselves.
    void SetActive(bool isActive);
    void ActivateProfile(int index);
    /// Selects the first entry without notifying listeners.
    void SetSettings(std::vector<AutoAttackSettings> settings);

    /// Called after each SetActive and ActivateProfile. A handler that throws, or whose component is destroyed, is
    /// removed and logged; the others still run.
    template <class Owner>
    void SubscribeOnSwitch(Owner& owner, std::string method, std::function<void()> handler) {
        _onSwitch.push_back(
            {owner, std::string(engine::ShortTypeName<Owner>()), std::move(method), std::move(handler)});
    }
    void UnsubscribeOnSwitch(engine::Component& owner);

private:
    struct Subscriber {
        engine::Ref<engine::Component> owner;
        std::string type, method;
        std::function<void()> handler;
    };

    std::string Describe(const Subscriber& subscriber) const;
    size_t Select(int index) const;
    void Notify(std::string_view reason);

    std::vector<Subscriber> _onSwitch;
    bool _isActive = false;
    size_t _current = 0;
    std::vector<AutoAttackSettings> _settings;
};
BOOST_DESCRIBE_STRUCT(MinMax, (), (Min, Max))
BOOST_DESCRIBE_STRUCT(AutoAttackProfile::AutoAttackSettings, (),
                      (distance, magnetDistance, duration, clickInterwal, isHoldMode))

// Marks this device as a tester's, and holds what is different there. The mark outlives restarts and changes of the
// account. Changes belong to the main thread.
#pragma once

#include "engine/core/Event.h"

#include <boost/describe/enum.hpp>

#include <string>
#include <string_view>

/// The numbers are stored.
enum class TesterState {
    Undecided = -1,  ///< never asked; the list of testers' devices may decide
    Off = 0,         ///< taken off this device
    On = 1,
};
BOOST_DESCRIBE_ENUM(TesterState, Undecided, Off, On)

enum class TesterSetting {
    PasswordFree,            ///< the testers' window opens without its password
    CloudLog,                ///< the log goes to the testers' server
    ThirdPartyAnalyticsOff,  ///< outside analytics services hear nothing of this device
};
BOOST_DESCRIBE_ENUM(TesterSetting, PasswordFree, CloudLog, ThirdPartyAnalyticsOff)

class TesterMode {
public:
    /// Safe from any thread once the app was launched, as is State.
    static bool IsOn() { return State() == TesterState::On; }
    static TesterState State();
    /// The source is for the log.
    static void TurnOn(std::string_view source);
    static void TurnOff();

    /// On from the start on a tester's device, and off on all others.
    static bool Get(TesterSetting setting);
    /// Refused on devices that are no tester's.
    static void Set(TesterSetting setting, bool value);
    /// It was switched off, and is on again after a restart.
    static bool IsUntilRestart(TesterSetting setting);

    /// Off, it lets this device count among the players' in outside analytics.
    static bool Weakens(TesterSetting setting) { return setting == TesterSetting::ThirdPartyAnalyticsOff; }
    static bool HasWeakening();

    static std::string Name(TesterSetting setting);
    static std::string Describe();

    /// After each turn and each change of a setting.
    static engine::Event<>& Changed();

    /// Before anybody subscribes.
    static void LoadAtLaunch();
    static void LogAtLaunch();
};

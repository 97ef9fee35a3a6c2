// Marks this device as a tester's and holds the tester settings. The mark survives restarts and account changes. Modify
// on the main thread only.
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
    ThirdPartyAnalyticsOff,  ///< nothing is sent to third-party analytics
};
BOOST_DESCRIBE_ENUM(TesterSetting, PasswordFree, CloudLog, ThirdPartyAnalyticsOff)

class TesterMode {
public:
    /// Safe from any thread once the app was launched, as are State and Get.
    static bool IsOn() { return State() == TesterState::On; }
    static TesterState State();
    /// The source is for the log.
    static void TurnOn(std::string_view source);
    static void TurnOff();

    /// Defaults to on for a tester's device; always off on others.
    static bool Get(TesterSetting setting);
    /// Refused on non-tester devices.
    static void Set(TesterSetting setting, bool value);
    /// It was switched off, and is on again after a restart.
    static bool IsUntilRestart(TesterSetting setting);

    /// Whether turning it off makes this device count as a player in third-party analytics.
    static bool Weakens(TesterSetting setting) { return setting == TesterSetting::ThirdPartyAnalyticsOff; }
    static bool HasWeakening();

    static std::string Name(TesterSetting setting);
    static std::string Describe();

    /// Raised whenever the mode or a setting changes.
    static engine::Event<>& Changed();

    /// Before anybody subscribes.
    static void LoadAtLaunch();
    static void LogAtLaunch();
};

// Keeps outside analytics services quiet on the devices of testers, and wakes them up again. It doesn't know the
// services: the owner of each asks at its start, and leaves a switch here.
#pragma once

#include "engine/text/EnumNames.h"

#include <functional>
#include <optional>

class ThirdPartyAnalytics {
public:
    enum class Sdk { Firebase, AppMetrica, AppsFlyer };
    BOOST_DESCRIBE_NESTED_ENUM(Sdk, Firebase, AppMetrica, AppsFlyer)

    /// True stops the service, false lets it run again.
    using Switch = std::function<void(bool off)>;

    /// While this is true nothing is sent to any of them.
    static bool Off();
    /// In which state a service is to start: stopped, expressly running after it was stopped, or as it likes.
    static std::optional<bool> Wanted(Sdk sdk);
    /// The state that it has started in.
    static void Started(Sdk sdk, std::optional<bool> off);
    /// Takes the place of an earlier switch, and is used at once when the service is in the wrong state.
    static void Register(Sdk sdk, Switch setter);

    static void SubscribeAtLaunch();
};

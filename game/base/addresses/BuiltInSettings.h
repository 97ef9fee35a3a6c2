// Settings that were chosen when the app was built.
#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"

/// Loads the named asset and keeps it for the process. If the build lacks it, logs `missing` as an error and uses the
/// defaults.
template <class T>
const T& BuiltInSettings(const char* name, const char* missing) {
    static const auto& settings = *new std::shared_ptr<T>([&] {
        if (auto asset = engine::Assets::Find<T>(name)) return asset;
        engine::Log::Error("{}", missing);
        return std::make_shared<T>();
    }());
    return *settings;
}

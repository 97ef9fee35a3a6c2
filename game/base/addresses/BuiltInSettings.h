// Settings that were chosen when the app was built.
#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"

/// The asset of that name, held for the process. When the build has none, `missing` goes to the log as an error, and
/// the defaults hold.
template <class T>
const T& BuiltInSettings(const char* name, const char* missing) {
    static const auto& settings = *new std::shared_ptr<T>([&] {
        if (auto asset = engine::Assets::Find<T>(name)) return asset;
        engine::Log::Error("{}", missing);
        return std::make_shared<T>();
    }());
    return *settings;
}

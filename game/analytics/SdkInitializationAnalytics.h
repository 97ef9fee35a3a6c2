// Tells the analytics how the start of the in-house SDK layer and of Firebase goes. Nothing collects it yet.
#pragma once

#include <cstdint>

namespace Project::Scripts::Analytics::Facades {

class SdkInitializationAnalytics {
public:
    static void FirebaseConfigLoadTimeout(int64_t /*durationMs*/) {}
};

}  // namespace Project::Scripts::Analytics::Facades

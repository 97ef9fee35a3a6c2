// What every event of this run has in common.
#pragma once

#include "engine/crypto/SecureRandom.h"

class AnalyticsContext {
public:
    /// Names this run of the app.
    static const std::string& SessionId() {
        static auto& id = *new std::string(engine::NewGuid());
        return id;
    }
};

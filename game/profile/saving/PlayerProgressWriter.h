// Turns a profile into the document that is stored.
#pragma once

#include <string>

struct PlayerProgress;

class PlayerProgressWriter {
public:
    /// Also puts the profile itself in order.
    static std::string BuildDocumentJson(PlayerProgress& progress);
};

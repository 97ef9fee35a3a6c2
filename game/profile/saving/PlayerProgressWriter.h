// Turns a profile into the document that is stored.
#pragma once

#include <string>

struct PlayerProgress;

class PlayerProgressWriter {
public:
    /// Also normalises the profile itself.
    static std::string BuildDocumentJson(PlayerProgress& progress);
};

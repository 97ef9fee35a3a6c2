// Which version of the remote configuration this build uses.
#pragma once

#include <string>

struct ConfigVersions {
    static constexpr const char* ResourceName = "ConfigVersions";
    static constexpr const char* DefaultVersion = "1.9.0";

    std::string AndroidRu = DefaultVersion;
    std::string AndroidUsa = DefaultVersion;
    // Of web builds; nothing reads them here.
    std::string WebRu = DefaultVersion;
    std::string WebUsa = DefaultVersion;

    static const ConfigVersions& Instance();
    /// Before the first scene.
    static void Preload() { Instance(); }

    static std::string FolderName(const std::string& version, bool android) {
        return "Prodaction_" + version + (android ? "A" : "W");
    }
};

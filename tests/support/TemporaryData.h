// A data folder for one test: empty at first, gone afterwards.
#pragma once

#include "engine/storage/Files.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace engine::test {

class TemporaryData {
public:
    TemporaryData() {
        std::filesystem::remove_all(path);  // a test that was killed may have had the same process id
        SetDataFolder(path);
    }
    TemporaryData(const TemporaryData&) = delete;
    ~TemporaryData() { std::filesystem::remove_all(path); }

    /// What a killed process would leave behind.
    std::string Preferences() const { return ReadFile(path / "preferences.json").value_or(""); }

    const std::filesystem::path path = testing::TempDir() + "halvex-" + std::to_string(getpid());
};

}  // namespace engine::test

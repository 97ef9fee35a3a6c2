// Keeps one record on this device, for games that have no save of their own. This one has: see game/profile.
#pragma once

#include "engine/json/Records.h"
#include "engine/tasks/Task.h"
#include "game/sdk/BuildType.h"

#include <optional>

namespace Tessaro {

struct PlayerData {};
BOOST_DESCRIBE_STRUCT(PlayerData, (), ())

class SaveSystem {
public:
    explicit SaveSystem(BuildType buildType) : _isCloudSaveAvailable(buildType == BuildType::GamePush) {}

    /// Loads the player's data.
    engine::Task<> Init();
    /// None before Init.
    const std::optional<Tessaro::PlayerData>& PlayerData() const { return _playerData; }
    bool IsCloudSaveAvailable() const { return _isCloudSaveAvailable; }

    /// A fresh record when none was saved, or none that can be read.
    template <class T>
    engine::Task<T> LoadAsync() const {
        const std::string text = co_await Read();
        co_return IsValidJson(text) ? engine::ReadRecord<T>(text, {}) : T{};
    }
    template <class T>
    void Save(const T& data) {
        Write(engine::WriteRecord(data, {}));
    }

    /// Accepts a non-empty object or an array. Logs what is wrong.
    static bool IsValidJson(const std::string& jsonString);

private:
    static engine::Task<std::string> Read();
    static void Write(const std::string& json);

    const bool _isCloudSaveAvailable;
    std::optional<Tessaro::PlayerData> _playerData;
};

}  // namespace Tessaro

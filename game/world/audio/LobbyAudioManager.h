// Loads the music of the lobby, and lets it play as long as this lives.
#pragma once

#include "engine/assets/AssetHandle.h"
#include "game/world/audio/MusicEnvironment.h"

class LobbyAudioManager : public engine::Component {
public:
    static constexpr const char* MusicAddress = "LobbyMusic";

    // Set by the scene
    engine::Ref<MusicEnvironment> _environment;

    /// As a WAV file in the data folder.
    static void SaveAudioClip(const engine::AudioClip& clip, const std::string& filename);

    void OnStart() override { Play().Forget(); }
    void OnDestroy() override;

private:
    engine::Task<> Play();

    engine::AssetHandle<const engine::AudioClip> _music;
};

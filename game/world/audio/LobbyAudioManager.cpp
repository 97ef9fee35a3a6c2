/*
 * Play loads the lobby clip, waits for its sample data and hands it to the environment's sources.
 * Until OnDestroy, the handle in _music holds the asset they play from.
 */
#include "game/world/audio/LobbyAudioManager.h"

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/storage/Files.h"
#include "game/world/audio/WavUtility.h"

using namespace engine;

Task<> LobbyAudioManager::Play() {
    _music = Assets::Load(AssetReference<const AudioClip>(MusicAddress));
    co_await _music;
    if (auto error = _music.Error()) Log::Exception(error, "The music of the lobby was not loaded");
    const AudioClipPtr clip = _music.Result();
    if (!clip) co_return;
    clip->Load();
    // The wait ends on failure as well as on success, so the state has to be tested again
    // afterwards.
    co_await WaitUntil([clip] { return clip->GetLoadState() != AudioClip::LoadState::Loading; }, LifetimeToken());
    if (clip->GetLoadState() == AudioClip::LoadState::Failed) {
        Log::Error("Error loading lobby music audio data");
    } else {
        _environment->Play(clip);
    }
}

void LobbyAudioManager::SaveAudioClip(const AudioClip& clip, const std::string& filename) {
    // Only the last part of the name is used: "a/b.wav" is written as "b.wav".
    const auto path = DataFolder() / std::filesystem::path(filename).filename();
    WriteFile(path, WavUtility::FromAudioClip(clip));
    Log::Info("Файл сохранён по пути: {}", path.string());
}

void LobbyAudioManager::OnDestroy() {
    // The sources let go of the clip before its handle is released.
    if (_environment) _environment->Stop();
    _music.Release();
}

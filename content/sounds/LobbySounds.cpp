/*
 * Sets up the lobby's sounds as two separate scene objects: one holds the breeze, the bird calls
 * and the running water, the other the music.
 */
#include "content/sounds/LobbySounds.h"

#include "content/sounds/Ambience.h"
#include "content/sounds/GameMixer.h"
#include "game/world/audio/LobbyAudioManager.h"

using namespace engine;

namespace {

// The source gets no clip here. LobbyMusic registers the tune under the address that
// LobbyAudioManager declares.
void AddMusic() {
    SceneObject& music = SceneObject::Create("Music");
    AudioSource& source = Content::AddSource(music, AudioMixerGroupType::Music);
    source.loop = true;
    source.volume = 0.35f;
    auto& environment = music.Add<MusicEnvironment>();
    environment._audios = {music.Add<AudioSourceProxy>()};
    music.Add<LobbyAudioManager>()._environment = environment;
}

}  // namespace

void Content::AddLobbySounds() {
    SceneObject& place = SceneObject::Create("Lobby Sounds");
    Ambience::Call birds{.clips = Ambience::Birds(), .pause = {3, 9}};
    for (float side : {-1.f, 1.f}) {
        // Three points, mirrored to the left and the right, give the birds six places to call
        // from.
        birds.points.insert(birds.points.end(), {{side * 13, 4, -8.5f}, {side * 19, 5, -13.5f}, {side * 20, 5, 20.5f}});
    }
    Ambience::Add(place, Ambience::Wind(2200, 0.8f), 0.15f, {birds});
    Ambience::AddLoop(place, {0, 1, 2}, Ambience::RunningWater(), 0.35f, 16);
    AddMusic();
}

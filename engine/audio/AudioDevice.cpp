#include "engine/audio/AudioDevice.h"

#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/frame/AppEvents.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <thread>

namespace engine {

namespace {

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool isPaused = false;
    std::vector<std::shared_ptr<AudioOutput>> ending;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

void Close() {
    State& state = Get();
    state.ending.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(state.context, nullptr));
    alcCloseDevice(std::exchange(state.device, nullptr));
}

void Use(ALCdevice* device) {
    if (!device) {
        Log::Info("No sound device was found; the sound stays off");
        return;
    }
    State& state = Get();
    state.device = device;
    state.context = alcCreateContext(device, nullptr);
    alcMakeContextCurrent(state.context);
    alDistanceModel(AL_NONE);  // AudioSource applies its own rolloff
    AppEvents::Quitting().SubscribeForever(Close);
}

std::shared_ptr<const unsigned> CopyToDevice(const std::vector<float>& samples) {
    std::vector<int16_t> pcm(samples.size());
    std::ranges::transform(samples, pcm.begin(),
                           [](float sample) { return int16_t(std::clamp(sample, -1.0f, 1.0f) * 32767); });
    unsigned buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_MONO16, pcm.data(), ALsizei(pcm.size() * sizeof(int16_t)), AudioClip::SampleRate);
    return {new unsigned(buffer), [](const unsigned* buffer) {
                if (Audio::HasDevice()) alDeleteBuffers(1, buffer);
                delete buffer;
            }};
}

}  // namespace

void Audio::OpenDevice() {
    // Without a sound card only a sound server can work; the other backends would spam stderr. The user's own settings
    // are kept.
    setenv("ALSOFT_LOGLEVEL", "0", false);
    if (!std::filesystem::exists("/dev/snd")) setenv("ALSOFT_DRIVERS", "pipewire,pulse", false);
    // Finding a sound server can be slow.
    std::thread([] {
        ALCdevice* device = alcOpenDevice(nullptr);
        MainThread::Post([device] { Use(device); });
    }).detach();
}

bool Audio::HasDevice() { return Get().context; }
void Audio::SetPaused(bool paused) { Get().isPaused = paused; }
bool Audio::IsPaused() { return Get().isPaused; }

std::shared_ptr<AudioOutput> AudioOutput::Start(AudioClipPtr clip, double time) {
    if (!Audio::HasDevice()) return nullptr;
    constexpr double longest = 2;  // generated within a frame; longer clips join in when ready
    if (clip->length > longest) clip->Load();
    if (clip->GetLoadState() == AudioClip::LoadState::Loading) return nullptr;
    std::erase_if(Get().ending, [](const auto& output) { return !output->IsSounding(); });
    alGetError();
    unsigned channel = 0;
    alGenSources(1, &channel);
    if (alGetError() != AL_NO_ERROR) return nullptr;
    if (!clip->_deviceBuffer) clip->_deviceBuffer = CopyToDevice(clip->Samples());
    alSourcei(channel, AL_BUFFER, ALint(*clip->_deviceBuffer));
    alSourcei(channel, AL_SOURCE_RELATIVE, AL_TRUE);
    auto output = std::make_shared<AudioOutput>(std::move(clip), channel);
    output->Seek(time);
    return output;
}

AudioOutput::~AudioOutput() {
    if (Audio::HasDevice()) alDeleteSources(1, &_channel);
}

void AudioOutput::Set(const Setting& setting) {
    alSourcef(_channel, AL_GAIN, setting.gain);
    alSourcef(_channel, AL_PITCH, setting.pitch);
    alSource3f(_channel, AL_POSITION, setting.direction.x, setting.direction.y, -setting.direction.z);
    alSourcei(_channel, AL_LOOPING, setting.loop);
    ALint state = 0;
    alGetSourcei(_channel, AL_SOURCE_STATE, &state);
    if (setting.isPaused && state == AL_PLAYING) alSourcePause(_channel);
    if (!setting.isPaused && (state == AL_PAUSED || state == AL_INITIAL)) alSourcePlay(_channel);
}

void AudioOutput::Seek(double time) { alSourcef(_channel, AL_SEC_OFFSET, float(time)); }

bool AudioOutput::IsSounding() const {
    ALint state = 0;
    alGetSourcei(_channel, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

void AudioOutput::LetEnd(std::shared_ptr<AudioOutput> output) {
    if (output) Get().ending.push_back(std::move(output));
}

}  // namespace engine

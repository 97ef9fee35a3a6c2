/*
 * Plays clips through OpenAL. The slow work, opening the device and generating samples, runs on
 * threads of its own, which post their results to the main thread, where the shared state is
 * changed. A voice starts only once its clip has a device buffer. When destroyed, it is muted and
 * parked in a list, and a later Start or the shutdown deletes it.
 */
#include "engine/audio/AudioDevice.h"

#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/Time.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <thread>

namespace engine {

namespace {

/// A voice that was stopped.
struct Silenced {
    // Keeps the buffer alive, since the channel is still attached to it.
    AudioClipPtr clip;
    unsigned channel;
    // The earliest time for deletion, on the clock of Time::Real().
    double deletion;
};

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool isPaused = false;
    // Voices without another owner that play to their end. Start removes those that have stopped.
    std::vector<std::shared_ptr<AudioOutput>> ending;
    std::vector<Silenced> silenced;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

void DeleteSilenced(double time) {
    std::erase_if(Get().silenced, [time](const Silenced& voice) {
        if (time < voice.deletion) return false;
        // The channel goes before its clip, because OpenAL refuses to delete a buffer that a
        // source still uses.
        alDeleteSources(1, &voice.channel);
        return true;
    });
}

void Close() {
    State& state = Get();
    // The order matters: destroying these voices adds them to the silenced ones, which the next
    // line deletes regardless of their time, while the context still exists.
    state.ending.clear();
    DeleteSilenced(std::numeric_limits<double>::infinity());
    alcMakeContextCurrent(nullptr);
    // Clearing the pointer makes HasDevice() false, so voices and buffers destroyed later make no
    // OpenAL calls.
    alcDestroyContext(std::exchange(state.context, nullptr));
    alcCloseDevice(std::exchange(state.device, nullptr));
}

/// OpenAL reads the settings beside the program last. A player's own should win, so it reads those once more.
void PreferOwnSettings() {
    const auto variable = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
    const std::string home = variable("HOME"), config = variable("XDG_CONFIG_HOME");
    for (const std::string& own : {(config.empty() ? home + "/.config" : config) + "/alsoft.conf", home + "/.alsoftrc",
                                   std::string("/etc/openal/alsoft.conf")}) {
        // With an error code, a path that cannot be examined counts as absent instead of throwing.
        std::error_code unreadable;
        // Does not overwrite, so the first file that exists wins, and a value already in the
        // environment wins over all of them.
        if (std::filesystem::exists(own, unreadable)) setenv("ALSOFT_CONF", own.c_str(), false);
    }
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

std::vector<int16_t> ToPcm(const std::vector<float>& samples) {
    std::vector<int16_t> pcm(samples.size());
    // Clamped first, as a larger value would not fit: 1.5 becomes 32767, and 0.5 becomes 16383.
    std::ranges::transform(samples, pcm.begin(),
                           [](float sample) { return int16_t(std::clamp(sample, -1.0f, 1.0f) * 32767); });
    return pcm;
}

std::shared_ptr<const unsigned> CopyToDevice(const std::vector<int16_t>& pcm) {
    unsigned buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_MONO16, pcm.data(), ALsizei(pcm.size() * sizeof(int16_t)), AudioClip::SampleRate);
    // The clip may outlive the device, in which case only the number is freed.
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
    PreferOwnSettings();
    // Finding a sound server can be slow.
    std::thread([] {
        ALCdevice* device = alcOpenDevice(nullptr);
        MainThread::Post([device] { Use(device); });
    }).detach();
}

bool Audio::HasDevice() { return Get().context; }
void Audio::SetPaused(bool paused) { Get().isPaused = paused; }
bool Audio::IsPaused() { return Get().isPaused; }

void AudioClip::Load() const {
    // Each clip is generated at most once, and a failed one is not retried. Without a device it
    // stays Unloaded, so a later call can still load it.
    if (_loadState != LoadState::Unloaded || !Audio::HasDevice()) return;
    _loadState = LoadState::Loading;
    // The captured pointer keeps the clip alive until the thread and its posted result are done.
    std::thread([clip = shared_from_this()] {
        std::vector<int16_t> pcm;
        try {
            pcm = ToPcm(clip->Samples());
        } catch (const std::exception& error) {
            Log::Exception(error, clip->name);
        }
        // Samples() returns at least one sample, so empty data here means that generating them
        // threw.
        MainThread::Post([clip, pcm = std::move(pcm)] {
            if (!pcm.empty()) clip->_deviceBuffer = CopyToDevice(pcm);
            clip->_loadState = pcm.empty() ? LoadState::Failed : LoadState::Loaded;
        });
    }).detach();
}

std::shared_ptr<AudioOutput> AudioOutput::Start(AudioClipPtr clip, double time) {
    // The first start of an unloaded clip only sets off the loading and returns null; a later call
    // can succeed.
    clip->Load();
    if (!clip->_deviceBuffer || !Audio::HasDevice()) return nullptr;
    if (time >= clip->length) return nullptr;  // the device would begin anew
    std::erase_if(Get().ending, [](const auto& output) { return !output->IsSounding(); });
    DeleteSilenced(Time::Real());
    // Clears any older error, so that the check below concerns only the new channel.
    alGetError();
    unsigned channel = 0;
    alGenSources(1, &channel);
    if (alGetError() != AL_NO_ERROR) return nullptr;
    alSourcei(channel, AL_BUFFER, ALint(*clip->_deviceBuffer));
    // Positions count from the listener, so a zero direction is heard without any panning.
    alSourcei(channel, AL_SOURCE_RELATIVE, AL_TRUE);
    auto output = std::make_shared<AudioOutput>(std::move(clip), channel);
    // The voice is positioned but silent until the first Set() plays it.
    output->Seek(time);
    return output;
}

AudioOutput::~AudioOutput() {
    if (!Audio::HasDevice()) return;
    // The device turns it down smoothly over some 12 ms. Deleting it right now would click.
    alSourcef(_channel, AL_GAIN, 0);
    // Deleted by the first Start() at least 0.1 s later: a voice destroyed at 10.0 goes at 10.1 or
    // after.
    Get().silenced.push_back({std::move(_clip), _channel, Time::Real() + 0.1});
}

void AudioOutput::Set(const Setting& setting) {
    alSourcef(_channel, AL_GAIN, setting.gain);
    alSourcef(_channel, AL_PITCH, setting.pitch);
    // By default OpenAL looks along negative z, hence the flipped sign.
    alSource3f(_channel, AL_POSITION, setting.direction.x, setting.direction.y, -setting.direction.z);
    alSourcei(_channel, AL_LOOPING, setting.loop);
    ALint state = 0;
    alGetSourcei(_channel, AL_SOURCE_STATE, &state);
    if (setting.isPaused && state == AL_PLAYING) alSourcePause(_channel);
    // Playing a source that already plays would restart it, so only a new or paused one is played.
    // A stopped one has reached its end and stays silent.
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

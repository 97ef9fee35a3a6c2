/*
 * Configures audio sources from clip settings and plays them. A setting with several clips is
 * first narrowed to one with a single clip. That one either goes to PlayClip, which uses the
 * component's own two sources, or is written into another source by SetInAudio. Both ways draw a
 * random pitch, and both can have GenerateCurve build the volume falloff.
 */
#include "game/audio/AudioPlayer.h"

#include "engine/math/Random.h"
#include "game/audio/AudioSourceProxy.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

using namespace engine;

// A range of 0.1 gives a pitch between 0.9 and 1.1; 0 leaves it at 1.
static float ChancePitch(float range) { return 1 + Random::Shared().Range(-range, range); }

static std::string NameOf(const AudioClipPtr& clip) { return clip ? clip->name : "None"; }

template <class Setting>
static std::string Describe(const Setting& setting) {
    return fmt::format("Volume {}\nPitchRange {}\nDistance {}\nCurve {}\n", setting.volume, setting.pitchRange,
                       setting.distance, setting.curve.keys.size());
}

std::string AudioPlayer::AudioClipSetting::ToString() const {
    return fmt::format("Clip {}\n", NameOf(clip)) + Describe(*this);
}

std::string AudioPlayer::AudioMultiClipsSetting::ToString() const {
    std::vector<std::string> names;
    for (const auto& each : clips) names.push_back(NameOf(each));
    return fmt::format("Clips: {}\n", fmt::join(names, " | ")) + Describe(*this);
}

AudioPlayer::AudioClipSetting AudioPlayer::AudioMultiClipsSetting::GetAudioClipSetting() const {
    // The integer range excludes its upper end, so three clips give an index from 0 to 2. The list
    // must not be empty, since at() throws for an index outside it.
    return {clips.at(Random::Shared().Range(0, int(clips.size()))), volume, pitchRange, distance, curve};
}

void AudioPlayer::AudioClipSetting::SetInAudio(AudioSource& source) const {
    source.pitch = ChancePitch(pitchRange);
    source.volume = volume;
    source.clip = clip;
    source.maxDistance = distance;
    // GenerateCurve sets the mode, the curve and the maximum distance itself, so nothing is left
    // to do after it.
    if (curve.keys.empty()) return GenerateCurve(source, distance);
    source.rolloffMode = RolloffMode::Custom;
    source.customRolloff = curve;
}

void AudioPlayer::AudioClipSetting::SetInAudio(AudioSourceProxy& proxy) const {
    SetInAudio(proxy.AudioSource());
    // The volume is already set, but written directly; setting it again through the proxy raises
    // OnChangeVolume.
    proxy.SetVolume(volume);
}

void AudioPlayer::PlayClip(const AudioClipSetting& setting, bool oneShot) {
    if (!setting.clip) return;
    AudioSource& source = oneShot ? *_audioOneShot : *_audio;
    source.pitch = ChancePitch(setting.pitchRange);
    // The curve depends on the distance, so it is rebuilt only when the source holds another one.
    if (source.maxDistance != setting.distance) GenerateCurve(source, setting.distance);
    const BlendMode byDistance = setting.distance > 0 ? BlendMode::Mode3d : BlendMode::Mode2d;
    source.spatialBlend = _forcedBlendMode.value_or(byDistance) == BlendMode::Mode3d ? 1 : 0;
    // The volume goes along as a scale, and the source keeps its own volume and clip.
    if (oneShot) return source.PlayOneShot(setting.clip, setting.volume);
    source.volume = setting.volume;
    source.clip = setting.clip;
    source.Play();
}

void AudioPlayer::GenerateCurve(AudioSource& source, float maxDistance) {
    constexpr int steps = 10;
    source.maxDistance = std::max(source.minDistance, maxDistance);
    source.rolloffMode = RolloffMode::Custom;
    source.customRolloff = {};
    const float end = source.maxDistance, scale = std::log10(end + 1);
    for (int i = 0; i <= steps; ++i) {
        // Close to the source, where the volume changes fast, the keys are close too.
        const float distance = std::pow(float(i) / steps, 2.5f) * end;
        // The volume falls from 1 at the source to 0 at the end. With an end of 100, key 5 lies at
        // about 17.7 and has a volume of about 0.37. An end of 0 makes the scale 0, which must not
        // be divided by.
        const float volume = scale > 0 ? std::clamp(1 - std::log10(distance + 1) / scale, 0.f, 1.f) : 0;
        source.customRolloff.keys.push_back({.time = distance, .value = volume, .inWeight = 0, .outWeight = 0});
    }
}

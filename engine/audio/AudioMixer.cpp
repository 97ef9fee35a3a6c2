/*
 * Holds the mixer groups in a flat list, linked to their parents by pointer. Volumes are stored in
 * decibels and turned into a gain on each request, so a change to a parent reaches its children at
 * once.
 */
#include "engine/audio/AudioMixer.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

// Gains multiply up the tree: -20 dB is 0.1, and under a parent at -20 dB it becomes 0.01.
float AudioMixerGroup::Gain() const { return std::pow(10.0f, _decibels / 20) * (_parent ? _parent->Gain() : 1); }

AudioMixer& AudioMixer::Add(std::string path, std::string volumeParameter) {
    std::shared_ptr<AudioMixerGroup> parent;
    if (size_t end = path.rfind('/'); end != std::string::npos) {
        // Everything before the last slash names the parent, which must have been added earlier.
        parent = Find(std::string_view(path).substr(0, end));
        if (!parent) throw std::invalid_argument("There is no mixer group for " + path + " to stand in");
    }
    _groups.emplace_back(new AudioMixerGroup(std::move(path), std::move(volumeParameter), std::move(parent)));
    return *this;
}

AudioMixerGroupPtr AudioMixer::FindGroup(std::string_view path) const { return Find(path); }

std::shared_ptr<AudioMixerGroup> AudioMixer::Find(std::string_view path) const {
    auto group = std::ranges::find(_groups, path, [](const auto& group) { return std::string_view(group->path); });
    return group == _groups.end() ? nullptr : *group;
}

AudioMixerGroup* AudioMixer::Exposed(std::string_view parameter) const {
    for (const auto& group : _groups) {
        // An empty name marks a group as not exposed, so it must not match. Of several groups with
        // one name, the first added wins.
        if (!parameter.empty() && group->volumeParameter == parameter) return group.get();
    }
    return nullptr;
}

bool AudioMixer::SetFloat(std::string_view parameter, float decibels) {
    AudioMixerGroup* group = Exposed(parameter);
    if (group) group->_decibels = decibels;
    return group;
}

std::optional<float> AudioMixer::GetFloat(std::string_view parameter) const {
    AudioMixerGroup* group = Exposed(parameter);
    return group ? std::optional(group->_decibels) : std::nullopt;
}

}  // namespace engine

// A tree of mixer groups that sounds are routed through. Each group may expose its volume, in decibels, under a name.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AudioMixerGroup {
public:
    const std::string path;             ///< such as "Master/Music"
    const std::string volumeParameter;  ///< empty: not exposed

    /// The gain of every sound in the group, including that of its parent groups.
    float Gain() const;

private:
    friend class AudioMixer;
    AudioMixerGroup(std::string path, std::string volumeParameter, std::shared_ptr<AudioMixerGroup> parent)
        : path(std::move(path)), volumeParameter(std::move(volumeParameter)), _parent(std::move(parent)) {}

    std::shared_ptr<AudioMixerGroup> _parent;
    float _decibels = 0;
};

using AudioMixerGroupPtr = std::shared_ptr<const AudioMixerGroup>;

class AudioMixer {
public:
    explicit AudioMixer(std::string name) : name(std::move(name)) {}

    const std::string name;

    /// "Master/Music" is a child of "Master", which must exist.
    AudioMixer& Add(std::string path, std::string volumeParameter = "");
    /// Null when there is none.
    AudioMixerGroupPtr FindGroup(std::string_view path) const;

    /// Return false and nullopt when no group exposes this name.
    bool SetFloat(std::string_view parameter, float decibels);
    std::optional<float> GetFloat(std::string_view parameter) const;

private:
    std::shared_ptr<AudioMixerGroup> Find(std::string_view path) const;
    AudioMixerGroup* Exposed(std::string_view parameter) const;

    std::vector<std::shared_ptr<AudioMixerGroup>> _groups;
};

}  // namespace engine

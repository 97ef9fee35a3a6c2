// The groups of the game's mixer. The player has a volume for each of the first four.
#pragma once

#include <boost/describe/enum.hpp>

enum class AudioMixerGroupType {
    Master = 0,
    Sound = 1,
    Music = 2,
    Environment = 3,
    EnvironmentAmbient = 4,
    EnvironmentSound = 5,
};
BOOST_DESCRIBE_ENUM(AudioMixerGroupType, Master, Sound, Music, Environment, EnvironmentAmbient, EnvironmentSound)

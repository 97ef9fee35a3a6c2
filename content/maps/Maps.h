// The maps that matches are played on. Each is a scene of its own with its sky and its sounds, laid over the match's.
#pragma once

#include <memory>

struct MapVotingConfig;

namespace Content::Maps {

void Register();

/// All of them, for both modes. An entry's scene key is the map's name.
std::shared_ptr<const MapVotingConfig> VotingConfig();

}  // namespace Content::Maps

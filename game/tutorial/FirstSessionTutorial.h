// The lesson that new players play alone before their first match. There is none to play yet.
#pragma once

#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <memory>

struct TutorialSettings;

enum class TutorialLaunchMode { Auto, Always, Never };
BOOST_DESCRIBE_ENUM(TutorialLaunchMode, Auto, Always, Never)

/// Where the player wants to go from it.
enum class TutorialExit {
    None,  ///< there was none
    Lobby,
    Battle,
};
BOOST_DESCRIBE_ENUM(TutorialExit, None, Lobby, Battle)

/// The decision whether this player gets it, under way.
struct TutorialPreparation {};

class FirstSessionTutorial {
public:
    /// Null when nobody gets it.
    static std::shared_ptr<TutorialPreparation> Prepare(const std::shared_ptr<const TutorialSettings>& /*settings*/,
                                                        TutorialLaunchMode /*mode*/,
                                                        const engine::CancellationToken& /*cancellation*/) {
        return nullptr;
    }
    static engine::Task<TutorialExit> RunAsync(std::shared_ptr<TutorialPreparation> /*preparation*/,
                                               engine::CancellationToken /*cancellation*/) {
        return engine::Task<TutorialExit>::FromResult(TutorialExit::None);
    }
};

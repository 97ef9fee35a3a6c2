// Puts each player into one of two groups of an experiment: the same on every device and at every start.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/text/EnumNames.h"

class ABTestService {
public:
    enum class TestMode {
        Disabled,
        Testing,   ///< the player's id decides
        Accepted,  ///< the experiment is over: everybody gets the group that won
    };
    BOOST_DESCRIBE_NESTED_ENUM(TestMode, Disabled, Testing, Accepted)

    static constexpr int VariantsCount = 2;

    /// Before each resolution; an earlier one ends without a group.
    static void Init();
    /// Finds the group, in Testing once the player is signed in. Nobody has to await it.
    static engine::Task<> Initialization(TestMode mode, int acceptedVariant);
    /// Completes when the group is resolved, successfully or not.
    static engine::Task<> WaitVariant();
    static void Dispose();

    static int GetVariant(std::string_view userId);

    static int Variant();
    static TestMode Mode();
    static bool IsActive() { return Mode() == TestMode::Testing; }
    static bool VariantResolved();
};

// Lets a tester start the next launch as a new player, and go back to the one before, without installing the app anew.
#pragma once

#include <string>

class AccountReset {
public:
    enum class Plan { None = 0, Fresh = 1, Restore = 2 };

    static Plan NextLaunch();
    static void RequestFresh() { SetPlan(Plan::Fresh); }
    static void RequestRestore() { SetPlan(Plan::Restore); }
    static void Cancel() { SetPlan(Plan::None); }
    static void SetPlan(Plan plan);
    static std::string Describe(Plan plan);

    /// The player was made by a fresh start.
    static bool IsAgentAccount();
    /// There is a player to go back to.
    static bool HasOriginal();

    /// Whether settings that come from another installation's backup start a new player in place of the old one.
    static bool BlockBackupRestore();
    static void SetBlockBackupRestore(bool block);

    /// Carries out the plan. Run before the first scene, and so before anybody signs in.
    static void ApplyAtLaunch();
    /// What ApplyAtLaunch did; empty if nothing.
    static const std::string& AppliedThisLaunch();
    /// An id opens its account, so this shows only enough to tell it from others.
    static std::string Masked(const std::string& id);
};

// An in-app test of profile defaults, saving and repair, for testers. Each check logs a line.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

class PlayerProgressDefaultsTest : public engine::Component {
public:
    void RunAll();

    int Passed() const { return _passed; }
    int Failed() const { return _failed; }
    /// Of the last run; empty while one is under way.
    const std::string& LastSummary() const { return _lastSummary; }

private:
    void Check(std::string_view description, bool condition);

    void TestNewPlayerProgress();
    void TestStoredSaveIsNotToppedUpByConstructor();
    void TestMissingFieldKeepsConstructorDefault();
    void TestNormalizeGrantsNothing();
    void TestJsonRoundTripDoesNotGrowLists();
    void TestNormalizeIsIdempotent();
    void TestSelectedSkinMustBeOwned();
    void TestEmptySaveBecomesPlayable();
    void TestMobileControlsRoundTrip();
    void TestMobileControlsNormalize();
    void TestMobileControlsAutoCombatDefaults();
    void TestMobileControlsAutoCombatFromOldSave();
    void TestNewPlayerBuff();
    void TestGameModeLock();

    int _passed = 0;
    int _failed = 0;
    std::string _lastSummary;
};

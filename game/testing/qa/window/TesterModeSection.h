// The first section of the QA window: the tester mode, the cloud log and its bug marks.
#pragma once

#include "engine/input/ScreenKeyboard.h"
#include "game/testing/qa/window/TestWindowGui.h"

class TesterModeSection {
public:
    static constexpr const char* NameControlName = "CloudLogName";

    void Open();
    void Close();
    bool HasKeyboard() const { return _nameKeyboard != nullptr; }
    void Update();
    void Draw(TestWindowGui& ui);

private:
    void DrawForPlayer(TestWindowGui& ui);
    void DrawForTester(TestWindowGui& ui);
    void DrawMarkBug(TestWindowGui& ui);
    void DrawCloudLogDetails(TestWindowGui& ui);
    void DrawCloudLogName(TestWindowGui& ui);
    void MarkBug();
    void ApplyCloudLogName(const std::string& name);

    std::string _cloudLogNameDraft;
    std::string _cloudLogMessage;
    double _markCopiedUntil = 0;
    std::shared_ptr<engine::ScreenKeyboard> _nameKeyboard;
};

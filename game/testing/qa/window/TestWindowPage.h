// What a tester scrolls through in the open QA window: tester mode, launch, testing and profile.
#pragma once

#include "game/testing/qa/window/TesterModeSection.h"

class TestWindowPage {
public:
    /// Called while the window is closed too, so that the FPS is known when it opens.
    void CountFrame();

    void Open();
    void Close() { _testerMode.Close(); }
    bool HasKeyboard() const { return _testerMode.HasKeyboard(); }
    void Update();
    void Draw(TestWindowGui& ui, bool hasTwoColumns);

private:
    void DrawTools(TestWindowGui& ui);
    void DrawLogConsole(TestWindowGui& ui);

    TesterModeSection _testerMode;
    int _frames = 0;
    float _framesSeconds = 0;
    float _fps = 0;
    double _nextMemoryReadTime = 0;
    std::string _memoryText;
    double _logCopiedUntil = 0;
};

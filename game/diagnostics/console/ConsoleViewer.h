// Captures the log for the testers' console. The first instance survives scene loads and also gets the lines that were
// logged before it existed.
#pragma once

#include "engine/scene/Component.h"
#include "game/diagnostics/console/ConsoleLog.h"

class ConsoleViewer : public engine::Component {
public:
    /// Before anything else is launched.
    static void CaptureEarlyLogs();

    /// Null until a scene creates one.
    static engine::Ref<ConsoleViewer> Instance();
    /// Empty without a console.
    static std::filesystem::path CurrentLogFilePath();

    const ConsoleLog& Log() const { return *_log; }
    void FlushLogFile();
    void CopyAllToClipboard();

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override { FlushLogFile(); }
    void OnDestroy() override;

private:
    std::shared_ptr<ConsoleLog> _log;
    double _lastFlushTime = 0;
};

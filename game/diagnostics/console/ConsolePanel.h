// The log on the screen, for testers: the newest lines first, in pages. It is open while its object is active.
#pragma once

#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/Toggle.h"
#include "game/diagnostics/console/ConsoleLog.h"

class ConsolePanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _fpsText;
    engine::Ref<engine::Label> _logText;  ///< truncates overflow
    engine::Ref<engine::Toggle> _log;
    engine::Ref<engine::Toggle> _warning;
    engine::Ref<engine::Toggle> _error;
    engine::Ref<engine::InputField> _inputFieldTextSize;
    engine::Ref<engine::PushButton> _closeButton;
    engine::Ref<engine::PushButton> _upButton;  ///< to newer lines
    engine::Ref<engine::PushButton> _downButton;
    engine::Ref<engine::PushButton> _copyButton;

    /// None in a build without it.
    static engine::Ref<ConsolePanel> Find();

    bool IsOpen() const { return Object().IsActive(); }
    /// On the newest page, which follows the log.
    void Open();
    void Close() { Object().SetActive(false); }

    /// Parses a tester's input; ignores anything but an integer.
    static void SetTextSize(engine::Label& label, const std::string& text);

    void OnCreate() override;
    void OnUpdate() override;

private:
    struct ShownEntry {
        int64_t seq;
        size_t textEnd;  ///< of its message, in the page's text
    };

    void UpdateLogs();
    void ShowOlderPage();
    void ShowNewerPage();
    bool IsShown(engine::LogType type) const;
    std::optional<int64_t> FindOlderPageTop(std::optional<int64_t> firstUnbuilt) const;
    void CopyAll();

    std::vector<ShownEntry> _shown;
    int64_t _seenSeq = -1;               ///< the newest line when the page was built
    std::optional<int64_t> _pageTopSeq;  ///< none: the page follows the log
    std::optional<int64_t> _olderPageTopSeq;
    std::vector<std::optional<int64_t>> _newerPageTops;
    engine::Ref<engine::Label> _copyLabel;
    std::string _copyLabelText;
    double _copyLabelUntil = 0;
};

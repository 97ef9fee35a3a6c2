/*
 * Shows the log as pages of a single text label, newest entry first. UpdateLogs rebuilds the page
 * from a copy of the entries, starting at _pageTopSeq or, if that is empty, at the newest one, and
 * works out where the next older page begins. Going to an older page pushes the present top on a
 * stack and going back pops it, so the way back passes the same tops. While no top is set,
 * OnUpdate rebuilds the page whenever new lines have arrived.
 */
#include "game/diagnostics/console/ConsolePanel.h"

#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"
#include "game/diagnostics/console/ConsoleViewer.h"

#include <ranges>

using engine::LogType;

namespace {

constexpr size_t MaxShownChars = 12000;
// Plain ASCII, so its byte count can be added directly to a count of UTF-16 units.
constexpr std::string_view EntryEnd = "</color>\r\n";
constexpr double CopyFeedbackSeconds = 1.5;
constexpr int MinTextSize = 1, MaxTextSize = 100;

const char* ColorOf(LogType type) {
    switch (type) {
        case LogType::Error:
        case LogType::Exception: return "CD0303";
        case LogType::Warning: return "FFD800";
        default: return "FFFFFF";
    }
}

}  // namespace

engine::Ref<ConsolePanel> ConsolePanel::Find() { return engine::Scenes::FindFirst<ConsolePanel>(true); }

void ConsolePanel::Open() {
    // Clears what an earlier visit left, or the panel would reopen on an old page.
    _pageTopSeq.reset();
    _newerPageTops.clear();
    Object().SetActive(true);
    UpdateLogs();
}

void ConsolePanel::OnCreate() {
    for (const auto& filter : {_log, _warning, _error}) {
        filter->changed.Subscribe(*this, [this](bool) { UpdateLogs(); });
    }
    _inputFieldTextSize->changed.Subscribe(*this, [this](const std::string& text) { SetTextSize(*_logText, text); });
    _closeButton->clicked.Subscribe(*this, [this] { Close(); });
    _upButton->clicked.Subscribe(*this, [this] { ShowNewerPage(); });
    _downButton->clicked.Subscribe(*this, [this] { ShowOlderPage(); });
    _copyButton->clicked.Subscribe(*this, [this] { CopyAll(); });
    _copyLabel = _copyButton->Object().GetInChildren<engine::Label>();
    // Remembered because CopyAll replaces it for a moment; OnUpdate puts it back.
    _copyLabelText = _copyLabel->Text();
}

void ConsolePanel::OnUpdate() {
    const float frame = engine::Time::Delta();
    _fpsText->SetText(std::to_string(frame > 0 ? int(1 / frame) : 0));
    if (engine::Time::Real() >= _copyLabelUntil) _copyLabel->SetText(_copyLabelText);
    const auto console = ConsoleViewer::Instance();
    if (!_pageTopSeq && console && console->Log().LastSeq() != _seenSeq) UpdateLogs();
}

void ConsolePanel::UpdateLogs() {
    const auto console = ConsoleViewer::Instance();
    const auto entries = console ? console->Log().Entries() : std::vector<ConsoleLog::Entry>();
    // The newest entry counts even if the filters hide it; otherwise a hidden line would cause a
    // rebuild in each frame.
    _seenSeq = entries.empty() ? -1 : entries.back().seq;
    _shown.clear();
    std::string page;
    size_t shownChars = 0;
    std::optional<int64_t> firstUnbuilt;
    for (const auto& entry : entries | std::views::reverse) {
        if ((_pageTopSeq && entry.seq > *_pageTopSeq) || !IsShown(entry.type)) continue;
        // Checked before adding, so a page holds at least one matching entry, however long, and
        // can exceed the limit by its last one. The entry noted here has passed the filters, so an
        // older page has something to show.
        if (shownChars >= MaxShownChars) {
            firstUnbuilt = entry.seq;
            break;
        }
        const std::string colored = fmt::format("<color=#{}>{}", ColorOf(entry.type), entry.text);
        shownChars += engine::Utf16Length(colored) + EntryEnd.size();
        page += colored;
        // Taken before the closing tag is added: an entry that loses only its tag or line break
        // does not count as cut off.
        _shown.push_back({entry.seq, page.size()});
        page += EntryEnd;
    }
    _logText->SetText(std::move(page));
    // Has to follow SetText, because it measures how much of the new text the label laid out.
    _olderPageTopSeq = FindOlderPageTop(firstUnbuilt);
    _upButton->SetInteractable(_pageTopSeq.has_value());
    _downButton->SetInteractable(_olderPageTopSeq.has_value());
}

/// The first line that the page cuts off, but never the one it began with.
std::optional<int64_t> ConsolePanel::FindOlderPageTop(std::optional<int64_t> firstUnbuilt) const {
    if (_shown.empty() || !_logText->Overflows()) return firstUnbuilt;
    const size_t end = _logText->LaidOutEnd();
    // With message ends at 100, 210 and 330 and a layout that stops at 250, the third entry is cut
    // and begins the next page.
    auto cut = std::ranges::find_if(_shown, [end](const ShownEntry& entry) { return entry.textEnd > end; });
    // If even the first entry is cut, the next page starts at the second. Starting at the first
    // again would leave the down button stuck on the same page.
    if (cut == _shown.begin()) ++cut;
    return cut == _shown.end() ? firstUnbuilt : cut->seq;
}

bool ConsolePanel::IsShown(LogType type) const {
    switch (type) {
        case LogType::Error:
        case LogType::Exception: return _error->IsOn();
        case LogType::Warning: return _warning->IsOn();
        default: return _log->IsOn();
    }
}

void ConsolePanel::ShowOlderPage() {
    if (!_olderPageTopSeq) return;
    // An empty top is pushed too; popping it returns to the page that follows the log.
    _newerPageTops.push_back(_pageTopSeq);
    _pageTopSeq = _olderPageTopSeq;
    UpdateLogs();
}

void ConsolePanel::ShowNewerPage() {
    _pageTopSeq.reset();
    if (!_newerPageTops.empty()) {
        _pageTopSeq = _newerPageTops.back();
        _newerPageTops.pop_back();
    }
    UpdateLogs();
}

void ConsolePanel::SetTextSize(engine::Label& label, const std::string& text) {
    std::string_view digits = engine::Trim(text);
    // "+20" gives 20. After the clamp below, "500" gives 100 and "0" gives 1.
    if (digits.starts_with('+')) digits.remove_prefix(1);
    const auto size = engine::ParseNumber<int>(digits);
    if (!size) return;
    // Unbounded glyph sizes would use unbounded memory.
    label.SetFontSize(float(std::clamp(*size, MinTextSize, MaxTextSize)));
}

void ConsolePanel::CopyAll() {
    if (const auto console = ConsoleViewer::Instance()) console->CopyAllToClipboard();
    _copyLabel->SetText("OK");
    _copyLabelUntil = engine::Time::Real() + CopyFeedbackSeconds;
}

/*
 * Measures where frame time goes and logs a performance line about every five seconds. Markers in
 * the frame loop write their timings into _frame; each update, CountFrame moves these into the
 * running totals in _window. Once the window is old enough, Report turns it into text, together
 * with memory, processor, heat and display figures, and a new window starts. Install sets this up
 * on an object that outlives scene changes.
 */
#include "game/analytics/probes/PerfProbe.h"

#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/math/Rounding.h"
#include "engine/render/Graphics.h"
#include "engine/render/Quality.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "engine/window/Window.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "game/analytics/probes/MemoryProbe.h"
#include "game/diagnostics/ProcFiles.h"

#include <sys/resource.h>

using namespace engine;

namespace {

constexpr double IntervalSeconds = 5;
// 50 ms, which is 20 fps.
constexpr float SlowFrameSeconds = 0.05f;
// Frames from this length on are counted as stalls and kept out of the averages.
constexpr float StallSeconds = 1;

std::string Milliseconds(double seconds, std::string_view pattern = "0.0") {
    return FormatNumber(seconds * 1000, pattern);
}

std::string DescribePlace() {
    using enum AnalyticsScope;
    const AnalyticsContext& context = AnalyticsContext::Instance();
    const AnalyticsScope scope = AnalyticsScopes::Current();
    // The game mode is added to the place only in these four scopes, and only if the context has
    // one.
    const bool isInMatch = scope == PreMatch || scope == MapLoad || scope == Match || scope == FinishScreen;
    if (!isInMatch || context.matchGameModeWire.empty()) return EnumName(scope);
    return fmt::format("{0} {1}", scope, context.matchGameModeWire);
}

std::string DescribeMemory() {
    const AnalyticsProperties snapshot = MemoryProbe::ReadSnapshot();
    const auto megabytes = [&](const char* label, const char* key) -> std::string {
        // A figure that wasn't read gives an empty string, so its label disappears with it. The
        // shift by 20 turns bytes into whole megabytes, rounded down.
        const auto bytes = snapshot.find(key);
        return bytes == snapshot.end() ? "" : fmt::format("{}{}МБ", label, std::stoll(bytes->second) >> 20);
    };
    // Kilobytes to megabytes. Swap is printed even when there is no figure for it, as 0.
    const int64_t swap = ProcFigures("/proc/self/status").Kilobytes("VmSwap:").value_or(0) >> 10;
    return fmt::format(" |{}{} своп {}МБ{}{}", megabytes(" RSS ", "rss_bytes"), megabytes(" своб ", "avail_mem_bytes"),
                       swap, megabytes(" моно ", "mono_heap_bytes"), megabytes(" java ", "java_heap_used_bytes"));
}

/// Times the frame loop from just before the system `before` to just before `until`. An empty `until` means the end
/// of `lastPhase`.
void Measure(std::string_view firstPhase, std::string_view before, std::string_view lastPhase, std::string_view until,
             const std::string& name, std::function<void(double seconds)> report) {
    // Shared by both markers, so the time stays alive as long as either of them does, well after
    // Measure has returned.
    const auto start = std::make_shared<double>(Time::Real());
    FrameLoop::Add(firstPhase, {"PerfProbe." + name + "Begin", [start] { *start = Time::Real(); }}, before);
    FrameLoop::Add(lastPhase, {"PerfProbe." + name + "End", [start, report] { report(Time::Real() - *start); }}, until);
}

}  // namespace

void PerfProbe::Install() {
    if (DeviceProfile::Current().isBatchMode) return;
    SceneObject& object = SceneObject::Create("[PerfProbe]");
    object.KeepAcrossScenes();
    object.Add<PerfProbe>().InstallMarkers();
}

void PerfProbe::InstallMarkers() {
    const Ref<PerfProbe> self = this;
    // Physics may step several times in a frame or not at all, so this marker adds up and counts,
    // while the ones below store a single value per frame.
    Measure("PhysicsStep", "OnPhysicsStep", "PhysicsStep", "", "FixedStep", [self](double seconds) {
        Frame& frame = self->_frame;
        frame.physics += seconds;
        frame.longestStep = std::max(frame.longestStep, seconds);
        ++frame.steps;
    });
    // Without a window these two markers aren't added, and the render and wait times stay 0.
    if (engine::Window::IsOpen()) {
        Measure("EndOfFrame", "Picture", "EndOfFrame", "Waits", "Picture",
                [self](double seconds) { self->_frame.render = seconds; });
        Measure("EndOfFrame", "Present", "EndOfFrame", "", "Present",
                [self](double seconds) { self->_frame.presentWait = seconds; });
    }
    // Spans the frame from the clock update to the end of the last phase, so the main time
    // includes drawing the picture and waiting for it to be shown.
    Measure("Clocks", "Time", "EndOfFrame", "", "Frame", [self](double seconds) { self->_frame.main = seconds; });
}

void PerfProbe::OnStart() {
    ReportSettingsIfChanged();
    // The baseline for the first report, which gives only the difference from here.
    _counters = ProcessCounters::Read();
    _window = {.start = Time::Real()};
}

void PerfProbe::OnUpdate() {
    CountFrame();
    if (Time::Real() - _window.start < IntervalSeconds) return;
    try {
        ReportSettingsIfChanged();
        Report();
    } catch (const std::exception& error) {
        Log::Warning("[Perf] замер не удался: {}", error.what());
    }
    // Also runs after a failed report, so the next attempt comes a full interval later and not on
    // the next frame.
    _window = {.start = Time::Real()};
}

void PerfProbe::CountFrame() {
    // Takes the timings and leaves an empty record, so the markers start from zero and nothing is
    // counted twice.
    const Frame frame = std::exchange(_frame, {});
    Window& window = _window;
    // The markers' time and the engine's frame time are checked separately, so timedFrames and
    // frames can differ. Each average is divided by its own count.
    if (frame.main < StallSeconds) {
        ++window.timedFrames;
        window.main += frame.main;
        window.presentWait += frame.presentWait;
        window.render += frame.render;
        window.gpu += Graphics::GpuSeconds();
    }
    const float seconds = Time::UnscaledDelta();
    // A stall is counted apart: a single one of 3 s would otherwise pull down the frame rate and
    // hide the worst ordinary frame.
    if (seconds >= StallSeconds) {
        ++window.stalls;
        window.longestStall = std::max<double>(window.longestStall, seconds);
    } else {
        ++window.frames;
        window.frameSeconds += seconds;
        window.worstFrame = std::max<double>(window.worstFrame, seconds);
        window.slowFrames += seconds > SlowFrameSeconds;
    }
    window.steps += frame.steps;
    window.maxStepsPerFrame = std::max(window.maxStepsPerFrame, frame.steps);
    window.physics += frame.physics;
    window.maxPhysicsPerFrame = std::max(window.maxPhysicsPerFrame, frame.physics);
    window.longestStep = std::max(window.longestStep, frame.longestStep);
}

void PerfProbe::ReportSettingsIfChanged() {
    const DeviceProfile& device = DeviceProfile::Current();
    const std::string settings = fmt::format(
        "[Perf] настройки: {}, шаг физики {} мс, догонять не больше {} мс за кадр, vSync {}, ядер {}, ОЗУ {} МБ",
        Graphics::DeviceType(), Milliseconds(Time::FixedDelta(), "0"), Milliseconds(Time::MaxDelta(), "0"),
        engine::Window::VSyncCount(), device.processorCount, device.memoryMegabytes);
    // The exchange stores the new text and returns the old one, so the line is logged again only
    // when a setting has changed, for example vSync.
    if (std::exchange(_settings, settings) != settings) Log::Info("{}", settings);
}

void PerfProbe::Report() {
    std::string line = "[Perf] " + DescribePlace() + DescribeFrames() + DescribeMemory();
    line += DescribeProcess() + " | GC +0";  // there is no garbage collector; log parsers expect the field
    line += DescribeThermal();
    Log::Info("{} | q{} tfr{} {}Гц {}x{} rs{}", line, Quality::Level(), FrameLoop::TargetFrameRate(),
              RoundToInt(engine::Window::RefreshRate()), Screen::Width(), Screen::Height(),
              FormatNumber(Quality::Current().renderScale, "0.00"));
}

std::string PerfProbe::DescribeFrames() const {
    const Window& window = _window;
    // The rate is frames divided by their summed time: 290 frames in 4.9 s give 59. Stalls are in
    // neither number, and a window that holds nothing but stalls shows 0.
    std::string text = fmt::format(" | fps {} худший {}мс >50мс {}/{}",
                                   window.frameSeconds > 0 ? RoundToInt(window.frames / window.frameSeconds) : 0,
                                   RoundToInt(window.worstFrame * 1000), window.slowFrames, window.frames);
    if (window.stalls > 0)
        text += fmt::format(" провалов≥1с {} (до {}с)", window.stalls, FormatNumber(window.longestStall, "0.0"));
    // Stalled frames belong in the divisor, because their physics steps are in the sum: 300 steps
    // over 149 frames and 1 stall give 2.0. CountFrame runs before each report, so the divisor is
    // at least 1.
    text += fmt::format(" | FixedStep шагов/кадр {} (макс {})",
                        FormatNumber(double(window.steps) / (window.frames + window.stalls), "0.0"),
                        window.maxStepsPerFrame);
    if (window.steps > 0) {
        // The first figure is the mean per step, the second the longest single step, and the third
        // the most physics time spent in one frame.
        text += fmt::format(", шаг {}мс (макс {}мс), за кадр до {}мс", Milliseconds(window.physics / window.steps),
                            Milliseconds(window.longestStep, "0"), Milliseconds(window.maxPhysicsPerFrame, "0"));
    }
    if (const int count = window.timedFrames) {
        text += fmt::format(" | мс: главный {} (ждёт показа {}) рендер {} GPU {}", Milliseconds(window.main / count),
                            Milliseconds(window.presentWait / count), Milliseconds(window.render / count),
                            Milliseconds(window.gpu / count));
    }
    return text;
}

PerfProbe::ProcessCounters PerfProbe::ProcessCounters::Read() {
    rusage use{};
    getrusage(RUSAGE_SELF, &use);
    // User and system time of all the process's threads together; the microseconds are added as a
    // fraction of a second.
    return {use.ru_majflt, double(use.ru_utime.tv_sec + use.ru_stime.tv_sec) +
                               double(use.ru_utime.tv_usec + use.ru_stime.tv_usec) / 1e6};
}

std::string PerfProbe::DescribeProcess() {
    // Stores the new reading as the baseline for the next report. The load is processor time over
    // elapsed time: 6 s in a window of 5 s reads as 120%, since several threads can run at once.
    // This needs the window's old start, so the window is replaced only after the report.
    const ProcessCounters before = std::exchange(_counters, ProcessCounters::Read());
    const double load = (_counters.cpuSeconds - before.cpuSeconds) / (Time::Real() - _window.start);
    return fmt::format(" подкачка +{} | ЦП {}%", _counters.majorFaults - before.majorFaults, RoundToInt(load * 100));
}

std::string PerfProbe::DescribeThermal() {
    std::string text;
    // Runs one reading and, once it throws, marks that source as unavailable, so its warning
    // appears once and it isn't asked again. The other source is unaffected, and text added before
    // the exception stays in the line.
    const auto ask = [&](bool& isUnavailable, const char* warning, auto read) {
        try {
            if (!isUnavailable) read();
        } catch (const std::exception& error) {
            isUnavailable = true;
            Log::Warning("[Perf] {}: {}", warning, error.what());
        }
    };
    ask(_thermalUnavailable, "тепловой статус недоступен", [&] {
        const int api = Android::ApiLevel();
        // Takes the same path as a failed reading: one warning, then no further attempts.
        if (api <= 28) throw std::runtime_error(fmt::format("API {0}", api));
        text += fmt::format(" | нагрев {}", Android::ThermalStatus());
        // NAN stands for no value, so on API 29 the line shows the status without the headroom.
        const float headroom = api >= 30 ? Android::ThermalHeadroom(10) : NAN;
        if (!std::isnan(headroom)) text += " запас " + FormatNumber(headroom, "0.00");
    });
    ask(_batteryUnavailable, "температура батареи недоступна", [&] {
        constexpr const char* path = "/sys/class/power_supply/battery/temp";
        const auto tenths = ReadFile(path);
        if (!tenths) throw std::runtime_error(path);
        // The file holds tenths of a degree: 315 is shown as 31.5. Text that isn't a number makes
        // stoi throw, which counts as a failed reading.
        text += fmt::format(" бат {}°C", FormatNumber(std::stoi(*tenths) / 10.0, "0.0"));
    });
    return text;
}

/*
 * Ties the cloud journal to the engine's callbacks through one component that outlives scene
 * changes. Its start reports the previous run, subscribes to scene loads and launches the send
 * loop. A tick once a second then flushes and notes changed context values, while pauses decide
 * when to flush early or to hurry the sending.
 */
#include "game/diagnostics/cloudlog/CloudLogRunner.h"

#include "engine/scene/Scenes.h"
#include "engine/text/Numbers.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/diagnostics/cloudlog/CloudLogTransport.h"

using namespace engine;

static void ReportChange(std::string_view what, const std::string& value, std::string& last) {
    // An empty value is stored but not noted, so an id that goes from "A" to empty and back to "A"
    // is noted again.
    if (std::exchange(last, value) != value && !value.empty()) CloudLog::Note(fmt::format("{}: {}", what, value));
}

void CloudLogRunner::Ensure() {
    static Ref<CloudLogRunner> instance;
    if (instance) return;
    SceneObject& object = SceneObject::Create("CloudLog");
    object.KeepAcrossScenes();
    instance = object.Add<CloudLogRunner>();
}

void CloudLogRunner::OnStart() {
    CloudLog::ReportPreviousRun();
    Scenes::SceneLoaded().Subscribe(*this, [](const std::shared_ptr<Scene>& scene, SceneMode mode) {
        CloudLog::Note("сцена загружена: " + scene->name + (mode == SceneMode::Additive ? " (добавочно)" : ""));
    });
    CloudLogTransport::Instance().SendLoop(LifetimeToken()).Forget();
}

void CloudLogRunner::OnUpdate() {
    if (Time::UnscaledNow() < _nextTick) return;
    _nextTick = Time::UnscaledNow() + 1;
    CloudLogTransport::Instance().Tick();
    // The tick above runs even when the journal does not, so leftover files are still counted.
    if (!CloudLog::IsRunning()) return;
    const AnalyticsContext& context = AnalyticsContext::Instance();
    ReportChange("игрок", context.userId, _userId);
    ReportChange("регион серверов", context.serverRegion, _serverRegion);
    ReportChange("площадка", context.platform, _platform);
}

void CloudLogRunner::OnPause(bool paused) {
    if (paused) {
        // The return takes this value out, so a resume without a pause before it notes nothing.
        _pausedAt = Time::Utc();
        CloudLog::Note("игра ушла в фон");
        // A suspended process can be killed without OnQuit.
        CloudLogTransport::Instance().Flush();
    } else if (const auto since = std::exchange(_pausedAt, {})) {
        const double seconds = std::chrono::duration<double>(Time::Utc() - *since).count();
        CloudLog::Note(fmt::format("игра вернулась из фона через {} с", FormatNumber(seconds, "0.0")));
        CloudLogTransport::Instance().SendSoon();
    }
}

void CloudLogRunner::OnQuit() { CloudLog::Shutdown(); }

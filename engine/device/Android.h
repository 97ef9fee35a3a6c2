// The Android APIs that the app uses, simulated: every result is a stand-in that can be changed at any time, or comes
// from this machine's equivalent where there is one. The main thread doubles as Android's UI thread.
#pragma once

#include "engine/core/Event.h"
#include "engine/frame/Time.h"

#include <functional>
#include <limits>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace engine {

struct AndroidExitRecord {
    std::string processName;
    int reason = 0;  ///< Android's code, from 1 to 16
    int status = 0;
    int importance = 100;  ///< 100 is the foreground
    int64_t pssKilobytes = 0;
    UtcTime time;
};

struct AndroidJavaHeap {
    int64_t usedBytes = 0;
    int64_t maxBytes = 0;
};

struct AndroidSystemBars {
    int visibilityFlags = 0;  ///< up to API level 29
    int behavior = 0;         ///< from API level 30, as is whether they are hidden
    bool areHidden = false;
};

struct AndroidAnswers {
    bool hasActivity = true;
    std::string failure;  ///< when set, every query throws it
    int apiLevel = 34;

    std::set<std::string> launchExtras;  ///< the flags that the app was started with
    std::set<std::string> metaData;      ///< the flags that its package declares
    bool hasLaunchIntent = true;         ///< without one the app cannot be started again

    std::optional<std::vector<AndroidExitRecord>> exitRecords;  ///< newest first; nullopt: the previous run's record
    bool reportsLowMemoryKills = true;

    int memoryClassMegabytes = 256;
    std::optional<AndroidJavaHeap> javaHeap;
    int thermalStatus = 0;
    float thermalHeadroom = std::numeric_limits<float>::quiet_NaN();
    int keyboardHeight = 0;  ///< pixels of the screen that the keyboard covers

    /// Called instead of restarting. `isNewProcess` is false when only the activity restarts.
    std::function<void(const std::string& nonce, bool isNewProcess)> relaunch;
};

class Android {
public:
    static AndroidAnswers& Answers();

    static bool HasActivity();
    static std::string ActivityClass();
    static void RunOnUiThread(std::function<void()> work);
    static int ApiLevel();

    static bool HasLaunchExtra(const std::string& name);
    static bool HasMetaData(const std::string& name);
    /// "debug.app.flag" is the environment variable APP_FLAG. Empty when it is not set.
    static std::string SystemProperty(const std::string& name);
    static UtcTime FirstInstallTime();

    static std::vector<AndroidExitRecord> ExitRecords(size_t atMost);
    static bool ReportsLowMemoryKills();
    static int MemoryClassMegabytes();
    static std::optional<AndroidJavaHeap> JavaHeap();
    static int ThermalStatus();
    /// May be NaN.
    static float ThermalHeadroom(int forecastSeconds);

    static Event<int>& TrimMemory();  ///< with Android's level
    static Event<>& LowMemory();

    static AndroidSystemBars& SystemBars();
    static int KeyboardHeight();

    /// The app is paused until BringToFront, and is asked to trim its memory.
    static bool MoveTaskToBack();
    static void BringToFront();
    /// From now on SIGUSR1 brings the app to the front. An app that is in front ignores it.
    static void ListenForCallToFront();

    static bool HasLaunchIntent();
    static void Relaunch(const std::string& nonce, bool isNewProcess);
};

}  // namespace engine

// Tells the analytics when the app goes to the background and comes back. Nothing collects it yet.
#pragma once

class AppLifecycleTracker {
public:
    static void ReportPause(bool /*paused*/) {}
};

// Logs when the system asks the app to free memory, with what the app and the device have at that moment.
#pragma once

class TrimMemoryLog {
public:
    static void Register();
};

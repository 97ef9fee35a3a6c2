// Restarts the app from within. Both return whether the restart was started; only one runs at a time.
#pragma once

class AndroidAppRestarter {
public:
    /// The process may live on.
    static bool RestartSoft();
    static bool RestartHard();
};

// Starts the app anew from inside it. Both say whether the restart is on its way; there is one at a time.
#pragma once

class AndroidAppRestarter {
public:
    /// The process may live on.
    static bool RestartSoft();
    static bool RestartHard();
};

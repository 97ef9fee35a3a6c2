// The arrangements of the controls on a touch screen: which there are, and which is in use.
#pragma once

class MobileControlsLayoutService {
public:
    /// Called once a profile has been put into DataBase. There is nothing to bring up to date yet.
    static void OnPlayerDataLoaded();
};

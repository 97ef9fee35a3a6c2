// Turns a running timer into what a cooldown bar shows: when to appear, its progress, when to hide.
#pragma once

#include "game/base/inhouse/TimerOld.h"

class DisplayCooldown {
public:
    struct Options {
        bool isInvert = false;    ///< runs from full to empty
        bool isHideFull = false;  ///< hides on timeout
        bool isHideStop = false;  ///< hides when the timer is stopped
    };

    /// The timer must live as long as this does.
    DisplayCooldown(TimerOld& timer, Options options);

    bool IsShown() const { return _isShown; }
    void Show() { Switch(true); }
    void Hide() { Switch(false); }

    engine::Event<> OnShowEvent;
    engine::Event<float> OnChangeProgressEvent;  ///< 0 to 1
    engine::Event<> OnHideEvent;

private:
    void Switch(bool shown);
    void Follow(const TimerOld& timer);

    Options _options;
    bool _isShown = false;
    engine::Subscription _ticked;
    engine::Subscription _stopped;
};

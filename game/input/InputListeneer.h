// The game's single input entry point. There is one source, keyboard and mouse or touch; the rest of the game
// subscribes to the events or reads the last records, without knowing which.
#pragma once

#include "engine/core/Event.h"
#include "game/input/InputRecords.h"

/// What can be switched off. The menu keys are not among them.
enum class PlayerInputType { Movement = 0, Rotation = 1, Weapons = 2, Environment = 3 };

class InputListeneer {
public:
    virtual ~InputListeneer() = default;

    /// Null until startup creates it.
    static InputListeneer* Instance();

    // The last records. All are empty at first, and none is ever cleared.
    static const ::InputMotion& InputMotion();
    static const ::InputRotation& InputRotation();
    static const ::InputWeapons& InputWeapons();
    static const ::InputMainControol& InputMainControol();
    static const ::InputEnvironment& InputEnvironment();

    // Raised when the record has changed. A handler that throws is logged, and the others still run.
    static engine::Event<const ::InputMotion&>& OnUpdateInputMotion();
    static engine::Event<const ::InputRotation&>& OnUpdateInputRotation();
    static engine::Event<const ::InputWeapons&>& OnUpdateInputWeapons();
    static engine::Event<const ::InputMainControol&>& OnUpdateMainControol();
    static engine::Event<const ::InputEnvironment&>& OnUpdateEnvironment();

    /// After every SwitchActiveInput, also when nothing changed.
    static engine::Event<PlayerInputType, bool>& OnSwitchActiveInputEvent();

    /// Switches controls of the present source, if there is one.
    static void Switch(PlayerInputType type, bool enabled) {
        if (Instance()) Instance()->SwitchActiveInput(type, enabled);
    }
    /// For the MenuKeysBlocker. As long as anybody blocks them, the menu keys read as idle.
    static void BlockMenuKeys(bool blocked);
    static bool AreMenuKeysBlocked();
    /// A source first switches its own controls.
    virtual void SwitchActiveInput(PlayerInputType type, bool enabled);
    /// Makes this the source of the process.
    virtual void Init();

    // For the sources. A record that equals the last one raises no event.
    static void SetInputMotion(const ::InputMotion& input);
    static void SetInputRotation(const ::InputRotation& input);
    static void SetInputWeapons(const ::InputWeapons& input);
    static void SetInputMainControol(const ::InputMainControol& input);
    static void SetInputEnvironment(const ::InputEnvironment& input);
};

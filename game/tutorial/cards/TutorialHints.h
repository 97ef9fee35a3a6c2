// Animated hints for touch, or for keyboard and mouse.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/tutorial/cards/UiTween.h"

struct TutorialContent;

class TutorialHints : public engine::Component {
public:
    using Rect = engine::Ref<engine::Rectangle>;

    // Set by the scene
    Rect _joystick;
    Rect _realJoystick;  ///< the real touch control, which the hint overlays wherever the player put it; optional
    engine::Ref<engine::Picture> _joystickPulse;
    engine::Ref<engine::Picture> _joystickRing;
    Rect _joystickKnob;
    Rect _keys;
    engine::Ref<engine::Picture> _keyW;
    Rect _turn;
    engine::Ref<engine::Picture> _turnMouse;
    Rect _highlight;  ///< is laid over a slot or a button
    engine::Ref<engine::Picture> _highlightPulse;
    engine::Ref<engine::Picture> _highlightRing;
    engine::Ref<engine::Picture> _ripple;
    Rect _keyPrompt;
    engine::Ref<engine::Label> _keyPromptText;
    Rect _clickMouse;
    engine::Ref<engine::Picture> _clickMouseImage;
    engine::Ref<engine::Picture> _finger;  ///< shared by all hints; its pivot is the fingertip

    void Init(const TutorialContent& content, bool isMobile, engine::CancellationToken life);

    void ShowMoveHint();
    void HideMoveHint();
    /// May be called in every frame.
    void SetTurnHint(bool visible, bool targetOnLeft);
    /// The slot is queried every frame, since the panel may be rebuilt.
    void ShowTakeGrenade(std::function<Rect()> slot, const std::string& keyLabel);
    void ShowThrowGrenade(Rect attackButton);
    void HideGrenadeHints();
    void HideAll();

    engine::Rectangle& Finger() const { return _finger->Rect(); }
    /// Lays the target over the source, `grow` units larger. False when the source isn't shown.
    bool CopyScreenRect(const Rect& source, engine::Rectangle& target, float grow) const;

private:
    void ShowFinger(const engine::Rectangle& at);
    void HideUnusedFinger();
    void Tap(float t, float aside, float travel);
    void PulseHighlight(float t, float growth);
    /// The screen position at this offset from the rectangle, in canvas units.
    engine::Vector3 Beside(const engine::Rectangle& rect, float x, float y) const;

    engine::Ref<engine::Canvas> _canvas;
    bool _isMobile = false;
    engine::CancellationToken _life;
    engine::Color _pulseColor, _rippleColor, _joystickRingColor, _keyColor;  ///< as the scene built them
    UiTween::Slot _moveLoop, _turnLoop, _grenadeLoop;
    bool _turnVisible = false;
    bool _turnLeft = false;
};

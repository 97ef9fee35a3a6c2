// The two ways out of the tutorial: the skip button with its confirmation, and the result at the end.
#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/terms/TutorialExit.h"
#include "game/tutorial/TutorialTexts.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

class TutorialWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    bool ClosableByEscape = true;

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    bool CanCloseHotButton() const override { return ClosableByEscape; }
    void Close() override;
    void CloseByAnswer();

    engine::Event<> Dismissed;  ///< closed without an answer
};

class TutorialSkip : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _button;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::SceneObject> _keyBadge;
    engine::Ref<engine::Label> _keyBadgeText;
    engine::Ref<TutorialWindow> _dialog;
    engine::Ref<engine::PushButton> _yes;
    engine::Ref<engine::PushButton> _no;

    /// The slot is the place in the pause menu that the button moves to while that is open.
    void Init(engine::Ref<engine::Rectangle> pauseSlot, bool isMobile);
    void SetVisible(bool visible);
    void SetLocked(bool locked);
    void SetInPause(bool inPause);
    void Tick(bool pauseOpen);

    void OnSkipPressed();
    void OpenByKey();
    /// Handles a phone's back key.
    void HandleBack();

    /// The slot itself may be hidden, as long as its parent is shown.
    static std::optional<engine::Vector3> TryGetSlotCenter(const engine::Ref<engine::Rectangle>& slot);

    engine::Event<> Confirmed;

    void OnCreate() override;

private:
    engine::Ref<engine::Rectangle> _root;
    engine::Placement _place;  ///< as the scene built it
    engine::Ref<engine::Rectangle> _pauseSlot;
    bool _showBadge = false;
    bool _locked = false;
    bool _inPause = false;
};

struct TutorialResultStats {
    bool Skipped = false;
    int32_t Kills = 0;
    int32_t Damage = 0;
    float Seconds = 0;
    int32_t Coins = 0;
    engine::SpriteRef SkinIcon;  ///< may be null
    TutorialTexts::Translate SkinWeapon;
    TutorialTexts::Translate SkinName;
};

class TutorialResult : public engine::Component {
public:
    // Set by the scene. Attach to the window's object.
    engine::Ref<TutorialWindow> _window;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rectangle> _container;  ///< its children are anchored at the top
    engine::Ref<engine::Label> _title;
    engine::Ref<engine::SceneObject> _stats;
    engine::Ref<engine::Label> _kills;
    engine::Ref<engine::Label> _damage;
    engine::Ref<engine::Label> _time;
    engine::Ref<engine::Rectangle> _rewards;
    engine::Ref<engine::Picture> _skinIcon;
    engine::Ref<engine::Label> _skinWeapon;
    engine::Ref<engine::Label> _skinName;
    engine::Ref<engine::Label> _coins;
    engine::Ref<engine::Rectangle> _buttons;
    engine::Ref<engine::PushButton> _toLobby;
    engine::Ref<engine::PushButton> _toBattle;
    float _skippedShift = 150;  ///< the space that the stats take

    void Init(engine::CancellationToken life);
    /// Only a button ends it, and the window stays open until Close.
    engine::Task<TutorialExit> ShowAsync(TutorialResultStats stats, engine::CancellationToken ct);
    void Close() { _window->CloseByAnswer(); }

private:
    void Fill(const TutorialResultStats& stats);
    engine::Task<> ReopenIfUnanswered();

    engine::Vector2 _containerPosition{0};
    engine::Vector2 _rewardsPosition{0};
    engine::Vector2 _buttonsPosition{0};
    float _containerHeight = 0;
    engine::CancellationToken _life;
    std::optional<engine::CompletionSource<TutorialExit>> _choice;
};

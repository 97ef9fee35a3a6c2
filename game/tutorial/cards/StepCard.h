// The card with the current step's instruction or its OK state, and the toast below it.
#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/localisation/LocalizationSubscription.h"
#include "game/tutorial/TutorialTexts.h"
#include "game/tutorial/cards/UiTween.h"

class StepCard : public engine::Component {
public:
    using Translate = TutorialTexts::Translate;

    // Set by the scene. The card as built defines a running step's look and the minimum width.
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rectangle> _scaled;  ///< what moves in the animations
    engine::Ref<engine::Picture> _okGlow;
    engine::Ref<engine::Picture> _panel;
    engine::Ref<engine::Picture> _circle;
    engine::Ref<engine::Picture> _circleRing;
    engine::Ref<engine::Picture> _icon;
    engine::Ref<engine::Label> _header;
    engine::Ref<engine::Rectangle> _barsRoot;
    std::vector<engine::Ref<engine::Picture>> _bars;  ///< one for each step
    engine::Ref<engine::Label> _title;
    engine::Ref<engine::Label> _subtitle;
    std::vector<engine::Ref<engine::Picture>> _stars;
    engine::Color _panelOk;
    engine::Color _headerOkColor{0.49f, 0.95f, 0.6f, 1};
    engine::Color _subtitleOkColor{0.79f, 1, 0.82f, 1};
    engine::Color _circleOkColor{0.32f, 0.79f, 0.35f, 1};
    engine::Color _circleRingOkColor{0.79f, 1, 0.82f, 1};
    engine::SpriteRef _iconOk;
    engine::Color _barDone{0.42f, 0.89f, 0.56f, 1};
    engine::Color _barCurrent{1, 0.82f, 0.23f, 1};
    engine::Color _barPending{1, 1, 1, 0.22f};
    float _barStep = 42;
    float _maxWidth = 1080;
    float _rightPadding = 40;
    float _barsGap = 14;
    engine::Vector2 _wideIconSize{64, 64};
    float _titleMinSize = 30;
    float _subtitleMinSize = 18;

    void Init(float okSeconds, engine::CancellationToken life);

    /// Deferred until the previous step's OK state has ended.
    void ShowStep(int step, engine::SpriteRef icon, bool wideIcon, Translate title, Translate subtitle);
    // These change the pending step if there is one, else the current one.
    void SetTitle(Translate title) { Replace(&View::Title, std::move(title)); }
    void SetSubtitle(Translate subtitle) { Replace(&View::Subtitle, std::move(subtitle)); }
    void ShowOk(int step, Translate summary);
    void Hide();

    void Tick();
    void RefreshLanguage();

    void OnCreate() override;

private:
    struct View {
        int Step = 0;
        engine::SpriteRef Icon;
        bool WideIcon = false;
        Translate Title;
        Translate Subtitle;
    };
    struct Colors {
        engine::Color panel, header, subtitle, circle, circleRing;
    };

    void Replace(Translate View::* text, Translate translate);
    void ApplyStep(View view);
    void Show(const View& view, bool isOk);
    void SetBars(int done, int current);
    void Relayout();
    engine::Task<> FlyStar(size_t index, engine::CancellationToken ct);

    // As the scene built it
    Colors _stepColors;
    engine::Vector2 _iconSize{0};
    float _minWidth = 0;
    float _textLeft = 0;
    float _titleSize = 0;
    float _subtitleSize = 0;

    float _okSeconds = 0;
    engine::CancellationToken _life;
    View _current;
    std::optional<View> _pending;
    bool _showingStep = false;
    double _okUntil = -1;  ///< in real time
    UiTween::Slot _animation;
    LocalizationSubscription _languageSubscription;
};

/// Fades in, stays for a while and fades out.
class TutorialToast : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Label> _text;
    float _maxWidth = 1000;
    engine::Vector2 _padding{56, 36};

    void Init(float seconds, engine::CancellationToken life);
    void Show(TutorialTexts::Translate message);
    void Hide();
    void RefreshLanguage();

    void OnCreate() override;

private:
    engine::Task<> ShowAsync(engine::CancellationToken ct);

    float _seconds = 0;
    engine::CancellationToken _life;
    UiTween::Slot _animation;
    LocalizationSubscription _languageSubscription;
};

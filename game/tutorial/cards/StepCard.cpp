/*
 * Shows a step's instruction or its OK state on the card, and short messages on the toast.
 * ShowStep stores a pending view, and Tick applies it once the OK state's time is over, so Tick
 * has to be called regularly. ShowOk sets that time and drops a pending view. Card and toast each
 * have one animation slot, which a new animation takes over from the last. Init must come before
 * the first use, as it supplies the durations and the lifetime token.
 */
#include "game/tutorial/cards/StepCard.h"

#include "game/localisation/LocalizedTextBinding.h"
#include "game/tutorial/level/TutorialClock.h"

using namespace engine;

/// A label may get the language change after the widget that measures it.
static void Retranslate(Label& label) {
    if (const auto binding = label.Object().Get<LocalizedTextBinding>()) binding->RefreshLanguage();
}

void StepCard::OnCreate() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &StepCard::RefreshLanguage);
    // Read before anything alters the card: Show returns to these colours and this icon size after
    // an OK state, and Relayout starts from these font sizes and the minimum width.
    _stepColors = {_panel->color, _header->color, _subtitle->color, _circle->color, _circleRing->color};
    _iconSize = _icon->Rect().Size();
    _minWidth = Rectangle::Of(Object()).Width();
    _textLeft = _title->Rect().AnchoredPosition().x;
    _titleSize = _title->Style().size;
    _subtitleSize = _subtitle->Style().size;
}

void StepCard::Init(float okSeconds, CancellationToken life) {
    _okSeconds = okSeconds;
    _life = std::move(life);
    for (const auto& star : _stars) star->SetEnabled(false);
    _group->alpha = 0;
    Object().SetActive(false);
}

void StepCard::ShowStep(int step, SpriteRef icon, bool wideIcon, Translate title, Translate subtitle) {
    _pending = View{step, std::move(icon), wideIcon, std::move(title), std::move(subtitle)};
    // Applies the view at once if no OK state is running. Otherwise it stays pending, and another
    // ShowStep before then replaces it.
    Tick();
}

void StepCard::Tick() {
    if (_pending && Time::Real() >= _okUntil) ApplyStep(*std::exchange(_pending, std::nullopt));
}

void StepCard::Replace(Translate View::* text, Translate translate) {
    (_pending ? *_pending : _current).*text = std::move(translate);
    // During an OK state the new text is only stored; it appears when the pending step is applied.
    if (_showingStep) Show(_current, false);
}

void StepCard::ApplyStep(View view) {
    _current = std::move(view);
    _showingStep = true;
    _okUntil = -1;
    Show(_current, false);
    // An OK animation that was cut short can leave the icon small or turned, and the slide-in does
    // not touch the icon.
    _icon->Object().SetLocalScale(One);
    _icon->Object().SetLocalRotation(Identity);

    const auto slideIn = [this](float t) {
        const float eased = UiTween::EaseOut(t);
        _group->alpha = eased;
        _scaled->SetAnchoredPosition({0, 20 * (1 - eased)});
        _scaled->Object().SetLocalScale(Vector3(0.92f + 0.08f * eased));
    };
    UiTween::Run(0.35f, slideIn, UiTween::Restart(_animation, _life)).Forget();
}

void StepCard::ShowOk(int step, Translate summary) {
    _showingStep = false;
    _pending.reset();
    // With 1.9 seconds, a step requested right after this appears at the first Tick from 1.9
    // seconds on.
    _okUntil = Time::Real() + _okSeconds;
    Show({step, _iconOk, false, [] { return TutorialTexts::Get(TutorialTexts::Ok); }, std::move(summary)}, true);

    const CancellationToken ct = UiTween::Restart(_animation, _life);
    // The restart may have stopped a slide-in halfway, so its alpha and offset are set to their
    // end values here.
    _group->alpha = 1;
    _scaled->SetAnchoredPosition({0, 0});
    const auto pulse = [this](float t) { _scaled->Object().SetLocalScale(Vector3(1 + 0.06f * UiTween::Bump(t))); };
    const auto popIcon = [this](float t) {
        const float eased = UiTween::EaseOut(t);
        _icon->Object().SetLocalScale(Vector3(0.3f + 0.7f * eased));
        _icon->Object().SetLocalRotation(Euler(0, 0, -30 + 30 * eased));
    };
    UiTween::Run(0.5f, pulse, ct).Forget();
    UiTween::Run(0.45f, popIcon, ct).Forget();
    for (size_t index = 0; index < _stars.size(); ++index) FlyStar(index, ct).Forget();
}

Task<> StepCard::FlyStar(size_t index, CancellationToken ct) {
    const Ref<Picture> star = _stars[index];
    // Spreads the stars evenly from 20 degrees on: four stars fly towards 20, 110, 200 and 290
    // degrees.
    const float angle = glm::radians(360 * float(index) / float(_stars.size()) + 20);
    const auto fly = [star, direction = Vector2(std::cos(angle), std::sin(angle))](float t) {
        star->SetEnabled(true);
        star->Rect().SetAnchoredPosition(direction * (10 + 110 * UiTween::EaseOut(t)));
        star->Object().SetLocalScale(Vector3(1.4f - 0.8f * t));
        star->Object().SetLocalRotation(Euler(0, 0, 180 * t));
        star->color.a = 1 - t * t;
    };
    star->SetEnabled(false);
    // Staggers the stars by their index: the one with index 5 starts 0.1 seconds after the first.
    co_await DelayReal(0.02 * double(index), ct);
    co_await WhenEnded(UiTween::Run(0.7f, fly, ct));
    // The star may have been destroyed during the waits.
    if (star) star->SetEnabled(false);
}

void StepCard::Hide() {
    _showingStep = false;
    _okUntil = -1;
    _pending.reset();
    UiTween::Stop(_animation);
    Object().SetActive(false);
}

void StepCard::Show(const View& view, bool isOk) {
    Object().SetActive(true);
    const Colors colors =
        isOk ? Colors{_panelOk, _headerOkColor, _subtitleOkColor, _circleOkColor, _circleRingOkColor} : _stepColors;
    _panel->color = colors.panel;
    _header->color = colors.header;
    _subtitle->color = colors.subtitle;
    _circle->color = colors.circle;
    _circleRing->color = colors.circleRing;
    _okGlow->SetEnabled(isOk);
    _icon->sprite = view.Icon;
    _icon->Rect().SetSize(view.WideIcon ? _wideIconSize : _iconSize);

    // While step 3 runs, bars 1 and 2 are done and bar 3 is current. In its OK state bar 3 is done
    // as well, since SetBars tests for done first.
    SetBars(isOk ? view.Step : view.Step - 1, view.Step);
    LocalizedTextBinding::SetText(_header, isOk ? TutorialTexts::StepDone : TutorialTexts::Header, view.Step,
                                  _bars.size());
    LocalizedTextBinding::SetText(_title, view.Title);
    LocalizedTextBinding::SetText(_subtitle, view.Subtitle);
    Relayout();
}

void StepCard::SetBars(int done, int current) {
    for (int step = 1; const auto& bar : _bars) {
        bar->color = step <= done ? _barDone : step == current ? _barCurrent : _barPending;
        ++step;
    }
}

void StepCard::RefreshLanguage() {
    // The labels are translated first, because Relayout measures their texts.
    for (const auto& label : {_header, _title, _subtitle}) Retranslate(*label);
    Relayout();
}

/// The card grows with its texts up to _maxWidth; beyond that the fonts shrink.
void StepCard::Relayout() {
    const float headerWidth = std::ceil(_header->PreferredWidth());
    _header->Rect().SetWidth(headerWidth);
    _barsRoot->SetAnchoredPosition({_textLeft + headerWidth + _barsGap, _barsRoot->AnchoredPosition().y});

    // Measures at full size with fitting off, so that an earlier shrink does not affect the
    // result.
    const auto measure = [](Label& label, float size) {
        label.SetFitsSize(false);
        label.SetFontSize(size);
        return std::ceil(label.PreferredWidth());
    };
    const float title = measure(*_title, _titleSize), subtitle = measure(*_subtitle, _subtitleSize);
    const float needed = std::max({title, subtitle, headerWidth + _barsGap + _barStep * float(_bars.size())});
    // For example, with _textLeft 100 and a title 1000 wide, the card would need 1140 and is held
    // at 1080. That leaves 940 for the text, so fit turns on shrinking for the title.
    const float width = std::clamp(needed + _textLeft + _rightPadding, _minWidth, _maxWidth);
    Rectangle::Of(Object()).SetWidth(width);

    const auto fit = [textWidth = width - _textLeft - _rightPadding](Label& label, float wanted, float minSize) {
        label.Rect().SetWidth(textWidth);
        label.SetSizeRange(minSize, label.Style().size);
        label.SetFitsSize(wanted > textWidth);
    };
    fit(*_title, title, _titleMinSize);
    fit(*_subtitle, subtitle, _subtitleMinSize);
}

void TutorialToast::OnCreate() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &TutorialToast::RefreshLanguage);
}

void TutorialToast::Init(float seconds, CancellationToken life) {
    _seconds = seconds;
    _life = std::move(life);
    Hide();
}

void TutorialToast::Show(TutorialTexts::Translate message) {
    LocalizedTextBinding::SetText(_text, std::move(message));
    RefreshLanguage();
    Object().SetActive(true);
    // Takes over the slot from a toast still on screen, so the new message gets its full time.
    ShowAsync(UiTween::Restart(_animation, _life)).Forget();
}

Task<> TutorialToast::ShowAsync(CancellationToken ct) {
    co_await UiTween::Run(0.15f, [this](float t) { _group->alpha = t; }, ct);
    co_await TutorialClock::RealDelay(_seconds, ct);
    co_await UiTween::Run(0.25f, [this](float t) { _group->alpha = 1 - t; }, ct);
    Object().SetActive(false);
}

void TutorialToast::Hide() {
    UiTween::Stop(_animation);
    Object().SetActive(false);
}

void TutorialToast::RefreshLanguage() {
    Retranslate(*_text);
    // The padding is taken off before measuring and added back after: a text of 500 by 40 gives a
    // toast of 556 by 76.
    const Vector2 size = glm::ceil(_text->PreferredSize(_maxWidth - _padding.x)) + _padding;
    Rectangle::Of(Object()).SetSize({std::min(size.x, _maxWidth), size.y});
}

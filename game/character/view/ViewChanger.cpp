/*
 * Keeps one choice of view for the process and a shared event that makes each enabled changer
 * apply it. UpdateView then swaps the shown model and the crosshair, and raises the changer's own
 * event last, when CurrentSettings is already the new one.
 */
#include "game/character/view/ViewChanger.h"

#include "game/weapons/core/models/Crosshair.h"

static ViewType selected = ViewType::FPS;

ViewType ViewChanger::SelectedViewType() { return selected; }

engine::Event<>& ViewChanger::OnChangeViewTypeEvent() {
    static auto& event = *new engine::Event<>;
    return event;
}

void ViewChanger::SetView(ViewType type) {
    selected = type;
    OnChangeViewTypeEvent().Raise();
}

void ViewChanger::OnEnable() {
    _choice = OnChangeViewTypeEvent().Subscribe([this] { UpdateView(); });
    // Catches up on a choice made while this was disabled. A new changer counts as FPS, so with
    // FPS selected nothing is applied here and Init has to do it.
    if (_currentSettings.type != selected) UpdateView();
}

void ViewChanger::UpdateView() {
    if (_currentSettings.modelObj) _currentSettings.modelObj->SetActive(false);
    _currentSettings = selected == ViewType::FPS ? _fPSView : _outsideView;
    CrosshairSwitcher::SetViewType(selected);
    _currentSettings.modelObj->SetActive(true);
    OnChangeViewEvent.Raise();
}

/*
 * Messages wait in a queue, and ShowNext takes one when none is on its way in. It is called after
 * a send, at the start for what was sent earlier, and at the end of each slide-in. The slide's
 * value moves the panel between two points, and OnUpdate hides it when its time is over.
 */
#include "game/ui/Notification.h"

#include "game/base/inhouse/InstanceSlot.h"
#include "game/localisation/LocalizedTextBinding.h"

using namespace engine;

static constexpr auto& Current = InstanceSlot<Notification>;

void Notification::Send(std::string text) {
    Send([text = std::move(text)] { return text; });
}

void Notification::Send(Text text) {
    auto current = Current();
    if (!current) return;
    current->_queue.push_back(std::move(text));
    if (IsAvailable()) current->ShowNext();
}

// Until OnStart has set _switching, a message only waits in the queue.
bool Notification::IsAvailable() { return Current() && Current()->_switching; }

void Notification::OnCreate() { Current() = this; }

void Notification::OnStart() {
    _fadePanel->ForceHide();
    _switching = Object().Get<SwitchingComponent>();
    _switching->OnChangeValueEvent.Subscribe(*this, [this](float value) { Slide(value); });
    _switching->OnEndChangeEvent.Subscribe(*this, [this] {
        if (!_switching->TargetIsOn()) return;
        _isShown = false;
        ShowNext();
    });
    ShowNext();
}

void Notification::ShowNext() {
    if (_isShown || _queue.empty()) return;
    _isShown = true;
    LocalizedTextBinding::SetText(_text, std::move(_queue.front()));
    _queue.pop_front();
    _switching->OffForce();
    _switching->On();
    _fadePanel->Show();
    _audio->Play();
    // Replaces the time of the message before: with 2 seconds, one shown at 10 and followed at
    // 10.5 leaves a single fade, at 12.5.
    _hideAt = Time::Now() + _hidingTime;
}

void Notification::Slide(float value) {
    _fadePanel->Object().SetPosition(Lerp(_startP->Position(), _endP->Position(), value));
}

void Notification::OnUpdate() {
    if (!_hideAt || Time::Now() < *_hideAt) return;
    _hideAt.reset();
    _fadePanel->Hide();
}

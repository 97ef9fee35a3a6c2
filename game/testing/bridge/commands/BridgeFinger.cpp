/*
 * Drags a touch control by delivering pointer events straight to its scene object. One event
 * object lives as long as the finger: the constructor begins the drag, MoveTo continues it and the
 * destructor ends it.
 */
#include "game/testing/bridge/commands/BridgeFinger.h"

#include "game/testing/bridge/BridgeMessages.h"
#include "game/testing/bridge/commands/BridgeScreen.h"

namespace {

constexpr int FingerId = 7701;

}  // namespace

BridgeFinger::BridgeFinger(engine::Ref<TouchTrack> control) : _control(control->Object()) {
    _event.pointerId = FingerId;
    _event.isDragging = true;
    _event.position = _event.pressPosition = BridgeScreen::CenterOf(*_control);
    engine::Deliver<engine::BeginDragHandler>(*_control, _event);
    // After the begin event a free control starts at this finger's press point. A different start
    // point means that another finger holds it. The throw leaves the constructor, so the
    // destructor doesn't run and no end event disturbs that other drag.
    const engine::Vector2 way = control->StartPoint() - Start();
    if (glm::dot(way, way) >= 1e-10f) throw BridgeException(_control->name + " уже ведёт другой палец", 409);
}

BridgeFinger::~BridgeFinger() {
    if (_control) engine::Deliver<engine::EndDragHandler>(*_control, _event);
}

void BridgeFinger::MoveTo(const engine::Vector2& position) {
    if (!_control) return;
    // Computed before the position is overwritten, as it needs the previous one.
    _event.delta = position - _event.position;
    _event.position = position;
    engine::Deliver<engine::DragHandler>(*_control, _event);
}

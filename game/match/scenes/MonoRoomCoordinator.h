// Finds the scene room that came with a scene: they register themselves while their scene is being loaded.
#pragma once

#include "game/base/inhouse/Singleton.h"
#include "game/match/scenes/MonoRoom.h"

#include <map>

class MonoRoomCoordinator : public Quorvane::Singleton<MonoRoomCoordinator> {
public:
    /// The number that the next scene room gets.
    uint32_t roomCounter() const { return _roomCounter; }

    void SetNewMonoRoom(MonoRoom& room) { _rooms[_roomCounter++] = room; }
    /// Unregisters and returns it; null if there was none.
    engine::Ref<MonoRoom> ReleaseRoomByCounter(uint32_t counter) {
        auto entry = _rooms.extract(counter);
        return entry ? entry.mapped() : nullptr;
    }

private:
    uint32_t _roomCounter = 0;
    std::map<uint32_t, engine::Ref<MonoRoom>> _rooms;
};

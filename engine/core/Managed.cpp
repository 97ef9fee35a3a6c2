#include "engine/core/Managed.h"

#include <vector>

namespace engine {

namespace {

// Slot 0 stays unused, so that an empty reference never names an object.
struct SlotTable {
    std::vector<uint32_t> generations{0};
    std::vector<uint32_t> free;
};

// Never destroyed: static objects may still retire during process exit.
SlotTable& Slots() {
    static SlotTable& table = *new SlotTable;
    return table;
}

}  // namespace

Managed::Managed() {
    SlotTable& table = Slots();
    if (table.free.empty()) {
        _slot = static_cast<uint32_t>(table.generations.size());
        table.generations.push_back(1);
    } else {
        _slot = table.free.back();
        table.free.pop_back();
    }
    _generation = table.generations[_slot];
}

Managed::~Managed() {
    if (IsAlive()) Slots().generations[_slot]++;
    Slots().free.push_back(_slot);
}

bool Managed::IsCurrent(uint32_t slot, uint32_t generation) {
    return slot != 0 && Slots().generations[slot] == generation;
}

void Retire::operator()(Managed* object) const {
    if (object->IsAlive()) Slots().generations[object->_slot]++;
    object->_retired = true;
    if (object->_pins == 0) delete object;
}

Pin::~Pin() {
    if (_object && --_object->_pins == 0 && _object->_retired) delete _object;
}

}  // namespace engine

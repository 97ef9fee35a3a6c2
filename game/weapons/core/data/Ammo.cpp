/*
 * Keeps the magazine and the reserve, and raises OnUpdate after the counts are changed, so
 * listeners read the new state.
 */
#include "game/weapons/core/data/Ammo.h"

void Ammo::Set(int main, int additional) {
    _value = main;
    _reserve = additional;
    OnUpdate.Raise(*this);
}

void Ammo::SetActiveInfinite(bool isInfinite) {
    if (_isInfinite == isInfinite) return;
    _isInfinite = isInfinite;
    OnUpdate.Raise(*this);
}

void Ammo::RestoreMainToMax(int max) {
    if (!_isInfinite) {
        // Moves no more than the reserve holds: with 5 of 30 loaded and 10 in reserve, 10 move,
        // which leaves 15 and 0.
        const int moved = std::min(max - _value, _reserve);
        _value += moved;
        _reserve -= moved;
    } else {
        _value = max;
    }
    OnUpdate.Raise(*this);
}

void Ammo::AddMain(int count) {
    if (count < 1) return;
    _value += count;
    OnUpdate.Raise(*this);
}

void Ammo::RemoveMain(int count) {
    // Infinite ammunition with some reserve still empties the magazine.
    if (count < 1 || (_isInfinite && _reserve < 1)) return;
    _value = std::max(0, _value - count);
    OnUpdate.Raise(*this);
}

void Ammo::AddAdditional(int count) {
    if (count < 1) return;
    _reserve += count;
    OnUpdate.Raise(*this);
}

void Ammo::RemoveAdditional(int count) {
    if (count < 1 || _isInfinite) return;
    _reserve = std::max(0, _reserve - count);
    OnUpdate.Raise(*this);
}

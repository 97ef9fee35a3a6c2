// The shots that a weapon has left, in its magazine and in reserve.
#pragma once

#include "engine/core/Event.h"

class Ammo {
public:
    int Value() const { return _value; }  ///< in the magazine
    int Reserve() const { return _reserve; }
    /// The reserve is never spent.
    bool IsInfinite() const { return _isInfinite; }

    void Set(int main, int additional);
    void SetActiveInfinite(bool isInfinite);
    /// Fills the magazine from the reserve.
    void RestoreMainToMax(int max);

    // Counts below 1 change nothing.
    void AddMain(int count);
    /// Leaves the magazine full where ammunition is infinite and there is no reserve to reload from.
    void RemoveMain(int count);
    void AddAdditional(int count);
    void RemoveAdditional(int count);

    engine::Event<const Ammo&> OnUpdate;

private:
    int _value = 0;
    int _reserve = 0;
    bool _isInfinite = false;
};

/*
 * Computes the icon's pose from the unscaled clock on every update, with no accumulated state, so
 * frame drops cause no drift.
 */
#include "game/app/connection/ConnectionIconMotion.h"

#include "engine/frame/Time.h"

#include <numbers>

namespace Project::App {

using namespace engine;

namespace {

constexpr float FlipRest = 0.7f;  ///< this share of a period

// Goes smoothly from 0 to 1 at half a period and back to 0.
float WaveAt(float share) { return 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * share); }

}  // namespace

void ConnectionIconMotion::OnEnable() {
    // Kept from the first enabling only; reading it again in mid-bob would shift the icon.
    if (!_rest) _rest = Rectangle::Of(Object()).AnchoredPosition();
}

void ConnectionIconMotion::OnUpdate() {
    const double passed = std::fmod(Time::UnscaledNow() - _delay, double(_period));
    // fmod keeps the sign: with period 1.2, a remainder of -0.6 becomes 0.6, a share of 0.5.
    const float share = float((passed < 0 ? passed + _period : passed) / _period);
    switch (_motion) {
        case Motion::Fade:
            if (_graphic) _graphic->color.a = 1 + WaveAt(share) * (_amount - 1);
            break;
        case Motion::Steps:
            if (_graphic) _graphic->color.a = share < 0.5f ? 0 : 1;
            break;
        case Motion::Bob:
            Rectangle::Of(Object()).SetAnchoredPosition(*_rest + Vector2(0, WaveAt(share) * _amount));
            break;
        case Motion::Flip: {
            // Eases the turn: share 0.85 gives x = 0.5, which is 90 degrees.
            const float x = std::clamp((share - FlipRest) / (1 - FlipRest), 0.f, 1.f);
            Object().SetLocalRotation(Euler(0, 0, 180 * x * x * (3 - 2 * x)));
            break;
        }
    }
}

}  // namespace Project::App

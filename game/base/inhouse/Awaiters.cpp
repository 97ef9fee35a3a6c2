/*
 * Adds up frame times, reading each after its wait, so the calling frame's own time is not
 * counted.
 */
#include "game/base/inhouse/Awaiters.h"

using namespace engine;

Task<> AsyncTimer::Wait(float duration, CancellationToken token) {
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) co_await NextFrame(token);
}

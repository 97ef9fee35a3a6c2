// What the chat filter costs per message, with the words that the game is built with.
#include "content/Content.h"
#include "game/social/chat/ChatFilter.h"

#include <benchmark/benchmark.h>

namespace {

// Times ChatFilter::Filter on one fixed message, once the game's content is registered. The
// captures below feed it plain, Cyrillic, masked and starred text.
void Filter(benchmark::State& state, const char* message) {
    // The static makes Content::Register run once, however often the library calls this function.
    [[maybe_unused]] static const bool registered = (Content::Register(), true);
    const std::string text = message;
    // An untimed call keeps any first-use work out of the loop.
    ChatFilter::Filter(text);
    for (auto _ : state) benchmark::DoNotOptimize(ChatFilter::Filter(text));
    state.SetItemsProcessed(state.iterations());
    state.SetBytesProcessed(state.iterations() * int64_t(text.size()));
}

BENCHMARK_CAPTURE(Filter, english, "can you cover the left door? I go for the sniper on the roof, then we rush");
BENCHMARK_CAPTURE(Filter, russian, "прикрой левую дверь, я сниму снайпера на крыше, потом все вместе бежим");
BENCHMARK_CAPTURE(Filter, masked, "wh4t the f.u.c.k was that, s h i t team");
BENCHMARK_CAPTURE(Filter, stars, "f*** a* b*c* s***t *a*b*c*d*e*f p* q** r*** i* u* t*** e**** n* k**** m* x* y* z*");

}  // namespace

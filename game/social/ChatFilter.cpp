/*
 * Passes texts through one shared matcher, built from word lists in the resources when first
 * needed.
 */
#include "game/social/ChatFilter.h"

#include "engine/assets/Assets.h"
#include "game/social/ChatProfanityMatcher.h"

#include <optional>

namespace {

std::string Resource(const std::string& path) {
    // A missing list counts as empty, so the remaining lists still work.
    auto text = engine::Assets::Find<std::string>(path);
    return text ? *text : std::string();
}

struct State {
    std::optional<ChatProfanityMatcher> matcher;
};

State& Get() {
    // Never destroyed, so it stays usable while other static objects are being destroyed at exit.
    static auto& state = *new State;
    return state;
}

ChatProfanityMatcher& Matcher() {
    auto& matcher = Get().matcher;
    if (matcher) return *matcher;
    matcher.emplace(Resource("ChatFilter/Confusables"), Resource("ChatFilter/Exceptions"));
    matcher->AddWords(Resource("RUS"), false);
    matcher->AddWords(Resource("ChatFilter/Russian"), false);
    matcher->AddWords(Resource("ChatFilter/English"), false);
    matcher->AddWords(Resource("ChatFilter/Stems"), true);
    return *matcher;
}

}  // namespace

bool ChatFilter::Inited() { return Get().matcher.has_value(); }

// Empty text returns early and doesn't load the lists.
std::string ChatFilter::Filter(std::string text) { return text.empty() ? text : Matcher().Filter(std::move(text)); }

// A text counts as bad when filtering changes it.
bool ChatFilter::ContainsBadWord(const std::string& text) { return Filter(text) != text; }

/*
 * Keeps a single matcher for the whole process, built from bundled word lists on first use, and
 * runs texts through it. Init builds it at once and then fetches one more list, whose words join
 * the same matcher when they arrive. If the download fails or is blank, the bundled words stay in
 * force.
 */
#include "game/social/chat/ChatFilter.h"

#include "engine/assets/Assets.h"
#include "engine/http/HttpClient.h"
#include "engine/text/Unicode.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/social/chat/ChatProfanityMatcher.h"

#include <optional>

namespace {

std::string Resource(const std::string& path) {
    auto text = engine::Assets::Find<std::string>(path);
    return text ? *text : std::string();
}

/// None before it is first needed.
std::optional<ChatProfanityMatcher>& Loaded() {
    // Allocated once and never freed, so it remains usable while other statics are destroyed at
    // exit.
    static auto& matcher = *new std::optional<ChatProfanityMatcher>;
    return matcher;
}

ChatProfanityMatcher& Matcher() {
    auto& matcher = Loaded();
    if (matcher) return *matcher;
    // These two tables go in first: they shape the key of each word, and a word that is an
    // exception is dropped as it is added.
    matcher.emplace(Resource("ChatFilter/Confusables"), Resource("ChatFilter/Exceptions"));
    matcher->AddWords(Resource("RUS"), false);
    matcher->AddWords(Resource("ChatFilter/Russian"), false);
    matcher->AddWords(Resource("ChatFilter/English"), false);
    // Stems also match at the start of a longer word.
    matcher->AddWords(Resource("ChatFilter/Stems"), true);
    return *matcher;
}

engine::Task<> LoadBadWords() {
    std::string url = co_await NetworkConfigLoader::ChooseFolder() + URIAddresses::badwords_RUS;
    engine::HttpResponse response = co_await engine::HttpClient::Send({.url = url});
    if (!response.Succeeded()) {
        engine::Log::Warning("[ChatFilter] LoadTextFromURL: {}", response.error);
    }
    if (!response.Succeeded() || engine::IsBlank(response.body)) {
        engine::Log::Warning("[ChatFilter] LoadBadWords: Remote word list is empty; using bundled dictionaries.");
        co_return;
    }
    Matcher().AddWords(response.body, false);
}

// Nobody awaits this task, so a standard exception ends here as a warning.
engine::Task<> RefreshRemoteDictionary() {
    try {
        co_await LoadBadWords();
    } catch (const std::exception& error) {
        engine::Log::Warning(
            "[ChatFilter] RefreshRemoteDictionary: Remote dictionary could not be loaded; using bundled dictionaries. "
            "{}",
            error.what());
    }
}

}  // namespace

void ChatFilter::Init() {
    Matcher();
    RefreshRemoteDictionary().Forget();
}

bool ChatFilter::Inited() { return Loaded().has_value(); }

std::string ChatFilter::Filter(std::string text) { return text.empty() ? text : Matcher().Filter(std::move(text)); }

bool ChatFilter::ContainsBadWord(const std::string& text) { return Filter(text) != text; }

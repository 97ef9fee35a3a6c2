/*
 * Wraps text in noparse tags after breaking up closing tags in it that would end the wrapping
 * early.
 */
#include "game/base/inhouse/NoParse.h"

#include "engine/text/Unicode.h"

std::string NoParse(std::string_view text) {
    constexpr std::string_view tag = "noparse";
    // Done before the search, so a control character can't split a tag and hide it.
    std::string safe = engine::WithoutControls(text);
    for (size_t at = safe.find("</"); at != std::string::npos; at = safe.find("</", at + 2)) {
        // Spaces before the name are skipped, so "</  NoParse" is caught too. The limit keeps
        // substr from throwing when only spaces follow.
        const size_t name = std::min(safe.find_first_not_of(' ', at + 2), safe.size());
        if (engine::EqualIgnoringCase(std::string_view(safe).substr(name, tag.size()), tag)) {
            safe.replace(at, name + tag.size() - at, "</ no parse");
        }
    }
    return "<noparse>" + safe + "</noparse>";
}

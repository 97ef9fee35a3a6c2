/*
 * Respells identifiers by looking only at ASCII letters, so that digits and the bytes of other
 * characters pass through unchanged whatever the locale.
 */
#include "engine/text/Names.h"

namespace engine {

namespace {

bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }
char Lower(char c) { return IsCapital(c) ? char(c - 'A' + 'a') : c; }

}  // namespace

std::string Spell(std::string_view name, Naming naming) {
    switch (naming) {
        case Naming::CamelCase: return CamelCase(name);
        case Naming::PascalCase: return PascalCase(name);
        case Naming::SnakeCase: return SnakeCase(name);
        case Naming::AsDeclared: break;
    }
    return std::string(name);
}

std::string CamelCase(std::string_view name) {
    std::string camel(name);
    // For "URLBase" the loop lowers U, R and L and stops at B, which a small letter follows; "ID"
    // is lowered whole.
    for (size_t i = 0; i < name.size() && IsCapital(name[i]); ++i) {
        // The last capital of a run begins the next word.
        if (i > 0 && i + 1 < name.size() && !IsCapital(name[i + 1])) break;
        camel[i] = Lower(name[i]);
    }
    return camel;
}

std::string PascalCase(std::string_view name) {
    std::string pascal(name);
    if (!pascal.empty() && pascal[0] >= 'a' && pascal[0] <= 'z') pascal[0] = char(pascal[0] - 'a' + 'A');
    return pascal;
}

std::string SnakeCase(std::string_view name) {
    std::string snake;
    for (size_t i = 0; i < name.size(); ++i) {
        char c = name[i];
        if (IsCapital(c) && i > 0 && name[i - 1] != '_') {
            bool endsWord = !IsCapital(name[i - 1]);
            bool startsWord = i + 1 < name.size() && !IsCapital(name[i + 1]) && name[i + 1] != '_';
            if (endsWord || startsWord) snake += '_';
        }
        snake += Lower(c);
    }
    return snake;
}

}  // namespace engine

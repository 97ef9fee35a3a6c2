/*
 * Parses the command line by consuming it: a query adds its line to the help and removes its
 * matches from the list of arguments copied by the constructor. The queries for typed values go
 * through Text, and so through Take. A bad value doesn't stop the queries; the first problem is
 * stored and later ones are dropped. Finish has to come last, since whatever is still in the list
 * by then counts as unknown.
 */
#include "engine/core/Options.h"

#include "engine/text/ParseNumber.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cstdio>

namespace engine {

Options::Options(std::string program, std::string purpose, int argc, const char* const* argv)
    : _help(fmt::format("{}: {}\n", program, purpose)), _arguments(argv + 1, argv + argc) {}

bool Options::Flag(std::string_view name, std::string_view help) {
    // "--name=x" doesn't match a flag, so it stays in the list and Finish reports it as unknown.
    Describe(fmt::format("--{}", name), help);
    return Take(name, false).has_value();
}

std::string Options::Text(std::string_view name, std::string_view value, std::string_view standard,
                          std::string_view help) {
    Describe(fmt::format("--{} {}", name, value), help);
    return Take(name, true).value_or(std::string(standard));
}

std::string Options::Url(std::string_view name, std::string_view standard, std::string_view help) {
    std::string url = Text(name, "URL", standard, help);
    while (url.ends_with('/')) url.pop_back();
    return url;
}

std::string Options::Choice(std::string_view name, const std::vector<std::string>& words, std::string_view help) {
    const std::string all = fmt::format("{}", fmt::join(words, "|")), text = Text(name, all, "", help);
    // An absent option reads as "" and passes without a problem.
    if (!text.empty() && std::ranges::count(words, text) == 0 && _problem.empty())
        _problem = fmt::format("--{} takes {}, not '{}'", name, all, text);
    return text;
}

int Options::Number(std::string_view name, std::string_view value, int standard, std::string_view help, int least) {
    const std::string text = Text(name, value, std::to_string(standard), help);
    // The default is turned into text and parsed like a given value, so the check against `least`
    // applies to it too.
    const auto number = ParseNumber<int>(text);
    if (!number && _problem.empty()) _problem = fmt::format("--{} takes a number, not '{}'", name, text);
    if (number && *number < least && _problem.empty())
        _problem = fmt::format("--{} takes no less than {}", name, least);
    return number.value_or(standard);
}

uint16_t Options::Port(std::string_view name, std::string_view help) {
    const int port = Number(name, "PORT", 0, fmt::format("{}; a free port where not given", help));
    if ((port < 0 || port > 65535) && _problem.empty()) _problem = fmt::format("--{} takes a port, not {}", name, port);
    // 70000 would wrap to 4464 here, but the problem recorded above makes Finish return an exit
    // code.
    return uint16_t(port);
}

std::optional<int> Options::Finish() {
    // Taken before the check for leftovers, or "--help" itself would be an unknown argument.
    const bool wantsHelp = Take("help", false).has_value();
    if (_problem.empty() && !_arguments.empty()) _problem = fmt::format("unknown argument '{}'", _arguments.front());
    // A request for help wins over a problem: it prints to the standard output and the exit code
    // is 0.
    if (wantsHelp) {
        fmt::print("{}", _help);
        return 0;
    }
    if (_problem.empty()) return std::nullopt;
    fmt::print(stderr, "{}\n{}", _problem, _help);
    return 2;
}

/// Removes every occurrence of the option from the arguments; the last one wins.
std::optional<std::string> Options::Take(std::string_view name, bool hasValue) {
    std::optional<std::string> taken;
    for (auto at = _arguments.begin(); at != _arguments.end();) {
        const std::string option = fmt::format("--{}", name);
        if (hasValue && at->starts_with(option + "=")) {
            taken = at->substr(option.size() + 1);
        } else if (*at != option) {
            ++at;
            continue;
        } else if (!hasValue) {
            taken.emplace();
        } else if (at + 1 != _arguments.end()) {
            // For "--data x" this erases "--data", which leaves `at` on "x"; the erase at the end
            // of the loop then removes "x" as well.
            at = _arguments.erase(at);
            taken = *at;
        } else if (_problem.empty()) {
            _problem = fmt::format("{} needs a value", option);
        }
        at = _arguments.erase(at);
    }
    return taken;
}

void Options::Describe(const std::string& usage, std::string_view help) {
    _help += fmt::format("  {:<20} {}\n", usage, help);
}

}  // namespace engine
